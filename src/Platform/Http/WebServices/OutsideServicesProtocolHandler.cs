using System.Globalization;
using System.Text.Json;
using OmbrelNet.Framework;

namespace OmbrelNet.WebServices.Implementation;

/// <summary>The end of the chain: puts a command onto the wire and reads its answer.</summary>
public sealed class OutsideServicesProtocolHandler(
    IHttpProtocol protocol, string rootUrl, string integrityText, IAccountInformation account, INetworkTime networkTime, ISfcToken token)
    : IHttpConnection
{
    public async Task<ResponseInstruction> SendAsync(RequestInstruction instruction, CancellationToken cancellation)
    {
        var raw = await protocol.SendAsync(MakeRequest(instruction), cancellation, instruction.Timeout).ConfigureAwait(false);
        var response = (IHttpResponse)Activator.CreateInstance(instruction.ResponseType)!;
        response.Headers = raw.Headers;
        if (raw.Response.Length > 0 || HttpError.ParseStatusCode(raw.ResponseCode) == null)
        {
            response.Body = Read(raw.Response, response.BodyType);
        }

        return new ResponseInstruction(response, raw.ResponseCode);
    }

    private static object? Read(byte[] data, Type type)
    {
        try
        {
            return RequestHelper.Deserialize(data, type);
        }
        catch (Exception error) when (error is JsonException or InvalidDataException)
        {
            throw new ResponseParsingException($"The answer of the web services cannot be read: {error.Message}", error);
        }
    }

    private RawHttpRequest MakeRequest(RequestInstruction instruction)
    {
        var request = instruction.Request;
        var content = request.Body ?? new object();
        var isGet = request.Method == HttpMethod.Get;
        var body = isGet ? null : RequestHelper.ToJObject(content);
        var parameters = isGet ? RequestHelper.GetParameters(content) : [];
        var time = networkTime.CurrentUnixTimestamp();
        var hash = RequestHelper.MakeHash(request.Method, request.Command, parameters, body, integrityText, time);
        var headers = instruction.GetAllHeaders();
        headers.Add("Authorization", string.Create(CultureInfo.InvariantCulture, $"token {hash}-{time}-{token.Token}"));
        headers.Add("Caller-Identity", account.IdentifierToString());
        if (body != null)
        {
            headers.Add("Content-Type", "application/json; charset=utf-8");
        }

        return new RawHttpRequest
        {
            Method = request.Method,
            Url = $"{rootUrl}{request.Route.FullPath}/command/{RequestHelper.AddQueryParameters(request.Command, parameters)}",
            Headers = headers,
            Body = body == null ? null : RequestHelper.Serialize(body),
        };
    }
}
