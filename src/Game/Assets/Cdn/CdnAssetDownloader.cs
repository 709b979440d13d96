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
    public Task<object?> LoadTextureAsync(string url, bool replaceRequired = false)
    {
        var path = replaceRequired && url.EndsWith(".pvr", StringComparison.Ordinal) ? url.Insert(url.LastIndexOf('/') + 1, "/ETC/") : url;
        return Share(url, () => new CdnSpriteDownloadOperation(http, cache, path));
    }

    /// <summary>Gives a <see cref="CdnText"/>, or none when the download fails.</summary>
    public Task<object?> LoadTextAsync(string url) => Share(url, () => new CdnTextDownloadOperation(http, cache, url));

    public void CleanUpOldAssets(TimeSpan lifeSpan) => cache.CleanUp(lifeSpan);

    /// <summary>All who ask for a file while it is on its way wait for the same download.</summary>
    private Task<object?> Share(string url, Func<CdnAssetDownloadOperation> download) =>
        _assetLoading.GetValueOrDefault(url) is { IsCompleted: false } running ? running : _assetLoading[url] = LoadAsync(url, download);

    private async Task<object?> LoadAsync(string url, Func<CdnAssetDownloadOperation> download)
    {
        OnAssetLoadStartEvent?.Invoke(Path.GetFileName(url));
        object? asset = null;
        try
        {
            asset = LoadAssetFromMemory(url) ?? (_assetsInMemory[url] = await download().RunAsync(CdnUrl));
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
}
