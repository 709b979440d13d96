namespace Kelvar.Data;

/// <summary>Gives a partial property of a record its field id on the wire. The wire type follows from the property's type.</summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class FieldAttribute(short id) : Attribute
{
    public short Id { get; } = id;
}
