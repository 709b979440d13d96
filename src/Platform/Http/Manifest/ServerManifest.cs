using System.Globalization;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Ombrel.Assets;

/// <summary>The files that the asset server has for a build, by their names in any case.</summary>
public sealed class ServerManifest
{
    private const string DefaultPlatform = "PCWIN32";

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
        ReadText(item, "filename", ""),
        ReadText(item, "url", ""),
        ReadMetadata(ReadText(item, "metadata", "")),
        Convert.FromHexString(ReadText(item, "checksum", "")),
        long.Parse(ReadText(item, "size", "0"), CultureInfo.InvariantCulture),
        ReadText(item, "platform_key", DefaultPlatform));

    private static string ReadText(JsonObject item, string key, string fallback) =>
        !item.TryGetPropertyValue(key, out var value) ? fallback
        : value?.GetValueKind() == JsonValueKind.String ? value.GetValue<string>()
        : throw new InvalidOperationException("Expected JSON value to be a string.");

    /// <summary>Entries such as "a=1;b=2", in which a backslash takes the meaning from the character after it.</summary>
    private static SortedDictionary<string, string> ReadMetadata(string text)
    {
        var metadata = new SortedDictionary<string, string>(StringComparer.Ordinal);
        var key = new StringBuilder();
        var value = new StringBuilder();
        var current = key;
        for (var i = 0; i < text.Length && text != "*"; i++)
        {
            switch (text[i])
            {
                case ';':
                    Store();
                    break;
                case '=' when current == key:
                    current = value;
                    break;
                case '\\' when i + 1 < text.Length:
                    current.Append(text[++i]);
                    break;
                default:
                    current.Append(text[i]);
                    break;
            }
        }

        Store();
        return metadata;

        void Store()
        {
            if (key.Length > 0)
            {
                metadata[key.ToString()] = value.ToString();
            }

            key.Clear();
            value.Clear();
            current = key;
        }
    }
}

public sealed record ServerManifestEntry(
    string Name, string URL, IReadOnlyDictionary<string, string> Metadata, byte[] Hash, long Size, string PlatformKey);
