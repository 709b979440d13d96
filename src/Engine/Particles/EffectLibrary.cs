/*
 * Supplies particle effects by name and parses their JSON. Shelf is given Read to turn a file's
 * bytes into an effect, and Read goes through EffectJson, whose converters handle colours, ranges
 * and curves. A property missing from the file keeps its default from ParticleEffect, while an
 * unknown one is an error.
 */
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Kelvar.Engine;

/// <summary>The particle effects of the content by name. Each is a file below content/effects.</summary>
public static class EffectLibrary
{
    internal static readonly ContentShelf<ParticleEffect> Shelf = new("effects", static (string _, byte[] data) => Read(data));

    public static IReadOnlyCollection<string> Names => Shelf.Names;

    public static ParticleEffect? Find(string name) => Shelf.Find(name);

    /// <summary>Reads a file. A mistake is a <see cref="JsonException"/> that knows its line.</summary>
    public static ParticleEffect Read(byte[] data) =>
        JsonSerializer.Deserialize(data, EffectJson.Default.ParticleEffect) ?? throw new JsonException("The file is empty.");
}

[JsonSourceGenerationOptions(
    PropertyNamingPolicy = JsonKnownNamingPolicy.CamelCase,
    UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow,
    ReadCommentHandling = JsonCommentHandling.Skip,
    AllowTrailingCommas = true,
    Converters = [typeof(ColorJson), typeof(FloatRangeJson), typeof(CurveJson)])]
[JsonSerializable(typeof(ParticleEffect))]
internal sealed partial class EffectJson : JsonSerializerContext;

/// <summary>A range is one number or a pair: 5 or [3, 8].</summary>
internal sealed class FloatRangeJson : JsonConverter<FloatRange>
{
    public override FloatRange Read(ref Utf8JsonReader reader, Type typeToConvert, JsonSerializerOptions options)
    {
        if (reader.TokenType == JsonTokenType.Number)
        {
            // GetSingle does not advance the reader, so 5 gives a range from 5 to 5.
            return new FloatRange(reader.GetSingle(), reader.GetSingle());
        }

        Span<float> ends = stackalloc float[2];
        // For [3, 8] the loop takes both numbers and the next Read lands on the closing bracket,
        // where the serializer expects a converter to stop. [3, 8, 9] is refused because that Read
        // finds 9, and [3] because the loop has already consumed the bracket.
        for (var i = 0; i < 2 && reader.Read() && reader.TokenType == JsonTokenType.Number; i++)
        {
            ends[i] = reader.GetSingle();
        }

        return reader.Read() && reader.TokenType == JsonTokenType.EndArray
            ? new FloatRange(ends[0], ends[1])
            : throw new JsonException("This must be one number or a pair, such as [3, 8].");
    }

    public override void Write(Utf8JsonWriter writer, FloatRange value, JsonSerializerOptions options) =>
        throw new NotSupportedException("Effects are written by hand.");
}

/// <summary>Curves are texts, as in animations.</summary>
internal sealed class CurveJson : JsonConverter<AnimationCurve>
{
    public override AnimationCurve Read(ref Utf8JsonReader reader, Type typeToConvert, JsonSerializerOptions options)
    {
        try
        {
            return AnimationCurve.Parse(reader.GetString() ?? "");
        }
        catch (FormatException mistake)
        {
            // The serializer adds path and line to a JsonException but not to a FormatException
            // from Parse, which would also break what EffectLibrary.Read promises its callers.
            throw new JsonException(mistake.Message);
        }
    }

    public override void Write(Utf8JsonWriter writer, AnimationCurve value, JsonSerializerOptions options) =>
        throw new NotSupportedException("Effects are written by hand.");
}
