using Kelvar.Engine;
using OmbrelNet.Framework;

namespace Zodireru.Cdn;

/// <summary>
/// Downloads pictures and texts by their path on the content-delivery network. What was downloaded once is kept in memory, and
/// on the disk as long as the server has nothing newer.
/// </summary>
public sealed class CdnAssetDownloader(IHttpProtocol http, CdnCache cache)
{
    /// <summary>More than any sensible picture; a larger file is refused.</summary>
    public const int MaxFileSize = 8 << 20;

    private const string LastModified = "Last-Modified";

    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(20);

    private readonly Dictionary<string, object> _assetsInMemory = [];
    private readonly Dictionary<string, Task<object?>> _assetLoading = [];

    /// <summary>Success, the name of the file without its folder, and what was made of it.</summary>
    public event Action<bool, string, object?>? OnAssetLoadedEvent;

    public event Action<string>? OnAssetLoadStartEvent;

    /// <summary>What every path is appended to; none while no server has told it.</summary>
    public string? CdnUrl { get; set; }

    public object? LoadAssetFromMemory(string url) => _assetsInMemory.GetValueOrDefault(url);

    /// <summary>Gives a <see cref="Sprite"/>, or none when the download fails.</summary>
    /// <param name="replaceRequired">Whether the path of a PVR texture lacks the folder of its format.</param>
    public Task<object?> LoadTextureAsync(string url, bool replaceRequired = false) => Share(
        url,
        replaceRequired && url.EndsWith(".pvr", StringComparison.Ordinal) ? url.Insert(url.LastIndexOf('/') + 1, "/ETC/") : url,
        data => Sprite.FromPicture($"cdn:{Path.GetFileName(url)}", CdnPicture.Decode(data)));

    /// <summary>Gives a <see cref="CdnText"/>, or none when the download fails.</summary>
    public Task<object?> LoadTextAsync(string url) => Share(url, url, static data => new CdnText(data));

    public void CleanUpOldAssets(TimeSpan lifeSpan) => cache.CleanUp(lifeSpan);

    /// <summary>All who ask for a file while it is on its way wait for the same download.</summary>
    private Task<object?> Share(string url, string path, Func<byte[], object> make) =>
        _assetLoading.GetValueOrDefault(url) is { IsCompleted: false } running ? running : _assetLoading[url] = LoadAsync(url, path, make);

    private async Task<object?> LoadAsync(string url, string path, Func<byte[], object> make)
    {
        OnAssetLoadStartEvent?.Invoke(Path.GetFileName(url));
        object? asset = null;
        try
        {
            asset = LoadAssetFromMemory(url) ?? (_assetsInMemory[url] = await MakeAsync(path, make));
        }
        catch (Exception error)
        {
            // Whatever it was: somebody waits for the end of this download.
            Log.Warning($"The file {url} could not be downloaded: {error.Message}");
        }

        _assetLoading.Remove(url);
        OnAssetLoadedEvent?.Invoke(asset is not null, Path.GetFileName(url), asset);
        return asset;
    }

    private async Task<object> MakeAsync(string path, Func<byte[], object> make)
    {
        var name = CdnCache.GetFileName(path) ?? throw new InvalidDataException("Its last part is no plain file name.");
        var data = await FetchAsync(path, name);
        try
        {
            return await Task.Run(() => make(data));
        }
        catch (InvalidDataException)
        {
            cache.Delete(name);
            throw;
        }
    }

    /// <summary>Asks for the file unless it is still the one in the cache, in a single request. The cached one also serves when no answer comes.</summary>
    private async Task<byte[]> FetchAsync(string path, string name)
    {
        var known = cache.GetLastModifiedDate(name);
        var request = new RawHttpRequest
        {
            Url = string.IsNullOrEmpty(CdnUrl) ? throw new InvalidDataException("The server has named no address for downloads.") : CdnUrl + path,
            SizeLimit = MaxFileSize,
            Headers = known is null ? null : new Dictionary<string, string> { ["If-Modified-Since"] = known },
        };
        try
        {
            return Keep(name, await http.SendAsync(request, CancellationToken.None, Patience));
        }
        catch (Exception error) when (error is NetworkException or TimeoutException && known is not null)
        {
            return cache.Read(name);
        }
    }

    private byte[] Keep(string name, RawHttpResponse answer)
    {
        switch (answer.ResponseCode)
        {
            case 304:
                return cache.Read(name);
            case 200:
                cache.Write(name, answer.Response, answer.Headers.GetValueOrDefault(LastModified));
                return answer.Response;
            default:
                throw new InvalidDataException($"The server answered with {answer.ResponseCode}.");
        }
    }
}
