using System.Text.Json;
using System.Text.Json.Nodes;
using Kelvar.Data;
using Kelvar.Engine;
using Ombrel.Assets;

namespace Kelvar;

/// <summary>Knows which bundles there are, and for each whether it ships with the program or has to be downloaded.</summary>
public static partial class BundleManifestHandler
{
    public const string IsRemoteKey = "is_remote";
    public const string IsRemoteTrue = "1";
    public const string IsRemoteFalse = "0";

    private static readonly Dictionary<string, BundleManifest> Registry = [];

    /// <summary>The last manifest that was read.</summary>
    public static ManifestType AvailableManifest { get; private set; }

    public static void LoadEmbeddedManifest() => LoadLocal(BundleKeys.EmbeddedManifestName, ManifestType.Embedded);

    public static void LoadInlineManifest() => LoadLocal(BundleKeys.InlineManifestPath, ManifestType.Inline);

    public static BundleManifest? GetBundleEntry(string bundleName) => Registry.GetValueOrDefault(bundleName);

    public static bool BundleExists(string bundleName) => Registry.ContainsKey(bundleName);

    public static bool VariantExists(string bundleName, string variant) => GetBundleEntry(bundleName)?.HasVariant(variant) == true;

    public static List<string> GetAllBundlesInManifest() => [.. Registry.Keys];

    /// <summary>The next boot reads all manifests again: the server may have withdrawn a bundle.</summary>
    internal static void Forget()
    {
        Registry.Clear();
        AvailableManifest = ManifestType.None;
    }

    private static void LoadLocal(string file, ManifestType type)
    {
        var path = Path.Combine(Device.ContentPath, file);
        try
        {
            ProcessLocal(JsonNode.Parse(File.ReadAllBytes(path))?.AsObject() ?? []);
            AvailableManifest = type;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or JsonException or FormatException
            or InvalidOperationException or KeyNotFoundException)
        {
            Log.Warning($"The list of bundles {path} cannot be read ({error.Message}). Build the program again.");
        }
    }

    private static void ProcessLocal(JsonObject entries)
    {
        foreach (var (_, entry) in entries.OrderBy(static entry => entry.Key, StringComparer.Ordinal))
        {
            var metadata = (entry?.AsObject() ?? []).ToDictionary(static pair => pair.Key, static pair => (string?)pair.Value ?? "");
            metadata[IsRemoteKey] = IsRemoteFalse;
            var name = metadata[BundleKeys.Name];
            var variant = metadata.GetValueOrDefault(BundleKeys.Variant);
            var file = AssetBundles.ShippedPath(string.IsNullOrEmpty(variant) ? name : $"{name}.{variant}");
            var hash = HashHelper.ConvertFromString(metadata[BundleKeys.Hash]);
            Register(variant, new ServerManifestEntry(name, file, metadata, hash, Size: 0, Device.PlatformName));
        }
    }

    private static void Register(string? variant, ServerManifestEntry entry)
    {
        Registry.TryAdd(entry.BundleName, new BundleManifest());
        Registry[entry.BundleName].RegisterVariant(variant, entry);
    }
}
