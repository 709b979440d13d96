using System.Security.Cryptography;
using System.Text;
using Kelvar.Engine;

namespace Zodireru.Cdn;

/// <summary>
/// Downloaded files on the disk, all in one folder and within a size. Their names come from outside, so no file is written
/// or read whose name would lead elsewhere.
/// </summary>
public sealed class CdnCache(string folder, TimeProvider clock, long sizeLimit = CdnCache.DefaultSizeLimit)
{
    public const string AssetCacheVersionName = "AssetCacheVersion.json";

    private const long DefaultSizeLimit = 64 << 20;
    private const int MarkSize = 8;

    private readonly AssetCacheVersionList _versions = new(Path.Combine(folder, AssetCacheVersionName));

    private long Now => clock.GetUtcNow().ToUnixTimeSeconds();

    /// <summary>
    /// The name under which a file is kept: the last part of its path, after a mark for its folder, because folders have files of the
    /// same name. None when the last part is no plain name.
    /// </summary>
    public static string? GetFileName(string path)
    {
        var start = path.LastIndexOf('/') + 1;
        var name = Uri.UnescapeDataString(path[start..].Split('?', '#')[0]);
        var mark = start == 0 ? "" : Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(path)), 0, MarkSize) + '-';
        return IsPlain(name) && IsPlain(mark + name) ? mark + name : null;
    }

    internal static bool IsPlain(string name) => name.Length is > 0 and < 160 && name[0] != '.'
        && name.All(static letter => char.IsAsciiLetterOrDigit(letter) || letter is '.' or '_' or '-' or ' ')
        && !name.StartsWith(AssetCacheVersionName, StringComparison.OrdinalIgnoreCase);

    /// <summary>The date of the kept file as the server told it; none when there is no whole file.</summary>
    public string? GetLastModifiedDate(string fileName) => File.Exists(PathOf(fileName)) ? _versions.Get(fileName)?.LastModifiedDate : null;

    public byte[] Read(string fileName)
    {
        var data = File.ReadAllBytes(PathOf(fileName));
        TryTo(() => _versions.Set(fileName, new AssetCacheVersionList.AssetCacheData(_versions.Get(fileName)?.LastModifiedDate, Now)));
        return data;
    }

    /// <summary>Keeps a file; what was used longest ago makes room.</summary>
    public void Write(string fileName, byte[] data, string? lastModifiedDate) => TryTo(() =>
    {
        Delete(fileName);
        var size = data.Length + _versions.GetOldestFirst().Sum(SizeOf);
        foreach (var oldest in _versions.GetOldestFirst().TakeWhile(_ => size > sizeLimit))
        {
            size -= SizeOf(oldest);
            Delete(oldest);
        }

        AtomicFile.Write(PathOf(fileName), stream => stream.Write(data));
        _versions.Set(fileName, new AssetCacheVersionList.AssetCacheData(lastModifiedDate, Now));
    });

    /// <summary>Deletes what was not used for that long.</summary>
    public void CleanUp(TimeSpan lifeSpan)
    {
        foreach (var expired in _versions.GetExpiredAssets(Now - (long)lifeSpan.TotalSeconds))
        {
            Delete(expired);
        }
    }

    public void Delete(string fileName) => TryTo(() =>
    {
        if (File.Exists(PathOf(fileName)))
        {
            File.Delete(PathOf(fileName));
        }

        _versions.Remove(fileName);
    });

    /// <summary>A disk that takes nothing costs a download next time, and no more.</summary>
    private void TryTo(Action change)
    {
        try
        {
            change();
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"Downloads cannot be kept in {folder}: {error.Message}");
        }
    }

    private long SizeOf(string fileName) => new FileInfo(PathOf(fileName)) is { Exists: true } file ? file.Length : 0;

    private string PathOf(string fileName) => IsPlain(fileName)
        ? Path.Combine(folder, fileName)
        : throw new ArgumentException($"\"{fileName}\" is no name for a file in the cache.", nameof(fileName));
}
