using Ombrel.Support;

namespace OmbrelNet.Framework;

/// <summary>One exchange as it goes onto the wire.</summary>
public readonly record struct RawHttpRequest
{
    /// <summary>When the request was made; never for one that begins its life here.</summary>
    public MonotonicTime Epoch { get; init; }

    /// <summary>Shared by the request's debug events; a new one is made up where there is none.</summary>
    public Guid Identity { get; init; }

    public HttpMethod Method { get; init; }

    public required string Url { get; init; }

    public IReadOnlyDictionary<string, string>? Headers { get; init; }

    public byte[]? Body { get; init; }

    /// <summary>An answer with more bytes is refused; none takes all.</summary>
    public int? SizeLimit { get; init; }

    /// <summary>Hears, on any thread, how many bytes of the answer have come so far.</summary>
    public Action<long>? Progress { get; init; }
}

/// <summary>What came back, whatever its status.</summary>
public readonly record struct RawHttpResponse
{
    public long ResponseCode { get; init; }

    public IReadOnlyDictionary<string, string> Headers { get; init; }

    public MonotonicTime HeadersTime { get; init; }

    public byte[] Response { get; init; }

    public MonotonicTime ResponseTime { get; init; }
}
