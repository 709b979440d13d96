/*
 * Asks a web service whether the player has opted out and where his privacy page is. Both
 * questions go through AskAsync, which puts the configured root before the path, sends the request
 * and hands the parsed JSON to a small reading function. Failures that it expects come back as
 * null, so callers must take null as not known and not as a no.
 */
using System.Text.Json;
using System.Text.Json.Nodes;
using Kelvar.Engine;
using Ombrel.Support;
using OmbrelNet.Framework;
using OmbrelNet.WebServices;

namespace OmbrelNet.Authentication;

/// <summary>Talks to the service that keeps the players' choices about their data, where the configuration names one.</summary>
[Service(typeof(PrivacyService))]
[method: Inject]
public sealed class PrivacyService(
    IHttpProtocol protocol,
    IConfiguration configuration,
    INetworkBehaviorInformation behavior,
    IBuildInformation build,
    IDeviceInformation device,
    IPlatformInformation platform)
{
    public const string RootKey = "DataPrivacyUrl";

    private const string Plugin = "DataPrivacyPlugin/1.1.0";

    /// <summary>
    /// The paths begin with a slash, so a root that ends in one would give two.
    /// </summary>
    private readonly string _root = configuration.GetString(RootKey, "").TrimEnd('/');
    /// <summary>
    /// Drawn once per instance, so repeated requests for the page carry the same number.
    /// </summary>
    private readonly long _sessionId = Chance.Dice.NextInt64();

    private string UserAgent =>
        $"Kelvar/{device.EngineVersion} ({platform.OperatingSystem}/{(int)platform.OperatingSystem}{(build.IsDevelopment ? "-dev" : "")} {Plugin})";

    /// <summary>None when the service does not tell.</summary>
    public Task<bool?> FetchOptOut() => AskAsync(
        RequestHelper.AddQueryParameters("/player/opt_out", [new("appid", build.GameKey), new("userid", device.DeviceUid), new("deviceid", device.DeviceUid)]),
        body: null,
        static answer => (bool?)answer["status"]?["optOut"]);

    /// <summary>The address of this player's page; none when the service does not tell.</summary>
    public Task<string?> FetchPrivacyUrl() => AskAsync("/token", DescribeUser(), static answer => (string?)answer["url"]);

    private JsonObject DescribeUser() => new()
    {
        ["appid"] = build.GameKey,
        ["userid"] = device.DeviceUid,
        ["sessionid"] = _sessionId,
        ["platform"] = platform.OperatingSystem.ToString(),
        ["platformid"] = (uint)platform.OperatingSystem,
        ["sdk_ver"] = device.EngineVersion,
        ["debug_device"] = build.IsDevelopment,
        ["deviceid"] = device.DeviceUid,
        ["plugin_ver"] = Plugin,
    };

    /// <summary>
    /// T becomes bool? or string here, so default is null for both; with a plain bool a failure
    /// would look like false.
    /// </summary>
    private async Task<T?> AskAsync<T>(string path, JsonObject? body, Func<JsonNode, T?> read)
    {
        if (_root.Length == 0)
        {
            return default;
        }

        // The body alone decides the method: none makes a GET, any other a POST.
        var request = new RawHttpRequest
        {
            Method = body == null ? HttpMethod.Get : HttpMethod.Post,
            Url = _root + path,
            Headers = new Dictionary<string, string> { ["User-Agent"] = UserAgent, ["Content-Type"] = "application/json" },
            Body = body == null ? null : RequestHelper.Serialize(body),
        };
        try
        {
            var answer = await protocol.SendAsync(request, CancellationToken.None, behavior.HttpTimeout);
            // The JSON literal null parses to no node and so counts as no answer.
            return HttpError.ParseStatusCode(answer.ResponseCode) == null && JsonNode.Parse(answer.Response) is { } content ? read(content) : default;
        }
        catch (OperationCanceledException)
        {
            return default;
        }
        catch (Exception error) when (error is NetworkException or TimeoutException or JsonException or InvalidOperationException)
        {
            // InvalidOperationException also covers answers of the wrong shape, such as an optOut
            // that is text or an array where an object is expected.
            Log.Warning($"The privacy service gave no answer: {error.Message}");
            return default;
        }
    }
}
