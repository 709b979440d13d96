using System.Text.Json;

namespace Ombrel.Pirro.Serialization;

/// <summary>
/// Records become objects, collections arrays, maps arrays of keys and values in turn, and values of a union objects whose
/// only key names the type.
/// </summary>
internal sealed class JsonTokenizerWriter(Utf8JsonWriter json) : ITokenizerWriter
{
    public const char PrefixEnd = ':';

    public void WriteScalar<T>(T value) => JsonSerializer.Serialize(json, value);

    public void WriteEnum(EnumValueDescriptor value) => json.WriteStringValue(value.Key);

    public void BeginWriteCollection(int size) => json.WriteStartArray();

    public void BeginWriteCollectionItem()
    {
    }

    public void EndWriteCollectionItem()
    {
    }

    public void EndWriteCollection() => json.WriteEndArray();

    public void BeginWriteMap(int size) => json.WriteStartArray();

    public void BeginWriteMapItem(MapItemType type)
    {
    }

    public void EndWriteMapItem()
    {
    }

    public void EndWriteMap() => json.WriteEndArray();

    public void BeginWriteUnion(ISerializer serializer)
    {
        var type = serializer.Descriptor ?? throw new NotSupportedException($"{serializer.Type.Name} has no name on the wire.");
        json.WriteStartObject();
        json.WritePropertyName($"{type.PrefixKey}{PrefixEnd}{type.Key}");
    }

    public void EndWriteUnion() => json.WriteEndObject();

    public void BeginWriteStruct(int size) => json.WriteStartObject();

    public void BeginWriteStructField(FieldDescriptor field, SizeHint hint) => json.WritePropertyName(field.Key);

    public void EndWriteStructField()
    {
    }

    public void EndWriteStruct() => json.WriteEndObject();
}
