/*
 * Builds a record from nothing but its type: Record walks the fields that OfficialThrift lists,
 * Value picks a value by the property's type, and Container and Record call back into Value for
 * what lies inside. One generator runs through all of it, so the seed and the order of calls
 * decide what comes out. The depth grows with nested records but not with containers, and ends the
 * recursion.
 */
using System.Collections;
using Kelvar.Data;

namespace Kelvar.Rules.Tests.Data;

/// <summary>Fills records of any type with random values: fields left out, set to nothing, to empty and to odd numbers included.</summary>
internal sealed class RandomRecords(int seed)
{
    private const int DeepestRecord = 3;

    private readonly Random _random = new(seed);

    public IRecord Next(Type type) => Record(type, 0);

    private IRecord Record(Type type, int depth)
    {
        var record = (IRecord)Activator.CreateInstance(type)!;
        foreach (var (_, property) in OfficialThrift.FieldsOf(type))
        {
            if (_random.Next(8) > 0)
            {
                property.SetValue(record, _random.Next(10) == 0 ? null : Value(property.PropertyType, depth));
            }
        }

        return record;
    }

    private object? Value(Type type, int depth)
    {
        if (type == typeof(string))
        {
            // "é" takes two bytes in UTF-8, so a length counted in characters instead of bytes
            // shows up.
            return new string('é', _random.Next(3)) + _random.Next();
        }

        if (type == typeof(int) || type.IsEnum)
        {
            var number = _random.Next(3) == 0 ? _random.Next(int.MinValue, int.MaxValue) : _random.Next(-1, 5);
            return type.IsEnum ? Enum.ToObject(type, number) : number;
        }

        return type == typeof(short) ? (short)_random.Next(short.MinValue, short.MaxValue)
            : type == typeof(double) ? _random.NextDouble() * 1e6
            : type == typeof(bool) ? _random.Next(2) == 0
            : typeof(IEnumerable).IsAssignableFrom(type) ? Container(type, depth)
            : depth == DeepestRecord ? null
            : Record(type, depth + 1);
    }

    private object Container(Type type, int depth)
    {
        var container = Activator.CreateInstance(type)!;
        var types = type.GetGenericArguments();
        for (var count = _random.Next(4); count > 0; count--)
        {
            // Null comes back when a record would lie below the deepest level. Further turns would
            // give null too, so the container stays empty.
            if (Value(types[^1], depth) is not { } value)
            {
                break;
            }

            if (container is IDictionary map)
            {
                map[Value(types[0], depth)!] = value;
            }
            else
            {
                ((IList)container).Add(value);
            }
        }

        return container;
    }
}
