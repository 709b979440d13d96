using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;

namespace Ombrel.Assets;

/// <summary>The files that the asset server has for a build, by their names in any case.</summary>
public sealed class ServerManifest
{
    private const string DefaultPlatform = "PCWIN32";

    [JsonObjectCreationHandling(JsonObjectCreationHandling.Populate)]
    public SortedDictionary<string, ServerManifestEntry> Assets { get; } = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>Reads the whole list or fails: half of it would leave files out unnoticed.</summary>
    public static ServerManifest Load(Stream stream)
    {
        ArgumentNullException.ThrowIfNull(stream);
        var list = JsonNode.Parse(stream) as JsonArray ?? throw new InvalidOperationException("Root JSON item should be an array.");
        var manifest = new ServerManifest();
        foreach (var item in list)
        {
            var entry = Read(item as JsonObject ?? throw new InvalidOperationException("Expected JSON object in array."));
            manifest.Assets.Add(entry.Name, entry);
        }

        return manifest;
    }

    private static ServerManifestEntry Read(JsonObject item) => new(
        DeserializeHelper(item, "filename", ""),
        DeserializeHelper(item, "url", ""),
        MetadataHelper.ConvertStringToUntyped(DeserializeHelper(item, "metadata", "")),
        HashHelper.ConvertFromString(DeserializeHelper(item, "checksum", "")),
        long.Parse(DeserializeHelper(item, "size", "0"), CultureInfo.InvariantCulture),
        DeserializeHelper(item, "platform_key", DefaultPlatform));

    private static string DeserializeHelper(JsonObject item, string key, string fallback) =>
        !item.TryGetPropertyValue(key, out var value) ? fallback
        : value is JsonObject or JsonArray ? throw new InvalidOperationException("Expected JSON value in object.")
        : value?.GetValueKind() == JsonValueKind.String ? value.GetValue<string>()
        : throw new InvalidOperationException("Expected JSON value to be a string.");
}

/// <summary>One file of the asset server; the hash is its checksum.</summary>
public sealed record ServerManifestEntry(
    string Name, string URL, IReadOnlyDictionary<string, string> Metadata, byte[] Hash, long Size, string PlatformKey);
