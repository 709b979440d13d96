using System.Text.Json.Nodes;
using Ombrel.Inklet;
using OmbrelNet.Framework;

namespace OmbrelNet.WebServices.Implementation;

/// <summary>The status service has addresses of its own kind, and is content with the session's token as proof.</summary>
[HttpConnection]
public sealed class StatusProtocolHandler(IUrlProvider? urlProvider, IHttpProtocol protocol, WebCaller caller, ILogger? logger)
    : OutsideServicesProtocolHandler(urlProvider, protocol, caller, logger)
{
    [Inject]
    public StatusProtocolHandler(IHttpProtocol protocol, WebCaller caller)
        : this(null, protocol, caller, Logging.GetLogger(LoggerChannel))
    {
    }

    protected override HttpProtocolHandler CloneFor(IUrlProvider? root, ILogger? channel) => new StatusProtocolHandler(root, Protocol, Caller, channel);

    protected override string MakeUrl(string? hostName, string? path, string command) => $"{hostName}command/{path}/{command}";

    protected override Dictionary<string, string> MakeHeaders(
        RequestInstruction instruction, string command, SortedDictionary<string, string> queryParameters, JsonObject? body) =>
        Identify(instruction, Caller.Token);
}
