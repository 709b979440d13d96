namespace Kelvar.Data;

/// <summary>Marks a price, a time or an amount that makes no sense at 0. The content check tells one that isn't above it.</summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class PositiveAttribute : Attribute;
