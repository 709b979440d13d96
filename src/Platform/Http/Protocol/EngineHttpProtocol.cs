/*
 * Runs each web request in the background while a routine looks at it once a frame. SendAsync
 * moves to the captured context, starts the transfer and waits for Watch, which leaves either a
 * response or an error in the shared TaskResult. Debug events are posted before the wait and after
 * a successful answer.
 */
using System.Collections;
using Ombrel.Support;
using Ombrel.Tasks;

namespace OmbrelNet.Framework.Implementation;

/// <summary>The web requests of the game: the frames watch them, and they end on the main thread, whoever has sent them.</summary>
[Service(typeof(IHttpProtocol))]
[Filter(typeof(Condition.EnginePlayer))]
[method: Inject]
public sealed class EngineHttpProtocol(IUserAgentProvider userAgent, IRoutineManager routines, IDebugEventMediator mediator, TimeProvider clock)
    : IHttpProtocol, IDisposable
{
    private readonly WebClient _client = new(userAgent.UserAgent, clock);
    /// <summary>
    /// Taken from the thread that constructs this object, so that thread decides where requests
    /// continue. Without a context, SendAsync goes on where it was called.
    /// </summary>
    private readonly SynchronizationContext? _context = SynchronizationContext.Current;
    private bool _isDisposed;

    public async Task<RawHttpResponse> SendAsync(RawHttpRequest request, CancellationToken cancellation, TimeSpan? timeout)
    {
        cancellation.ThrowIfCancellationRequested();
        if (_context != null)
        {
            await _context;
        }

        // The caller may have cancelled, or the framework ended, while the switch of threads was
        // pending.
        cancellation.ThrowIfCancellationRequested();
        if (_isDisposed)
        {
            throw new OperationCanceledException("The framework has ended.");
        }

        // Leaving the method disposes the transfer, which breaks it off when Watch has given up
        // early.
        using var transfer = new WebTransfer(_client, request, clock);
        var events = new HttpEvents(mediator, clock, request);
        events.Sending(timeout);
        var result = new TaskResult<RawHttpResponse>();
        var response = await EnumeratorToTask.Start(routines.StartRoutine, Watch(transfer, request, timeout, result, cancellation), result);
        events.Received(response);
        return response;
    }

    public void Dispose()
    {
        _isDisposed = true;
        _client.Dispose();
    }

    private static IEnumerator Watch(
        WebTransfer transfer, RawHttpRequest request, TimeSpan? timeout, TaskResult<RawHttpResponse> result, CancellationToken cancellation)
    {
        while (!transfer.Work.IsCompleted)
        {
            // Cancellation goes before a time-out. Comparing with a null timeout is false, so such
            // a request may stay silent forever.
            result.Error = cancellation.IsCancellationRequested ? new OperationCanceledException(cancellation)
                : transfer.Silence > timeout ? HttpProtocolLogger.MakeTimeout(request, timeout.Value)
                : null;
            if (result.Error != null)
            {
                yield break;
            }

            yield return null;
        }

        if (transfer.Work.IsCompletedSuccessfully)
        {
            result.Result = transfer.Work.Result;
        }
        else
        {
            // The task wraps its error in an AggregateException, so the real cause is one level
            // down.
            result.Error = HttpProtocolLogger.MakeFailure(request, new EngineHttpException(transfer.Work.Exception?.InnerException));
        }
    }
}
