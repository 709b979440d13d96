namespace Kelvar.Engine;

/// <summary>
/// The template fills this field or property, before any code of the class runs. A reference that may stay empty is declared nullable;
/// all others must be given in the template. The class has to be partial.
/// </summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class AuthoredAttribute : Attribute;

/// <summary>The element that stands for an object with this component, such as "button", and with others that it cannot do without.</summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class ElementAttribute(string name, params Type[] companions) : Attribute
{
    public string Name { get; } = name;

    public IReadOnlyList<Type> Companions { get; } = companions;
}

/// <summary>Something more that must hold for an authored value. The content check reports what does not.</summary>
public abstract class AuthoredRuleAttribute : Attribute
{
    /// <summary>One sentence for each fault of the value.</summary>
    public abstract IEnumerable<string> FindFaults(object value);
}
