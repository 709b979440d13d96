namespace Kelvar.Data;

/// <summary>Marks a price, a time or an amount that makes no sense at 0. The content check tells one that isn't above it.</summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class PositiveAttribute : Attribute
{
    /// <summary>What the number has to be at least, where a smaller one above 0 can only be in the wrong unit.</summary>
    public int AtLeast { get; init; }

    /// <summary>What it can be at most, or 0 where there is no such number.</summary>
    public int AtMost { get; init; }
}
