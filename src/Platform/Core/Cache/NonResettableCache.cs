namespace OmbrelNet.Framework;

/// <summary>Keeps its objects through new versions of the game.</summary>
public sealed class NonResettableCacheHandler(TypeCacheKey key, IBuildInformation buildInformation)
    : ReflectionCacheHandler(key.Type, buildInformation)
{
    public override bool IsValid(CacheMetadata metadata) =>
        metadata with { GameVersion = Metadata.GameVersion } == Metadata && IsAccepted(metadata);
}

/// <summary>Keeps one object of a type through new versions of the game. There is always one, at first a new one.</summary>
public sealed class NonResettableCacheController<T>
    where T : class, new()
{
    private readonly ICacheLibrary _library;

    public NonResettableCacheController(ICacheLibrary library, IBuildInformation buildInformation)
    {
        _library = library;
        library.Register(CacheKey, new NonResettableCacheHandler(CacheKey, buildInformation));
    }

    public TypeCacheKey CacheKey { get; } = TypeCacheKey.Make<T>();

    public T GetCache() => _library.Get<T>(CacheKey) ?? new T();

    public void SaveToDisk(T data) => _library.Save(CacheKey, data);
}
