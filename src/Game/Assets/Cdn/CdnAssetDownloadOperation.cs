using Kelvar.Engine;
using OmbrelNet.Framework;

namespace Zodireru.Cdn;

/// <summary>
/// Gets one file in a single request: from the cache when the server has nothing newer, and also when no answer comes.
/// </summary>
internal abstract class CdnAssetDownloadOperation(IHttpProtocol http, CdnCache cache, string url)
{
    private const string LastModified = "Last-Modified";

    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(20);

    private readonly string _filename = CdnCache.GetFileName(url) ?? throw new InvalidDataException("Its last part is no plain file name.");

    /// <param name="cdnUrl">What the path is appended to.</param>
    public async Task<object> RunAsync(string? cdnUrl)
    {
        var data = await FetchAsync(string.IsNullOrEmpty(cdnUrl) ? throw new InvalidDataException("The server has named no address for downloads.") : cdnUrl + url);
        try
        {
            return await Task.Run(() => GetResult(data));
        }
        catch (InvalidDataException)
        {
            cache.Delete(_filename);
            throw;
        }
    }

    /// <summary>Makes of the file what the game uses, on a worker thread.</summary>
    protected abstract object GetResult(byte[] data);

    private async Task<byte[]> FetchAsync(string address)
    {
        var known = cache.GetLastModifiedDate(_filename);
        var request = new RawHttpRequest
        {
            Url = address,
            SizeLimit = CdnAssetDownloader.MaxFileSize,
            Headers = known is null ? null : new Dictionary<string, string> { ["If-Modified-Since"] = known },
        };
        try
        {
            return Keep(await http.SendAsync(request, CancellationToken.None, Patience));
        }
        catch (Exception error) when (error is NetworkException or TimeoutException && known is not null)
        {
            return cache.Read(_filename);
        }
    }

    private byte[] Keep(RawHttpResponse answer)
    {
        switch (answer.ResponseCode)
        {
            case 304:
                return cache.Read(_filename);
            case 200:
                cache.Write(_filename, answer.Response, answer.Headers.GetValueOrDefault(LastModified));
                return answer.Response;
            default:
                throw new InvalidDataException($"The server answered with {answer.ResponseCode}.");
        }
    }
}

/// <summary>Gives a <see cref="Sprite"/>, which is drawn like those of the content, so that snow can lie on it too.</summary>
internal sealed class CdnSpriteDownloadOperation(IHttpProtocol http, CdnCache cache, string url) : CdnAssetDownloadOperation(http, cache, url)
{
    private readonly string _name = $"cdn:{Path.GetFileName(url)}";

    protected override object GetResult(byte[] data)
    {
        var recording = CdnPicture.Record(data);
        return Sprite.FromRecording(_name, () => recording);
    }
}

/// <summary>Gives a <see cref="CdnText"/>.</summary>
internal sealed class CdnTextDownloadOperation(IHttpProtocol http, CdnCache cache, string url) : CdnAssetDownloadOperation(http, cache, url)
{
    protected override object GetResult(byte[] data) => new CdnText(data);
}
