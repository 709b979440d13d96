using Ombrel.Support;

namespace Ombrel.Pirro.Serialization;

/// <summary>The namespace of all schema types of a library.</summary>
[AttributeUsage(AttributeTargets.Assembly)]
public sealed class PirroNamespaceAttribute(ushort id, string key) : Attribute
{
    public ushort Id { get; } = id;

    public string Key { get; } = key;
}

/// <summary>Names a record or an enumeration within the namespace of its library.</summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Enum, Inherited = false)]
public sealed class PirroTypeAttribute(ushort id, string key) : InterestingAttribute
{
    public ushort Id { get; } = id;

    public string Key { get; } = key;
}

/// <summary>
/// A field of a record. The record's constructor takes all fields in the order of their ids. A field that is not optional
/// must be there, unless it has a default.
/// </summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class PirroFieldAttribute(ushort id, string key, bool optional = false) : PreserveAttribute
{
    public ushort Id { get; } = id;

    public string Key { get; } = key;

    public bool Optional { get; } = optional;
}

/// <summary>A member of an enumeration that may travel.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class PirroEnumAttribute(ushort id, string key) : PreserveAttribute
{
    public ushort Id { get; } = id;

    public string Key { get; } = key;
}

/// <summary>An abstract type or interface whose values are written as one of the records behind it.</summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Interface, Inherited = false)]
public sealed class PirroUnionAttribute : InterestingAttribute;

/// <summary>A type with a serializer of its own making.</summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Enum, Inherited = false)]
public sealed class PirroSerializerAttribute(Type type) : InterestingAttribute
{
    public Type Type { get; } = type;
}
