using System.Globalization;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using Ombrel.Inklet;
using OmbrelNet.Framework;

namespace OmbrelNet.WebServices.Implementation;

/// <summary>Puts a command onto the wire, with what proves it, and reads its answer.</summary>
[HttpConnection]
public class OutsideServicesProtocolHandler(IUrlProvider? urlProvider, IHttpProtocol protocol, WebCaller caller, ILogger? logger)
    : HttpProtocolHandler(urlProvider, protocol, logger), ICloneable<(IUrlProvider UrlProvider, ILogger? Logger)>
{
    [Inject]
    public OutsideServicesProtocolHandler(IHttpProtocol protocol, WebCaller caller)
        : this(null, protocol, caller, Logging.GetLogger(LoggerChannel))
    {
    }

    protected WebCaller Caller => caller;

    public object Clone() => CloneFor(UrlProvider, Logger);

    public object Clone((IUrlProvider UrlProvider, ILogger? Logger) arg) => CloneFor(arg.UrlProvider, CloneLogger(arg.Logger));

    protected virtual HttpProtocolHandler CloneFor(IUrlProvider? root, ILogger? channel) =>
        new OutsideServicesProtocolHandler(root, Protocol, caller, channel);

    protected virtual string MakeUrl(string? hostName, string? path, string command) => $"{hostName}{path}/command/{command}";

    protected virtual Dictionary<string, string> MakeHeaders(
        RequestInstruction instruction, string command, SortedDictionary<string, string> queryParameters, JsonObject? body)
    {
        var time = caller.ServerTime;
        var hash = RequestHelper.MakeHash(instruction.Request.Method, command, queryParameters, body, caller.IntegrityText, time);
        var headers = Identify(instruction, string.Create(CultureInfo.InvariantCulture, $"{hash}-{time}-{caller.Token}"));
        if (body != null)
        {
            headers.Add("Content-Type", "application/json; charset=utf-8");
        }

        return headers;
    }

    /// <summary>The request's own headers, and those that say who sends it.</summary>
    protected Dictionary<string, string> Identify(RequestInstruction instruction, string? proof)
    {
        var headers = instruction.GetAllHeaders();
        headers.Add("Authorization", $"token {proof}");
        headers.Add("Caller-Identity", caller.AccountId);
        return headers;
    }

    protected override RawHttpRequest MakeRequest(RequestInstruction instruction)
    {
        var request = instruction.Request;
        var body = request.Method == HttpMethod.Get ? null : RequestHelper.ToJObject(instruction.Body!);
        var parameters = body == null ? RequestHelper.GetParameters(instruction.Body!) : [];
        var command = body == null ? RequestHelper.ReplacePathParameters(request.Command!, parameters) : request.Command!;
        if (body == null && request.TryGetQueryParameters(out var query))
        {
            foreach (var name in query.AllKeys.OfType<string>())
            {
                parameters.Add(name, query[name]!);
            }
        }

        return new RawHttpRequest
        {
            Method = request.Method,
            Url = MakeUrl(UrlProvider!.Value, request.Route.FullPath, RequestHelper.AddQueryParameters(command, parameters)),
            Headers = MakeHeaders(instruction, command, parameters, body),
            Body = body == null ? null : RequestHelper.Serialize(body),
        };
    }

    protected override ResponseInstruction MakeResponse(RawHttpResponse raw, Type responseType)
    {
        var response = (IHttpResponse)Activator.CreateInstance(responseType)!;
        response.Headers = raw.Headers;
        var answer = new ResponseInstruction(response, raw.ResponseCode) { HeadersTime = raw.HeadersTime, ResponseTime = raw.ResponseTime };
        if (response is IHttpWithBody content && (raw.Response.Length > 0 || answer.IsSuccess))
        {
            content.Body = Read(raw.Response, content.Type);
        }

        return answer;
    }

    private static object? Read(byte[] data, Type type)
    {
        try
        {
            return RequestHelper.Deserialize(data, type);
        }
        catch (Exception error) when (error is JsonException or InvalidDataException or InvalidCastException or DecoderFallbackException)
        {
            throw new ResponseParsingException($"The answer of the web services cannot be read: {error.Message}", error);
        }
    }
}
