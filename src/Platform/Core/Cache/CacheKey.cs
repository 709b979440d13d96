using System.Security.Cryptography;
using System.Text;

namespace OmbrelNet.Framework;

/// <summary>Names a cache. Its text names the file, and so must stay the same from run to run.</summary>
public abstract record CacheKey
{
    public abstract override string ToString();
}

/// <summary>The cache of a type.</summary>
public sealed record TypeCacheKey : CacheKey
{
    public TypeCacheKey(Type type)
    {
        ArgumentNullException.ThrowIfNull(type);
        Type = type;
    }

    public Type Type { get; }

    public static TypeCacheKey Make<T>() => new(typeof(T));

    public override string ToString() => Type.ToString();
}

/// <summary>A cache that says by itself how it is kept.</summary>
public abstract record ExplicitCacheKey : CacheKey
{
    public abstract CacheBehavior Behavior { get; }
}

/// <summary>The cache of an address. Keys are equal when their addresses are.</summary>
public sealed record UrlCacheKey : ExplicitCacheKey
{
    private readonly string _hash;

    public UrlCacheKey(string url, CacheBehavior behavior = default)
    {
        ArgumentException.ThrowIfNullOrEmpty(url);
        Url = url;
        Behavior = behavior;
        _hash = Convert.ToBase64String(SHA256.HashData(Encoding.UTF8.GetBytes(url))).Replace('+', '-').Replace('/', '_');
    }

    public string Url { get; }

    public override CacheBehavior Behavior { get; }

    public bool Equals(UrlCacheKey? other) => Url == other?.Url;

    public override int GetHashCode() => Url.GetHashCode();

    public override string ToString() => _hash;
}
