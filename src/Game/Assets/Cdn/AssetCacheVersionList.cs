using System.Text.Json;
using Kelvar.Engine;

namespace Zodireru.Cdn;

/// <summary>What is known of each file in the cache, kept in a file beside them. One that cannot be read counts as empty.</summary>
public sealed class AssetCacheVersionList
{
    private readonly string _filePath;
    private readonly Dictionary<string, AssetCacheData> _entries;

    public AssetCacheVersionList(string filePath)
    {
        _filePath = filePath;
        _entries = LoadFromDisk();
    }

    /// <param name="LastModifiedDate">As the server tells it, compared as a text.</param>
    /// <param name="LastLoadedDate">Seconds since 1970.</param>
    public sealed record AssetCacheData(string? LastModifiedDate, long LastLoadedDate);

    public AssetCacheData? Get(string key) => _entries.GetValueOrDefault(key);

    public void Set(string key, AssetCacheData data)
    {
        _entries[key] = data;
        SaveToDisk();
    }

    public void Remove(string key)
    {
        if (_entries.Remove(key))
        {
            SaveToDisk();
        }
    }

    /// <summary>All files, the one that was used longest ago first.</summary>
    public List<string> GetOldestFirst() => [.. _entries.OrderBy(static entry => entry.Value.LastLoadedDate).Select(static entry => entry.Key)];

    /// <summary>The files that were last used before a time.</summary>
    public List<string> GetExpiredAssets(long lastLoadedDate) => GetOldestFirst().FindAll(name => _entries[name].LastLoadedDate < lastLoadedDate);

    private Dictionary<string, AssetCacheData> LoadFromDisk()
    {
        try
        {
            var entries = File.Exists(_filePath) ? JsonSerializer.Deserialize<Dictionary<string, AssetCacheData>>(File.ReadAllBytes(_filePath)) : null;

            // Its names become paths of files that are deleted.
            return entries?.Where(static entry => entry.Value is not null && CdnCache.IsPlain(entry.Key)).ToDictionary() ?? [];
        }
        catch (Exception error) when (error is JsonException or IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The list of downloaded pictures cannot be read, so they are downloaded again: {error.Message}");
            return [];
        }
    }

    private void SaveToDisk() => AtomicFile.Write(_filePath, stream => JsonSerializer.Serialize(stream, _entries));
}
