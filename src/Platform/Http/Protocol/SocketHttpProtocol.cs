/*
 * Sends web requests on whatever thread is at hand and limits the server's silence with a timer.
 * The timer and the caller's token are linked into one, and the handlers then tell from the
 * caller's token which of them ended the exchange.
 */
using Ombrel.Support;

namespace OmbrelNet.Framework.Implementation;

/// <summary>Web requests for programs without frames: timers watch them, and they end on any thread.</summary>
[Service(typeof(IHttpProtocol))]
[Filter(typeof(Condition.NotEnginePlayer))]
[method: Inject]
public sealed class SocketHttpProtocol(IUserAgentProvider userAgent, IDebugEventMediator mediator, TimeProvider clock)
    : IHttpProtocol, IDisposable
{
    private readonly WebClient _client = new(userAgent.UserAgent, clock);

    public async Task<RawHttpResponse> SendAsync(RawHttpRequest request, CancellationToken cancellation, TimeSpan? timeout)
    {
        // Made outside the try block, so an unsupported method reaches the caller as it is, not as
        // a network failure.
        using var message = _client.MakeRequest(request);
        var limit = timeout ?? Timeout.InfiniteTimeSpan;
        using var silence = new CancellationTokenSource(limit, clock);
        using var linked = CancellationTokenSource.CreateLinkedTokenSource(silence.Token, cancellation);
        var events = new HttpEvents(mediator, clock, request);
        events.Sending(timeout);
        try
        {
            // Each part that comes restarts the timer. With a limit of 10 seconds, parts at 8 and
            // 16 seconds are both in time.
            var response = await _client.SendRequestAsync(message, request, () => silence.CancelAfter(limit), linked.Token)
                .ConfigureAwait(false);
            events.Received(response);
            return response;
        }
        catch (OperationCanceledException error) when (!cancellation.IsCancellationRequested && timeout != null)
        {
            // The caller has not cancelled, so this counts as the timer's doing. A cancellation by
            // the caller passes both handlers unchanged.
            throw HttpProtocolLogger.MakeTimeout(request, limit, error);
        }
        catch (Exception error) when (error is not OperationCanceledException)
        {
            throw HttpProtocolLogger.MakeFailure(request, error);
        }
    }

    public void Dispose() => _client.Dispose();
}
