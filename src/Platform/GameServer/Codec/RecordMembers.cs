/*
 * Collects the marked fields and properties of a record type once and keeps the result for the
 * life of the process. Of is the way in; the constructor walks from the type to its bases, sorts
 * what it finds and notes a repeated key. Readers use All, while writers use Writable, which
 * refuses types that cannot be sent.
 */
using System.Collections.Concurrent;
using System.Reflection;

namespace OmbrelNet.Framework.Implementation;

/// <summary>The wire members of one record type and its bases, in the order of their keys.</summary>
internal sealed class RecordMembers
{
    /// <summary>
    /// DeclaredOnly fits the walk over the base types: each level yields its own members, private
    /// ones included, and none is found twice through inheritance.
    /// </summary>
    private const BindingFlags OwnMembers =
        BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    private static readonly ConcurrentDictionary<Type, RecordMembers> Known = new();

    private readonly Type _type;
    private readonly string? _repeatedKey;

    private RecordMembers(Type type)
    {
        _type = type;
        var members = new List<Parameter>();
        for (var declaring = type; declaring != null; declaring = declaring.BaseType)
        {
            members.AddRange(
                from member in declaring.GetMembers(OwnMembers)
                let attribute = member.GetCustomAttribute<SfcParameterAttribute>(inherit: false)
                where attribute != null
                select new Parameter(member, attribute));
        }

        members.Sort();
        All = [.. members];
        // A repeated key is only noted here, so such a type can still be read, and both members
        // then receive the same value.
        _repeatedKey = members.GroupBy(member => member.Key).FirstOrDefault(same => same.Count() > 1)?.Key;
    }

    public Parameter[] All { get; }

    /// <summary>The members to write. One key for two members would lose one of them.</summary>
    public Parameter[] Writable
    {
        get
        {
            if (_repeatedKey != null)
            {
                throw new InvalidOperationException($"{_type.FullName} has two members with the key '{_repeatedKey}' and cannot be sent.");
            }

            // A class without wire members passes; only a value type without them is refused.
            if (All.Length == 0 && _type.IsValueType)
            {
                throw new NotSupportedException($"A value of type {_type.FullName} cannot travel to the game server.");
            }

            return All;
        }
    }

    public static RecordMembers Of(Type type) => Known.GetOrAdd(type, static type => new RecordMembers(type));
}
