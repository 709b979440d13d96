namespace OmbrelNet.Framework;

/// <summary>Keeps cached objects in files, one for each key.</summary>
public interface ICacheStrategy
{
    /// <summary>Raised when the account's folders are others than before.</summary>
    event EventHandler? LocationChanged;

    /// <summary>None when the object is not to be trusted. Fails when the file is missing or damaged.</summary>
    CacheEntry? Load(CacheLocation location, string name, ICacheHandler handler);

    /// <summary>Never fails: what cannot be written stays in memory only.</summary>
    void Save(CacheLocation location, string name, CacheEntry entry);

    void Remove(CacheLocation location, string name);

    void Clear(CacheLocation location);

    bool TryGetWriteTime(CacheLocation location, string name, out DateTimeOffset time);
}
