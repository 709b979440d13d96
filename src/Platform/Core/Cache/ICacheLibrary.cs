namespace OmbrelNet.Framework;

/// <summary>Keeps objects for later requests and later runs. Trouble with the disk never reaches its callers.</summary>
public interface ICacheLibrary
{
    void Register(CacheKey key, ICacheHandler handler);

    void Unregister(CacheKey key);

    ICacheHandler? GetHandler(CacheKey key);

    /// <summary>The object of the key, if it is there, young enough and of the present versions.</summary>
    CacheEntry? GetEntry(CacheKey key);

    void SaveEntry(CacheKey key, CacheEntry entry);

    void ClearEntry(CacheKey key);

    void Purge(CachePurge options);
}

public static class CacheLibraryExtensions
{
    public static T? Get<T>(this ICacheLibrary library, CacheKey key)
        where T : class => library.GetEntry(key)?.Object as T;

    public static void Save(this ICacheLibrary library, CacheKey key, object value) =>
        library.SaveEntry(key, new CacheEntry { Object = value });

    public static bool HasHandler(this ICacheLibrary library, CacheKey key) => library.GetHandler(key) is not null;
}
