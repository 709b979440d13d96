namespace OmbrelNet.Framework;

/// <summary>What travels down the chain for one send.</summary>
public sealed record RequestInstruction(IHttpRequest Request, Type ResponseType, TimeSpan? Timeout, RequestFlags AdditionalFlags, RateLimitCallback? RateLimitCallback)
{
    /// <summary>Headers that the chain adds; they replace those of the request.</summary>
    public IReadOnlyDictionary<string, string> AdditionalHeaders { get; init; } = new Dictionary<string, string>();

    public LimiterKey Key => new(Request.Command, Request.Method);

    public RequestFlags Flags => Request.Flags | AdditionalFlags;

    public Dictionary<string, string> GetAllHeaders()
    {
        var headers = new Dictionary<string, string>(Request.Headers);
        foreach (var (name, value) in AdditionalHeaders)
        {
            headers[name] = value;
        }

        return headers;
    }

    public RequestInstruction CloneWithHeader(string name, string value) =>
        this with { AdditionalHeaders = new Dictionary<string, string>(AdditionalHeaders) { [name] = value } };
}

/// <summary>What comes back up.</summary>
public sealed record ResponseInstruction(IHttpResponse Response, long ResponseCode);

/// <summary>One element of the way that a web request takes.</summary>
public interface IHttpConnection
{
    Task<ResponseInstruction> SendAsync(RequestInstruction instruction, CancellationToken cancellation);
}

/// <summary>An element that passes requests on, and may delay, change or answer them.</summary>
public abstract class HttpConnectionDecorator(IHttpConnection inner) : IHttpConnection, IDisposable
{
    protected IHttpConnection Inner { get; } = inner;

    public abstract Task<ResponseInstruction> SendAsync(RequestInstruction instruction, CancellationToken cancellation);

    public virtual void Dispose()
    {
        GC.SuppressFinalize(this);
        (Inner as IDisposable)?.Dispose();
    }
}
