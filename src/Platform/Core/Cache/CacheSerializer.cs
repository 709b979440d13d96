using System.Text.Json;

namespace OmbrelNet.Framework.Implementation;

/// <summary>The text of a cached object: its versions as one JSON object, and right behind it the object itself.</summary>
internal sealed class CacheSerializer(TimeProvider clock)
{
    private static readonly JsonSerializerOptions Options = new(JsonDefaults.Options) { Converters = { new TypedObjectConverter() } };

    public byte[] Write(CacheEntry entry)
    {
        using var text = new MemoryStream();
        JsonSerializer.Serialize(text, entry.Metadata, Options);
        JsonSerializer.Serialize(text, entry.Object, Options);
        return text.ToArray();
    }

    /// <summary>None when the object is of versions that the handler does not accept: it is not even looked at.</summary>
    public CacheEntry? Read(byte[] text, ICacheHandler handler)
    {
        var reader = new Utf8JsonReader(text, new JsonReaderOptions { AllowMultipleValues = true });
        var metadata = JsonSerializer.Deserialize<CacheMetadata>(ref reader, Options);
        if (!handler.IsValid(metadata))
        {
            return null;
        }

        reader.Read();
        var now = clock.GetUtcNow();
        return new CacheEntry
        {
            Metadata = metadata,
            Object = JsonSerializer.Deserialize<object>(ref reader, Options),
            Timestamp = now,
            LastCycleTimestamp = now,
        };
    }
}
