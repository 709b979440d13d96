using System.Collections.Concurrent;
using System.Reflection;

namespace OmbrelNet.Framework.Implementation;

/// <summary>How the members of one enumeration are called on the wire.</summary>
internal sealed class EnumNames
{
    private static readonly ConcurrentDictionary<Type, EnumNames> Known = new();

    private readonly Type _type;
    private readonly (object Value, string? Name)[] _declared;
    private readonly ConcurrentDictionary<object, string> _lowerNames = new();

    private EnumNames(Type type)
    {
        _type = type;
        _declared =
        [
            .. from field in type.GetFields(BindingFlags.Public | BindingFlags.Static)
               let name = field.GetCustomAttribute<WireNameAttribute>()
               where name != null
               select (field.GetValue(null)!, name.Name),
        ];
    }

    public static EnumNames Of(Type type) => Known.GetOrAdd(type, static type => new EnumNames(type));

    /// <summary>The declared name, which may be none, or else the member's own.</summary>
    public string? ToWire(object value, bool toLower)
    {
        foreach (var declared in _declared)
        {
            if (declared.Value.Equals(value))
            {
                return declared.Name;
            }
        }

        return toLower ? _lowerNames.GetOrAdd(value, static value => value.ToString()!.ToLowerInvariant()) : value.ToString()!;
    }

    /// <summary>
    /// Finds the member by its declared name, its own name in any case, or its number. The client writes lower case, and
    /// must read back what it kept on disk.
    /// </summary>
    public object FromWire(object? raw)
    {
        var text = raw as string;
        foreach (var declared in _declared)
        {
            if (declared.Name == text)
            {
                return declared.Value;
            }
        }

        if (raw is byte or short or int or long)
        {
            text = raw.ToString();
        }

        return Enum.TryParse(_type, text, ignoreCase: true, out var member)
            ? member
            : throw new InvalidCastException($"{_type.Name} has no member \"{text}\".");
    }
}
