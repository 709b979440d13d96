namespace Kelvar.Data;

/// <summary>Marks numbers that only rise, or only fall, along their list. The content check tells where it turns back.</summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class GradedAttribute : Attribute;
