using Ombrel.Inklet;

namespace OmbrelNet.Framework;

/// <summary>The end of a chain: makes one exchange of a request, and an answer of what comes back.</summary>
public abstract class HttpProtocolHandler(IUrlProvider? urlProvider, IHttpProtocol protocol, ILogger? logger) : HttpConnection
{
    protected const string LoggerChannel = "OmbrelNet.Framework.Http.ProtocolHandler";

    /// <summary>None in the factory's prototype.</summary>
    protected IUrlProvider? UrlProvider => urlProvider;

    protected IHttpProtocol Protocol => protocol;

    protected ILogger? Logger => logger;

    public override async Task<ResponseInstruction> SendAsync(
        RequestInstruction instruction, CancellationToken cancellation, IProgress<IProgressInformation>? progress)
    {
        if (urlProvider == null)
        {
            throw new InvalidOperationException("URL was not set.");
        }

        cancellation.ThrowIfCancellationRequested();
        var request = MakeRequest(instruction);
        var response = await protocol.SendAsync(request, cancellation, instruction.Timeout).ConfigureAwait(false);
        logger?.Log(LogLevel.Debug, null, $"{HttpProtocolLogger.MakeRequestName(request)}: {response.ResponseCode}");
        return MakeResponse(response, instruction.ResponseType);
    }

    protected abstract RawHttpRequest MakeRequest(RequestInstruction instruction);

    protected abstract ResponseInstruction MakeResponse(RawHttpResponse response, Type responseType);

    protected ILogger? CloneLogger(ILogger? parent) => this.GetChildLogger(parent) ?? logger;
}

internal static class ConnectionLoggers
{
    /// <summary>The channel of an element below that of its chain; none for a chain without one.</summary>
    public static ILogger? GetChildLogger(this IHttpConnection element, ILogger? parent) =>
        parent == null ? null : Logging.GetLogger(parent, element.GetType().Name);
}
