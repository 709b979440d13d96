namespace OmbrelNet.Framework;

/// <summary>
/// The short name under which an enumeration member, or a property of a live event, travels. A member without a name stands for
/// everything that is no text.
/// </summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class WireNameAttribute(string? name) : Attribute
{
    public string? Name { get; } = name;
}
