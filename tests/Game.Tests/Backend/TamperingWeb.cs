using System.Net;
using System.Text;
using Kelvar.Game.Tests.Village;
using OmbrelNet.Framework;

namespace Kelvar.Game.Tests.Backend;

/// <summary>Stands between the game and its web services, and can answer a command in their place.</summary>
internal sealed class TamperingWeb : IDisposable
{
    private readonly HttpListener _listener = new();
    private readonly HttpClient _client = new(new SocketsHttpHandler { UseProxy = false });
    private volatile bool _arrive;
    private int _lost;

    /// <summary>Gets the name of a command. What it gives is the JSON of the answer's data; none lets the services answer. Called on another thread.</summary>
    public Func<string, string?>? Answer { get; set; }

    /// <summary>The command that the services fail to carry out.</summary>
    public string? Failing { get; set; }

    /// <summary>Lets the next calls get lost.</summary>
    /// <param name="arrive">Whether the services still hear of them, so that only the answers are lost.</param>
    public void LoseNext(int calls, bool arrive) => (_arrive, _lost) = (arrive, calls);

    /// <summary>Leads a game that hasn't started yet through here.</summary>
    public void Attach(Core.TestGame game)
    {
        using (var port = new ReservedPort())
        {
            _listener.Prefixes.Add($"http://127.0.0.1:{port.Number}/");
            _listener.Start();
        }

        _client.BaseAddress = new Uri(game.Services.Web.RootUrl);
        ConfigurationOverrides.Set("RootUrl", _listener.Prefixes.Single());
        _ = Task.Run(() => Cable.UntilBrokenAsync(RelayAsync()));
    }

    public void Dispose()
    {
        _listener.Close();
        _client.Dispose();
    }

    private async Task RelayAsync()
    {
        while (true)
        {
            var call = await _listener.GetContextAsync();
            _ = Task.Run(() => Cable.UntilBrokenAsync(PassAsync(call)));
        }
    }

    private async Task PassAsync(HttpListenerContext call)
    {
        using var response = call.Response;

        // The listener may close a kept connection just when the game takes it for its next question.
        response.KeepAlive = false;
        if (Answer?.Invoke(call.Request.Url!.Segments[^1]) is { } answer)
        {
            response.ContentType = "application/json; charset=utf-8";
            await response.OutputStream.WriteAsync(Encoding.UTF8.GetBytes($$"""{"data":{{answer}}}"""));
            return;
        }

        if (call.Request.Url!.Segments[^1] == Failing)
        {
            response.StatusCode = (int)HttpStatusCode.InternalServerError;
            return;
        }

        var isLost = Interlocked.Decrement(ref _lost) >= 0;
        if (isLost && !_arrive)
        {
            response.Abort();
            return;
        }

        using var request = new HttpRequestMessage(new(call.Request.HttpMethod), call.Request.RawUrl);
        request.Content = call.Request.HasEntityBody ? new StreamContent(call.Request.InputStream) : null;
        foreach (var name in call.Request.Headers.AllKeys.Where(name => name != "Host"))
        {
            _ = request.Headers.TryAddWithoutValidation(name!, call.Request.Headers[name]) || request.Content?.Headers.TryAddWithoutValidation(name!, call.Request.Headers[name]) == true;
        }

        using var reply = await _client.SendAsync(request);
        if (isLost)
        {
            response.Abort();
            return;
        }

        (response.StatusCode, response.ContentType) = ((int)reply.StatusCode, reply.Content.Headers.ContentType?.ToString());
        await reply.Content.CopyToAsync(response.OutputStream);
    }
}
