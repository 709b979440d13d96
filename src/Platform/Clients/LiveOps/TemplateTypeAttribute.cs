using Ombrel.Support;

namespace Ombrel.Brimlo;

/// <summary>The id under which the live-operations service knows a class of events or of their objects.</summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class TemplateTypeAttribute(string id) : InterestingAttribute
{
    public Guid Id { get; } = Guid.Parse(id);
}
