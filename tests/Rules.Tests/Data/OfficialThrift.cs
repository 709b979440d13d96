/*
 * Turns records into Thrift binary bytes and back by reflection. Write goes through WriteRecord,
 * which hands each field to WriteValue, and that returns to WriteRecord for nested records; Read
 * mirrors this with ReadValue and ReadRecord. WireType and FieldsOf serve both directions, so a
 * property type added to WireType also needs a case in WriteValue and in ReadValue. Nothing is
 * kept between calls.
 */
using System.Collections;
using System.Reflection;
using Kelvar.Data;
using Thrift.Protocol;
using Thrift.Protocol.Entities;
using Thrift.Transport.Client;

namespace Kelvar.Rules.Tests.Data;

/// <summary>Reads and writes any record with the official library, guided by its field attributes alone.</summary>
internal static class OfficialThrift
{
    public static async Task<byte[]> Write(IRecord record)
    {
        using var transport = new TMemoryBufferTransport(null);
        using var protocol = new TBinaryProtocol(transport);
        await WriteRecord(protocol, record);
        await transport.FlushAsync(TestContext.Current.CancellationToken);
        // The buffer can be longer than what was written, so only the first Length bytes are
        // copied, before the transport is disposed.
        return transport.GetBuffer().AsSpan(0, transport.Length).ToArray();
    }

    public static async Task<IRecord> Read(byte[] bytes, Type type)
    {
        using var transport = new TMemoryBufferTransport(bytes, null);
        using var protocol = new TBinaryProtocol(transport);
        // The type must be a record type; any other result fails the cast.
        return (IRecord)(await ReadValue(protocol, type))!;
    }

    /// <summary>
    /// Reflection promises no order of properties, so they are sorted by id, which makes the
    /// written bytes repeatable. Properties without the attribute are left out.
    /// </summary>
    public static IEnumerable<(short Id, PropertyInfo Property)> FieldsOf(Type record) =>
        from property in record.GetProperties()
        let field = property.GetCustomAttribute<FieldAttribute>()
        where field is not null
        orderby field.Id
        select (field.Id, property);

    /// <summary>
    /// Whatever matches no earlier case counts as a nested record. A nullable int, for instance,
    /// isn't equal to int and would end up as Struct, so a new kind of field needs its own case
    /// before the last.
    /// </summary>
    private static TType WireType(Type type) =>
        type == typeof(string) ? TType.String
        : type == typeof(int) || type.IsEnum ? TType.I32
        : type == typeof(short) ? TType.I16
        : type == typeof(double) ? TType.Double
        : type == typeof(bool) ? TType.Bool
        : typeof(IDictionary).IsAssignableFrom(type) ? TType.Map
        : typeof(IList).IsAssignableFrom(type) ? TType.List
        : TType.Struct;

    private static async Task WriteRecord(TProtocol protocol, IRecord record)
    {
        await protocol.WriteStructBeginAsync(new TStruct(record.GetType().Name));
        foreach (var (id, property) in FieldsOf(record.GetType()))
        {
            // Thrift has no null on the wire, so a field that is unset or null is left out
            // completely, and its default differs from an explicitly set zero, which is written.
            if (record.IsSet(id) && property.GetValue(record) is { } value)
            {
                await protocol.WriteFieldBeginAsync(new TField(property.Name, WireType(property.PropertyType), id));
                await WriteValue(protocol, value);
                await protocol.WriteFieldEndAsync();
            }
        }

        // The stop marker ends the fields; without it a reader would take the following bytes for
        // another field.
        await protocol.WriteFieldStopAsync();
        await protocol.WriteStructEndAsync();
    }

