/*
 * Converts colours to and from JSON strings for LookJson and EffectJson. Text that Color.TryParse
 * refuses becomes a JsonException, to which the serializer adds path and line.
 */
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Kelvar.Engine;

/// <summary>Colours in data files: "#RRGGBB" or "#RRGGBBAA".</summary>
internal sealed class ColorJson : JsonConverter<Color>
{
    public override Color Read(ref Utf8JsonReader reader, Type typeToConvert, JsonSerializerOptions options) =>
        Color.TryParse(reader.GetString(), null, out var color)
            ? color
            : throw new JsonException($"\"{reader.GetString()}\" is no colour like #RRGGBB or #RRGGBBAA.");

    /// <summary>
    /// Relies on Color.ToString giving text that Read accepts.
    /// </summary>
    public override void Write(Utf8JsonWriter writer, Color value, JsonSerializerOptions options) =>
        writer.WriteStringValue(value.ToString());
}
