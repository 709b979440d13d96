using System.Collections;
using System.Security.Cryptography;
using System.Text;
using Ombrel.Assets;
using Ombrel.Support;
using OmbrelNet.Framework;
using OmbrelNet.Utilities;
using Task = System.Threading.Tasks.Task;

namespace OmbrelNet.WebServices;

/// <summary>Makes the fetches of the asset server's manifest, one for each use.</summary>
[Service(typeof(ManifestFactory))]
[method: Inject]
public sealed class ManifestFactory(
    IHttpProtocol protocol,
    IPlatformInformation platform,
    IBuildInformation build,
    INetworkInformation network,
    INetworkBehaviorInformation behavior)
{
    public Manifest Create()
    {
        var proof = SHA1.HashData(Encoding.UTF8.GetBytes(network.PrivateKey + build.GameKey + network.BuildCode + platform.ToAssetKey()));
        return new Manifest(protocol, network.ManifestUrl, HashHelper.ConvertToString(proof)) { TimeOut = behavior.HttpTimeout };
    }
}

/// <summary>Fetches the list of the files that can be downloaded, or of those with a prefix and some tags.</summary>
public sealed class Manifest(IHttpProtocol protocol, string url, string proof) : AsyncTask
{
    private const int MostTags = 3;

    /// <summary>The last list that was fetched.</summary>
    public ServerManifest Response { get; private set; } = new();

    public IEnumerator Fetch(string prefix, IReadOnlyCollection<string> tags)
    {
        yield return Run(RunImpl(token => RunImplAsync(prefix, tags, token)));
    }

    protected override Task RunImplAsync(CancellationToken token) => RunImplAsync("", [], token);

    private async Task RunImplAsync(string prefix, IReadOnlyCollection<string> tags, CancellationToken token)
    {
        if (tags.Count > MostTags)
        {
            throw new ManifestTooManyTagsException(tags.Count);
        }

        var answer = await SendAsync(MakeUrl(prefix, tags), token);
        if (answer.ResponseCode is < 200 or > 299)
        {
            throw answer.ResponseCode switch
            {
                401 => new ManifestUnauthorizedException(),
                404 => new ManifestNoAssetsException(),
                var code => new ManifestServerErrorException(code),
            };
        }

        try
        {
            Response = ServerManifest.Load(new MemoryStream(answer.Response));
        }
        catch (Exception error)
        {
            throw new ManifestParseFailedException(error);
        }
    }

    private string MakeUrl(string prefix, IReadOnlyCollection<string> tags)
    {
        string[] query =
        [
            .. prefix.Length > 0 ? [$"prefix={Uri.EscapeDataString(prefix)}"] : Array.Empty<string>(),
            .. tags.Count > 0 ? [$"tags={string.Join(',', tags.Order(StringComparer.OrdinalIgnoreCase).Select(Uri.EscapeDataString))}"] : Array.Empty<string>(),
        ];
        return query.Length == 0 ? url : $"{url}?{string.Join('&', query)}";
    }

    /// <summary>Addresses end up in logs: what proves the game travels as a header.</summary>
    private async Task<RawHttpResponse> SendAsync(string address, CancellationToken token)
    {
        try
        {
            var headers = new Dictionary<string, string> { ["Authorization"] = $"token {proof}" };
            return await protocol.SendAsync(new RawHttpRequest { Url = address, Headers = headers }, token, TimeOut);
        }
        catch (TimeoutException error)
        {
            throw new TaskTimeoutException(GetType(), error);
        }
        catch (NetworkException error)
        {
            throw new ManifestFetchFailedException(error);
        }
    }
}
