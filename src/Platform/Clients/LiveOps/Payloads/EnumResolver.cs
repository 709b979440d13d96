using System.Reflection;
using System.Runtime.Serialization;
using OmbrelNet.Framework;

namespace Ombrel.LiveOps.Serialization;

/// <summary>The members of an enumeration and the texts that stand for them in payloads: their own names, where nothing else is said.</summary>
public sealed class EnumResolver(Type type)
{
    private readonly List<(string Key, object Member)> _members =
    [
        .. from field in type.GetFields(BindingFlags.Public | BindingFlags.Static)
           select (field.GetCustomAttribute<WireNameAttribute>()?.Name ?? field.Name, field.GetValue(null)!),
    ];

    public IEnumerable<string> Keys => _members.Select(member => member.Key);

    public object ToMember(string key) => _members.Find(member => member.Key == key).Member
        ?? throw new SerializationException($"There is no FieldAttribute matching value {key} in enum {type.Name}");

    public string ToKey(object member) => _members.Find(known => known.Member.Equals(member)).Key
        ?? throw new SerializationException($"There is no FieldAttribute attached to value {member} in enum {type.Name}");
}
