using System.Collections;
using Ombrel.Assets;
using OmbrelNet.Authentication;
using OmbrelNet.Framework;
using OmbrelNet.Utilities;
using Task = System.Threading.Tasks.Task;

namespace OmbrelNet.WebServices;

/// <summary>Fetches the list of the files that can be downloaded, or of those with a prefix and some tags.</summary>
public sealed class Manifest(
    IHttpProtocol protocol, INetworkInformation network, ICacheController cacheController, StatusInfo statusInfo, string proof) : AsyncTask
{
    private const int MostTags = 3;

    private static readonly CacheKey CacheKey = TypeCacheKey.Make<ServerManifest>();

    /// <summary>The last list that was fetched.</summary>
    public ServerManifest Response { get; private set; } = new();

    public Arguments? LastArguments { get; private set; }

    public IEnumerator Fetch(string prefix, IReadOnlyCollection<string> tags)
    {
        yield return Run(RunImpl(token => RunImplAsync(prefix, tags, token)));
    }

    /// <summary>The files of a developer's own server change all the time; of the others the status tells the version.</summary>
    public bool CanCache() => statusInfo.Info != null && !network.UsingLocalAssetServer;

    protected override Task RunImplAsync(CancellationToken token) => RunImplAsync("", [], token);

    private static ServerManifest Read(RawHttpResponse answer)
    {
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
            return ServerManifest.Load(new MemoryStream(answer.Response));
        }
        catch (Exception error)
        {
            throw new ManifestParseFailedException(error);
        }
    }

    private async Task RunImplAsync(string prefix, IReadOnlyCollection<string> tags, CancellationToken token)
    {
        if (tags.Count > MostTags)
        {
            throw new ManifestTooManyTagsException(tags.Count);
        }

        var arguments = LastArguments = new Arguments(network.ManifestUrl, proof, prefix, [.. tags.Order(StringComparer.OrdinalIgnoreCase)]);

        // Decided once: a status that comes meanwhile says nothing about the version of this list.
        var canCache = CanCache();
        if (canCache)
        {
            ServerManifestCached.Version = statusInfo.Info!.AssetsVersion;
        }

        if (canCache && cacheController.TryGetPayload(CacheKey, LoadCondition.OnSend, arguments, out var cached))
        {
            Response = (ServerManifest)cached;
            return;
        }

        Response = Read(await SendAsync(arguments.Url, token));
        if (canCache)
        {
            cacheController.SavePayload(CacheKey, arguments, Response);
        }
    }

    private async Task<RawHttpResponse> SendAsync(string address, CancellationToken token)
    {
        try
        {
            return await protocol.SendAsync(new RawHttpRequest { Url = address }, token, TimeOut);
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

    /// <summary>Which list is wanted: its address, and its name in the cache.</summary>
    public sealed class Arguments(string baseUrl, string proof, string prefix, string[] tags)
    {
        public string EntryName { get; } = prefix.Length > 0 || tags.Length > 0 ? $"{prefix}/{string.Join(',', tags)}" : "";

        public string Url { get; } = RequestHelper.AddQueryParameters(
            baseUrl,
            [.. new KeyValuePair<string, string>[] { new("token", proof), new("prefix", prefix), new("tags", string.Join(',', tags)) }.Where(part => part.Value != "")]);
    }

    /// <summary>What the cache holds.</summary>
    public sealed class CachedInfo
    {
        public Dictionary<string, ServerManifest?> Manifests { get; set; } = [];
    }
}
