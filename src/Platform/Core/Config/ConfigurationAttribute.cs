using Ombrel.Support;

namespace OmbrelNet.Framework;

/// <summary>Names the section of the configuration that a class holds.</summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class ConfigurationAttribute(string name) : InterestingAttribute
{
    public string Name { get; } = name;
}
