using System.Collections.Frozen;
using System.Diagnostics.CodeAnalysis;
using System.Text.Json;

namespace OmbrelNet.Localization;

/// <summary>The texts of one file by their keys. The file holds a single JSON object; values that are no text are shown as they are written.</summary>
public sealed class Localization(IEnumerable<KeyValuePair<string, string>> data)
{
    private readonly FrozenDictionary<string, string> _data = data.ToFrozenDictionary(StringComparer.Ordinal);

    public int Count => _data.Count;

    public IReadOnlyCollection<string> Keys => _data.Keys;

    public string this[string key] => _data[key];

    public static Localization Load(Stream stream)
    {
        using var document = JsonDocument.Parse(stream);
        return document.RootElement.ValueKind == JsonValueKind.Object
            ? new Localization(document.RootElement.EnumerateObject()
                .Select(static property => KeyValuePair.Create(property.Name, property.Value.ToString())))
            : throw new JsonException("A file of texts must hold one JSON object.");
    }

    public static Localization Load(string filePath)
    {
        using var stream = File.OpenRead(filePath);
        return Load(stream);
    }

    public bool ContainsKey(string key) => _data.ContainsKey(key);

    public bool TryGetValue(string key, [NotNullWhen(true)] out string? text) => _data.TryGetValue(key, out text);
}
