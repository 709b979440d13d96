namespace OmbrelNet.Framework;

/// <summary>The short name under which an enumeration member travels. A member without a name stands for everything that is no text.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class WireNameAttribute(string? name) : Attribute
{
    public string? Name { get; } = name;
}
