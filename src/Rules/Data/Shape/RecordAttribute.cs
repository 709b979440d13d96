namespace Kelvar.Data;

/// <summary>Marks a content record. Its reading, writing, flags and text form are generated from its <see cref="FieldAttribute"/>s.</summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class RecordAttribute : Attribute;
