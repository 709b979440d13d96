using System.Text.RegularExpressions;

namespace Ombrel.LiveOps.Serialization;

/// <summary>Marks what is filled in by whoever plans live events.</summary>
/// <param name="displayName">Its name for them, when it isn't that of the property.</param>
[AttributeUsage(AttributeTargets.Property)]
public sealed class ConfigurableAttribute(string displayName = "") : Attribute
{
    public string DisplayName { get; } = displayName;
}

/// <summary>Explains a field to whoever fills it in.</summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class TooltipAttribute(string tooltip) : Attribute
{
    public string Tooltip { get; } = tooltip;
}

/// <summary>The numbers that a field takes, both ends included.</summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class RangeAttribute(float min, float max) : Attribute
{
    public float Min { get; } = min;

    public float Max { get; } = max;
}

/// <summary>The texts that a field takes.</summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class RegexAttribute(string expression) : Attribute
{
    public Regex Expression { get; } = new(expression);
}
