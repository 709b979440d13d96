/*
 * Turns what happens on one web socket into events and posts them to the debug mediator: the
 * request, the answer, and the messages in both directions. The events of one instance share a
 * random identity that ties them together. All but the request also carry the milliseconds since
 * the instance was made, so it should be created when the opening begins.
 */
using Ombrel.Support;

namespace OmbrelNet.Framework.Implementation;

/// <summary>Tells debug tools what one web socket does.</summary>
internal sealed class WebSocketEvents(IDebugEventMediator mediator, TimeProvider clock)
{
    private readonly Guid _identity = Guid.NewGuid();
    private readonly MonotonicTime _start = MonotonicTime.Read(clock);

    /// <summary>Milliseconds since the opening began.</summary>
    public long Delta => (long)(MonotonicTime.Read(clock) - _start).TotalMilliseconds;

    private DateTimeOffset Now => clock.GetUtcNow();

    public void Requested(Uri address, IEnumerable<KeyValuePair<string, string>> headers)
    {
        var scheme = address.Scheme is "wss" or "https" ? "wss" : "ws";
        var port = address.IsDefaultPort ? "" : $":{address.Port}";
        mediator.Post(new HttpRequestEvent(
            Now, _identity, 0, "GET", $"{scheme}://{address.IdnHost}{port}{address.PathAndQuery}", ToMap(headers), Body: null, Timeout: 0));
    }

    /// <summary>
    /// The caller measures the time of the head, while Delta is read here, when the answer is
    /// reported. A missing body counts as size 0.
    /// </summary>
    public void Answered(HttpHead answer, long headTime, byte[]? body) => mediator.Post(new HttpResponseEvent(
        Now, _identity, "", answer.StatusCode, ToMap(answer.Headers), headTime, (ulong)(body?.Length ?? 0), body, Delta));

    public void Passed(Direction direction, WebSocketMessage message) => mediator.Post(message switch
    {
        WebSocketText text => new WsTextEvent(Now, _identity, Delta, direction, text.Data),
        WebSocketBinary binary => new WsBinaryEvent(Now, _identity, Delta, direction, binary.Data),
        WebSocketClose close => new WsCloseEvent(Now, _identity, Delta, direction, close.Code, close.Reason),
        _ => throw new ArgumentOutOfRangeException(nameof(message)),
    });

    private static Dictionary<string, string> ToMap(IEnumerable<KeyValuePair<string, string>> headers)
    {
        var map = new Dictionary<string, string>(StringComparer.OrdinalIgnoreCase);
        foreach (var (name, value) in headers)
        {
            // Setting by index lets a repeated header overwrite the earlier value, where Add would
            // throw.
            map[name] = value;
        }

        return map;
    }
}
