using Ombrel.Assets;

namespace Kelvar;

/// <summary>Where the variants of one bundle are.</summary>
public sealed class BundleManifest
{
    private const string Default = "default";

    private readonly Dictionary<string, ServerManifestEntry> _variants = [];
    private ServerManifestEntry? _defaultVariant;

    /// <summary>A later manifest has the last word.</summary>
    public void RegisterVariant(string? variant, ServerManifestEntry entry)
    {
        if (variant is null or "" or Default)
        {
            _defaultVariant = entry;
        }

        if (!string.IsNullOrEmpty(variant))
        {
            _variants[variant] = entry;
        }
    }

    /// <summary>The variant of that name, else the default one, if there is one.</summary>
    public ServerManifestEntry? GetVariant(string? variant) => _variants.GetValueOrDefault(variant ?? "") ?? _defaultVariant;

    public bool HasVariant(string variant) => _variants.ContainsKey(variant);
}
