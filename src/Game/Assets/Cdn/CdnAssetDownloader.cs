using Kelvar.Engine;
using OmbrelNet.Framework;
using SkiaSharp;

namespace Zodireru.Cdn;

/// <summary>
/// Downloads pictures and texts by their place on the content-delivery network. What was downloaded once is kept in memory, and
/// on the disk as long as the server has nothing newer.
/// </summary>
public sealed class CdnAssetDownloader(IHttpProtocol http, CdnCache cache)
{
    /// <summary>More than any sensible picture; a larger file is refused.</summary>
    public const int MaxFileSize = 8 << 20;

    private const int MaxPictureSide = 4096;
    private const string LastModified = "Last-Modified";

    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(20);

    private readonly Dictionary<string, object> _assetsInMemory = [];
    private readonly HashSet<string> _assetLoading = [];

    /// <summary>Success, the file's name and what was made of it.</summary>
    public event Action<bool, string, object?>? OnAssetLoadedEvent;

    public event Action<string>? OnAssetLoadStartEvent;

    /// <summary>What every place is appended to; none while no server has told it.</summary>
    public string? CdnUrl { get; set; }

    public object? LoadAssetFromMemory(string fileName) => _assetsInMemory.GetValueOrDefault(fileName);

    /// <summary>The picture arrives as a <see cref="Sprite"/> through <see cref="OnAssetLoadedEvent"/>.</summary>
    public Task LoadTextureAsync(string url) => LoadAsync(url, static (name, data) => Decode(name, data));

    /// <summary>The text arrives as a <see cref="CdnText"/> through <see cref="OnAssetLoadedEvent"/>.</summary>
    public Task LoadTextAsync(string url) => LoadAsync(url, static (_, data) => new CdnText(data));

    public void CleanUpOldAssets(TimeSpan lifeSpan) => cache.CleanUp(lifeSpan);

    internal static Sprite Decode(string name, byte[] data)
    {
        using var codec = SKCodec.Create(new MemoryStream(data)) ?? throw new InvalidDataException("It is no picture.");
        if (codec.Info.Width > MaxPictureSide || codec.Info.Height > MaxPictureSide)
        {
            throw new InvalidDataException($"The picture is larger than {MaxPictureSide} pixels.");
        }

        using var encoded = SKImage.FromEncodedData(data);
        return encoded?.ToRasterImage(ensurePixelData: true) is { } picture
            ? Sprite.FromPicture($"cdn:{name}", picture)
            : throw new InvalidDataException("The picture is damaged.");
    }

    private async Task LoadAsync(string url, Func<string, byte[], object> make)
    {
        if (CdnCache.GetFileName(url) is not { } name)
        {
            Log.Warning($"\"{url}\" cannot be downloaded: its last part is no plain file name.");
            return;
        }

        if (!_assetLoading.Add(name))
        {
            return;
        }

        OnAssetLoadStartEvent?.Invoke(name);
        object? asset = null;
        try
        {
            asset = LoadAssetFromMemory(name) ?? (_assetsInMemory[name] = await MakeAsync());
        }
        catch (Exception error)
        {
            // Whatever it was: somebody waits for the end of this download.
            Log.Warning($"The file {name} could not be downloaded: {error.Message}");
        }
        finally
        {
            _assetLoading.Remove(name);
        }

        OnAssetLoadedEvent?.Invoke(asset is not null, name, asset);

        async Task<object> MakeAsync()
        {
            var data = await FetchAsync(url, name);
            try
            {
                return await Task.Run(() => make(name, data));
            }
            catch (InvalidDataException)
            {
                cache.Delete(name);
                throw;
            }
        }
    }

    /// <summary>Asks for the file unless it is still the one in the cache, in a single request.</summary>
    private async Task<byte[]> FetchAsync(string url, string name)
    {
        if (string.IsNullOrEmpty(CdnUrl))
        {
            throw new InvalidDataException("The server has named no address for downloads.");
        }

        var known = cache.GetLastModifiedDate(name);
        var request = new RawHttpRequest
        {
            Url = CdnUrl + url,
            SizeLimit = MaxFileSize,
            Headers = known is null ? null : new Dictionary<string, string> { ["If-Modified-Since"] = known },
        };
        var answer = await http.SendAsync(request, CancellationToken.None, Patience);
        switch (answer.ResponseCode)
        {
            case 304 when known is not null:
                return cache.Read(name);
            case 200:
                cache.Write(name, answer.Response, answer.Headers.GetValueOrDefault(LastModified));
                return answer.Response;
            default:
                throw new InvalidDataException($"The server answered with {answer.ResponseCode}.");
        }
    }
}