    private static async Task WriteValue(TProtocol protocol, object value)
    {
        // A null element in a list or map matches no typed case and would fail in WriteRecord, so
        // collections must hold real values.
        switch (value)
        {
            case string text:
                await protocol.WriteStringAsync(text);
                break;
            case bool flag:
                await protocol.WriteBoolAsync(flag);
                break;
            case short number:
                await protocol.WriteI16Async(number);
                break;
            case int or Enum:
                // Unboxing to int works for an enum only if its underlying type is int.
                await protocol.WriteI32Async((int)value);
                break;
            case double number:
                await protocol.WriteDoubleAsync(number);
                break;
            case IDictionary map:
                // The element types come from the generic arguments and not from the entries, so
                // an empty map still gets a correct header. This needs a type such as Dictionary
                // that carries the arguments itself.
                var types = value.GetType().GetGenericArguments();
                await protocol.WriteMapBeginAsync(new TMap(WireType(types[0]), WireType(types[1]), map.Count));
                // Each key goes directly before its value, the order in which ReadValue takes
                // them. The count in the header tells the reader where the map ends.
                foreach (DictionaryEntry entry in map)
                {
                    await WriteValue(protocol, entry.Key);
                    await WriteValue(protocol, entry.Value!);
                }

                break;
            case IList list:
                await protocol.WriteListBeginAsync(new TList(WireType(value.GetType().GetGenericArguments()[0]), list.Count));
                foreach (var element in list)
                {
                    await WriteValue(protocol, element);
                }

                break;
            default:
                await WriteRecord(protocol, (IRecord)value);
                break;
        }
    }

    private static async Task<object?> ReadValue(TProtocol protocol, Type type)
    {
        switch (WireType(type))
        {
            case TType.String:
                return await protocol.ReadStringAsync();
            case TType.Bool:
                return await protocol.ReadBoolAsync();
            case TType.I16:
                return await protocol.ReadI16Async();
            case TType.I32:
                var number = await protocol.ReadI32Async();
                // ToObject makes a value of the enum type even if the number has no named member,
                // so unknown numbers survive the reading.
                return type.IsEnum ? Enum.ToObject(type, number) : number;
            case TType.Double:
                return await protocol.ReadDoubleAsync();
            case TType.Map:
                var map = (IDictionary)Activator.CreateInstance(type)!;
                // The header is read once, as the loop starts, and its count sets how many pairs
                // follow. If a key comes twice, the later value replaces the earlier.
                for (var count = (await protocol.ReadMapBeginAsync()).Count; count > 0; count--)
                {
                    var key = (await ReadValue(protocol, type.GetGenericArguments()[0]))!;
                    map[key] = await ReadValue(protocol, type.GetGenericArguments()[1]);
                }

                return map;
            case TType.List:
                // The list is created by reflection and filled through IList, so its type needs a
                // parameterless constructor and must accept Add.
                var list = (IList)Activator.CreateInstance(type)!;
                for (var count = (await protocol.ReadListBeginAsync()).Count; count > 0; count--)
                {
                    list.Add(await ReadValue(protocol, type.GetGenericArguments()[0]));
                }

                return list;
            default:
                return await ReadRecord(protocol, type);
        }
    }

    private static async Task<object> ReadRecord(TProtocol protocol, Type type)
    {
        var record = Activator.CreateInstance(type)!;
        var fields = FieldsOf(type).ToDictionary(field => field.Id, field => field.Property);
        await protocol.ReadStructBeginAsync();
        // The loop runs until the stop marker. Fields that were not sent keep what the constructor
        // gave them, and an id without a matching property throws instead of being skipped.
        while (await protocol.ReadFieldBeginAsync() is { Type: not TType.Stop } field)
        {
            // The type is compared before the value is read, because reading with the wrong type
            // would take the wrong number of bytes and garble all that follows.
            Assert.Equal(WireType(fields[field.ID].PropertyType), field.Type);
            fields[field.ID].SetValue(record, await ReadValue(protocol, fields[field.ID].PropertyType));
            await protocol.ReadFieldEndAsync();
        }

        await protocol.ReadStructEndAsync();
        return record;
    }
}
