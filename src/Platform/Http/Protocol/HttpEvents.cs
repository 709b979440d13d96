/*
 * Builds the debug events for the start and the answer of one exchange, with address, headers and
 * bodies passed through Secrets first. Both events share the identity and epoch fixed at
 * construction, so each exchange needs one instance of its own.
 */
using Ombrel.Support;

namespace OmbrelNet.Framework.Implementation;

/// <summary>Tells debug tools what one exchange does. They see everything but what would let them log in.</summary>
internal sealed class HttpEvents(IDebugEventMediator mediator, TimeProvider clock, RawHttpRequest request)
{
    private readonly Guid _identity = request.Identity == Guid.Empty ? Guid.NewGuid() : request.Identity;
    private readonly MonotonicTime _epoch = request.Epoch == default ? MonotonicTime.Read(clock) : request.Epoch;

    /// <summary>
    /// A null timeout is reported as 0, and fractions are cut off: 2.9 seconds become 2.
    /// </summary>
    public void Sending(TimeSpan? timeout) => Post(() => new HttpRequestEvent(
        clock.GetUtcNow(),
        _identity,
        DeltaOf(MonotonicTime.Read(clock)),
        request.Method.ToWireName(),
        Secrets.HideInAddress(request.Url),
        Secrets.HideInHeaders(request.Headers),
        Secrets.HideInBody(request.Body),
        (int)(timeout?.TotalSeconds ?? 0)));

    public void Received(RawHttpResponse response) => Post(() => new HttpResponseEvent(
        clock.GetUtcNow(),
        _identity,
        Error: "",
        response.ResponseCode,
        Secrets.HideInHeaders(response.Headers),
        DeltaOf(response.HeadersTime),
        (ulong)response.Response.Length,
        Secrets.HideInBody(response.Response),
        DeltaOf(response.ResponseTime)));

    /// <summary>
    /// Takes a delegate so that the copying and hiding is done only while somebody watches.
    /// </summary>
    private void Post(Func<DebugEvent> make)
    {
        if (mediator.IsWatched)
        {
            mediator.Post(make());
        }
    }

    /// <summary>
    /// Whole milliseconds since the epoch, with the fraction cut off.
    /// </summary>
    private long DeltaOf(MonotonicTime time) => (long)(time - _epoch).TotalMilliseconds;
}
