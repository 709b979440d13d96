using System.Text.Json;
using System.Text.Json.Serialization;
using OmbrelNet.Framework.Implementation;

namespace OmbrelNet.WebServices;

/// <summary>Reads and writes an enumeration under its short names on the wire.</summary>
public sealed class WireCodeConverter<T> : JsonConverter<T>
    where T : struct, Enum
{
    public override T Read(ref Utf8JsonReader reader, Type typeToConvert, JsonSerializerOptions options) =>
        (T)EnumNames.Of(typeof(T)).FromWire(reader.TokenType == JsonTokenType.Number ? reader.GetInt32() : reader.GetString());

    public override void Write(Utf8JsonWriter writer, T value, JsonSerializerOptions options) =>
        writer.WriteStringValue(EnumNames.Of(typeof(T)).ToWire(value, toLower: false));
}
