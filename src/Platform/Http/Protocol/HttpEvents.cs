using Ombrel.Support;

namespace OmbrelNet.Framework.Implementation;

/// <summary>Tells debug tools what one exchange does. They see everything but the headers that would let them log in.</summary>
internal sealed class HttpEvents(IDebugEventMediator mediator, TimeProvider clock, RawHttpRequest request)
{
    private const string Hidden = "(hidden)";

    private static readonly string[] SecretHeaders = ["Authorization", "Cookie", "Set-Cookie"];

    private readonly Guid _identity = request.Identity == Guid.Empty ? Guid.NewGuid() : request.Identity;
    private readonly MonotonicTime _epoch = request.Epoch == default ? MonotonicTime.Read(clock) : request.Epoch;

    public void Sending(TimeSpan? timeout) => mediator.Post(new HttpRequestEvent(
        clock.GetUtcNow(),
        _identity,
        DeltaOf(MonotonicTime.Read(clock)),
        request.Method.ToWireName(),
        request.Url,
        HideSecrets(request.Headers),
        request.Body,
        (int)(timeout?.TotalSeconds ?? 0)));

    public void Received(RawHttpResponse response) => mediator.Post(new HttpResponseEvent(
        clock.GetUtcNow(),
        _identity,
        Error: "",
        response.ResponseCode,
        HideSecrets(response.Headers),
        DeltaOf(response.HeadersTime),
        (ulong)response.Response.Length,
        response.Response,
        DeltaOf(response.ResponseTime)));

    private static Dictionary<string, string> HideSecrets(IReadOnlyDictionary<string, string>? headers) =>
        (headers ?? new Dictionary<string, string>()).ToDictionary(
            header => header.Key,
            header => SecretHeaders.Contains(header.Key, StringComparer.OrdinalIgnoreCase) ? Hidden : header.Value);

    private long DeltaOf(MonotonicTime time) => (long)(time - _epoch).TotalMilliseconds;
}
