/*
 * Joins a member's accessor, its attribute and its encoded key, and moves its value between record
 * and wire. TryWrite takes the scalar shortcut first and otherwise reads the value and serializes
 * it. Read converts an incoming value and assigns it, or, for a list member, appends the converted
 * elements to the record's list. Failures on the reading side surface as InvalidCastException,
 * which SfcRecords turns into a TypeMismatchException.
 */
using System.ComponentModel;
using System.Reflection;

namespace OmbrelNet.Framework.Implementation;

/// <summary>One wire member of a record type. Members sort by their keys.</summary>
public sealed class Parameter : IComparable<Parameter>
{
    private readonly byte[] _encodedKey;

    /// <summary>The element type when the member is a list, which is filled and not replaced.</summary>
    private readonly Type? _element;

    internal Parameter(MemberInfo member, SfcParameterAttribute attribute)
    {
        Accessor = Accessor.Of(member);
        Attribute = attribute;
        DefaultValue = member.GetCustomAttribute<DefaultValueAttribute>()?.Value;
        _element = TypeArgumentCache.List.Get(Accessor.Type) is [var element] ? element : null;
        // The key is encoded once here so that each write only copies bytes. Registering it with
        // WireKeys lets SfcReader.ReadKey look up its text.
        using var writer = new SfcWriter();
        writer.Add(attribute.Key);
        _encodedKey = writer.Written.ToArray();
        WireKeys.Add(attribute.Key);
    }

    public Accessor Accessor { get; }

    public SfcParameterAttribute Attribute { get; }

    public object? DefaultValue { get; }

    public string Key => Attribute.Key;

    /// <summary>
    /// Ordinal order compares character codes, so "B" sorts before "a" whatever the culture.
    /// </summary>
    public int CompareTo(Parameter? other) => string.CompareOrdinal(Key, other?.Key);

    /// <summary>Writes key and value. An optional member without value is left out, which the answer tells.</summary>
    internal bool TryWrite(SfcWriter writer, object record, bool enumToLower)
    {
        // These scalars cannot be null, so Optional plays no part: an optional int of 0 is still
        // written.
        if (Accessor.TryWriteScalar(writer, _encodedKey, record))
        {
            return true;
        }

        if (Accessor.Get(record) is not { } value)
        {
            return Attribute.Optional ? false : throw new MissingNonOptionalParameterException(
                $"Non optional game server parameter '{Key}' for request '{record.GetType().FullName}' is null");
        }

        writer.Add(_encodedKey);
        SfcSerializer.Serialize(writer, value, enumToLower);
        return true;
    }

    /// <summary>Gives the member a value that came over the wire.</summary>
    internal void Read(object record, object? value)
    {
        if (_element != null)
        {
            AppendTo(ListOf(record), value);
            return;
        }

        Assign(record, SfcRecords.ConvertValue(Accessor.Type, value));
    }

    private void AppendTo(System.Collections.IList list, object? value)
    {
        // A null or a value that is not a list is refused, even for an optional member. Elements
        // already in the record's list stay in front of the new ones.
        foreach (var element in value as List<object?> ?? throw new InvalidCastException())
        {
            list.Add(SfcRecords.ConvertValue(_element!, element));
        }
    }

    private System.Collections.IList ListOf(object record)
    {
        if (Accessor.Get(record) is System.Collections.IList list)
        {
            return list;
        }

        // An interface cannot be instantiated, so a member of type IList<int> gets a List<int>; a
        // concrete list type is created as it is.
        var type = Accessor.Type.IsInterface ? typeof(List<>).MakeGenericType(_element!) : Accessor.Type;
        list = (System.Collections.IList)Activator.CreateInstance(type)!;
        Assign(record, list);
        return list;
    }

    private void Assign(object record, object? value)
    {
        try
        {
            Accessor.Set(record, value);
        }
        catch (Exception error)
        {
            // Whatever the setter throws is wrapped, because SfcRecords.Read catches only
            // InvalidCastException.
            throw new InvalidCastException("Couldn't assign value to property.", error);
        }
    }
}
