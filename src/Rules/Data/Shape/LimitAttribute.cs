namespace Kelvar.Data;

/// <summary>Marks a limit that doesn't hold at 0. Whoever writes 0 may mean the contrary, so the content has to leave it out instead.</summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class LimitAttribute : Attribute;
