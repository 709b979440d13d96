using System.Text.Json;

namespace Ombrel.Pirro.Serialization;

/// <summary>Writes schema records as JSON, with their fields under their keys, and reads them back.</summary>
public static class SchemaJson
{
    public static byte[] Write<T>(ISerializerProvider provider, T value)
    {
        using var stream = new MemoryStream();
        using (var json = new Utf8JsonWriter(stream))
        {
            provider.Get<T>().Write(new SerializerContext(provider), new JsonTokenizerWriter(json), value);
        }

        return stream.ToArray();
    }

    /// <summary>Fails when a record lacks something, or holds what its constructor refuses.</summary>
    public static T Read<T>(ISerializerProvider provider, ReadOnlyMemory<byte> text)
    {
        using var document = JsonDocument.Parse(text);
        return provider.Get<T>().Read(new SerializerContext(provider), new JsonTokenizerReader(document.RootElement));
    }
}

/// <summary>Stops at records that contain themselves.</summary>
internal sealed class SerializerContext(ISerializerProvider provider) : ISerializerContext
{
    private const int Deepest = 64;

    private int _depth;

    public ISerializerProvider Provider => provider;

    public void Enter(object value)
    {
        if (++_depth > Deepest)
        {
            throw new InvalidOperationException($"{value.GetType().Name} is nested too deeply to be written.");
        }
    }

    public void Exit(object value) => _depth--;
}
