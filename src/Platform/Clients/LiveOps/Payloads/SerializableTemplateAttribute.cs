namespace Ombrel.LiveOps.Serialization;

/// <summary>Marks a class, and all that derive from it, as read from a JSON object: each property with a wire name from that key.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class SerializableTemplateAttribute : Attribute;
