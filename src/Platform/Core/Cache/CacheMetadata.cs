namespace OmbrelNet.Framework;

/// <summary>The versions under which an object was cached. An object of other versions is not trusted.</summary>
public readonly record struct CacheMetadata(string? GameVersion, string? DataVersion, int FormatVersion)
{
    public bool Equals(CacheMetadata other) =>
        GameVersion == other.GameVersion && DataVersionEquals(other.DataVersion) && FormatVersion == other.FormatVersion;

    /// <summary>No version and an empty one are the same.</summary>
    public bool DataVersionEquals(string? version) => (DataVersion ?? "") == (version ?? "");

    public override int GetHashCode() => HashCode.Combine(GameVersion, DataVersion ?? "", FormatVersion);
}

/// <summary>A cached object.</summary>
public sealed class CacheEntry
{
    public CacheMetadata Metadata { get; set; }

    public object? Object { get; set; }

    /// <summary>When it was saved or loaded.</summary>
    public DateTimeOffset Timestamp { get; set; }

    /// <summary>When it was last refreshed; the default for never.</summary>
    public DateTimeOffset LastCycleTimestamp { get; set; }
}
