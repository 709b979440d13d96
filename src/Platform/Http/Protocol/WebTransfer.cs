using System.Net.Http;

namespace OmbrelNet.Framework.Implementation;

/// <summary>One exchange in the background, at which a routine looks once a frame. Disposing breaks it off.</summary>
internal sealed class WebTransfer : IDisposable
{
    private readonly CancellationTokenSource _abort = new();
    private readonly TimeProvider _clock;
    private long _lastProgress;

    public WebTransfer(WebClient client, RawHttpRequest request, TimeProvider clock)
    {
        _clock = clock;
        NoteProgress();
        var message = client.MakeRequest(request);

        // The first request of a run has the runtime load its whole client, which no frame should wait for.
        Work = Task.Run(() => SendAsync(client, message, request));
    }

    public Task<RawHttpResponse> Work { get; }

    /// <summary>How long nothing has come.</summary>
    public TimeSpan Silence => _clock.GetElapsedTime(Volatile.Read(ref _lastProgress));

    public void Dispose()
    {
        _abort.Cancel();

        // How it ends from now on is nobody's business.
        Work.ContinueWith(static work => work.Exception, CancellationToken.None, TaskContinuationOptions.OnlyOnFaulted, TaskScheduler.Default);
    }

    private async Task<RawHttpResponse> SendAsync(WebClient client, HttpRequestMessage message, RawHttpRequest request)
    {
        using (message)
        {
            return await client.SendRequestAsync(message, request, NoteProgress, _abort.Token).ConfigureAwait(false);
        }
    }

    private void NoteProgress() => Volatile.Write(ref _lastProgress, _clock.GetTimestamp());
}
