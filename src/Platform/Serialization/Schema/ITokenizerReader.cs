using System.Diagnostics.CodeAnalysis;

namespace Ombrel.Pirro.Serialization;

/// <summary>Which half of a map's entry follows.</summary>
public enum MapItemType : uint
{
    Key = 0,
    Value = 1,
}

/// <summary>Takes apart what a <see cref="ITokenizerWriter"/> has put together. Only it knows the form on the wire.</summary>
public interface ITokenizerReader
{
    /// <summary>A number, boolean, character, text, GUID or byte array.</summary>
    T ReadScalar<T>();

    EnumValueDescriptor ReadEnum(IEnumDescriptor descriptor);

    /// <param name="size">The number of items, where the form tells it beforehand.</param>
    void BeginReadCollection(out int? size);

    /// <summary>True when the caller has to read one more item.</summary>
    bool MoveToNextCollectionItem();

    void EndReadCollection();

    void BeginReadMap(out int? size);

    bool MoveToNextMapItem(out MapItemType type);

    void EndReadMap();

    void BeginReadUnion();

    /// <summary>Finds out of which type the value is that the caller has to read.</summary>
    void MoveToUnionData(ISerializerProvider provider, out ISerializer serializer);

    void EndReadUnion();

    void BeginReadStruct();

    /// <summary>Moves on to the next field that the record knows; others are skipped.</summary>
    bool MoveToNextStructField(IStructDescriptor descriptor, [NotNullWhen(true)] out FieldDescriptor? field);

    void EndReadStruct();
}
