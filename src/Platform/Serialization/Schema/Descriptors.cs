using System.Diagnostics.CodeAnalysis;

namespace Ombrel.Pirro.Serialization;

/// <summary>The full name of a schema type, as a number and as a text.</summary>
public sealed record TypeDescriptor(ushort PrefixId, string PrefixKey, ushort Id, string Key);

public sealed record FieldDescriptor(ushort Id, string Key, Type Type, bool Optional);

public sealed record EnumValueDescriptor(ushort Id, string Key, object Value);

/// <summary>Finds the fields of a record by what stands on the wire.</summary>
public interface IStructDescriptor
{
    bool TryGetField(ushort id, [NotNullWhen(true)] out FieldDescriptor? field);

    bool TryGetField(string key, [NotNullWhen(true)] out FieldDescriptor? field);
}

/// <summary>Finds the members of an enumeration by what stands on the wire.</summary>
public interface IEnumDescriptor
{
    bool TryGetValue(ushort id, [NotNullWhen(true)] out EnumValueDescriptor? value);

    bool TryGetValue(string key, [NotNullWhen(true)] out EnumValueDescriptor? value);
}
