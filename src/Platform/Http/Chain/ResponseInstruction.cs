using Ombrel.Support;

namespace OmbrelNet.Framework;

/// <summary>What comes back up the chain.</summary>
public sealed record ResponseInstruction(IResponse? Response, long ResponseCode)
{
    public string? ErrorMessage { get; init; }

    public string? ErrorCode { get; init; }

    public MonotonicTime HeadersTime { get; init; } = MonotonicTime.Now;

    public MonotonicTime ResponseTime { get; init; } = MonotonicTime.Now;

    public bool IsSuccess => HttpError.ParseStatusCode(ResponseCode) == null;

    /// <summary>The content of the answer; none where it has none.</summary>
    public object? Body => (Response as IHttpWithBody)?.Body;
}
