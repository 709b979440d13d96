namespace Ombrel.Pirro.Serialization;

/// <summary>Puts values into some form on the wire. Sizes are exact, and between a begin and its end stands one value.</summary>
public interface ITokenizerWriter
{
    /// <summary>A number, boolean, character, text, GUID or byte array.</summary>
    void WriteScalar<T>(T value);

    void WriteEnum(EnumValueDescriptor value);

    void BeginWriteCollection(int size);

    void BeginWriteCollectionItem();

    void EndWriteCollectionItem();

    void EndWriteCollection();

    void BeginWriteMap(int size);

    void BeginWriteMapItem(MapItemType type);

    void EndWriteMapItem();

    void EndWriteMap();

    /// <param name="serializer">Writes the value that follows, and names its type.</param>
    void BeginWriteUnion(ISerializer serializer);

    void EndWriteUnion();

    void BeginWriteStruct(int size);

    void BeginWriteStructField(FieldDescriptor field, SizeHint hint);

    void EndWriteStructField();

    void EndWriteStruct();
}
