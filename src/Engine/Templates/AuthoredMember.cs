using System.Xml.Linq;

namespace Kelvar.Engine;

/// <summary>Reads a value from an attribute, or from an element when it has parts. A fault is a <see cref="TemplateFault"/>.</summary>
public delegate object? ValueReader(TemplateScope scope, XObject source);

/// <summary>A field or property that templates fill.</summary>
public sealed class AuthoredMember(string name, ValueReader read, bool isRequired, Action<object, object?> set, AuthoredRuleAttribute[] rules)
{
    public string Name { get; } = name;

    public bool IsRequired { get; } = isRequired;

    /// <summary>Attributes name a member exactly; the first letter of a property may be small, as in "color".</summary>
    public bool IsNamed(string attribute) =>
        attribute.Length == Name.Length
        && char.ToUpperInvariant(attribute[0]) == char.ToUpperInvariant(Name[0])
        && attribute.AsSpan(1).SequenceEqual(Name.AsSpan(1));

    internal void Fill(object owner, TemplateScope scope, XObject source)
    {
        var value = read(scope, source);
        if (value is not null)
        {
            scope.ReportWhenFilled(source, rules.SelectMany(rule => rule.FindFaults(value)));
        }

        set(owner, value);
    }
}
