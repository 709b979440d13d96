/*
 * Reads entities and curves from a Thrift protocol, one field at a time. Each type gives
 * OfficialStruct.ReadAsync a callback, which matches a field's number and type and either reads
 * the value and returns true, or returns false and leaves it to be skipped. They all move the same
 * protocol forward, so every read has to be awaited before the next one starts.
 */
using Thrift.Protocol;
using Thrift.Protocol.Entities;
using Thrift.Protocol.Utilities;

namespace Kelvar.Benchmarks;

/// <summary>A database read in the way of the code that the official compiler writes.</summary>
internal sealed class OfficialDatabase
{
    public List<OfficialEntity> Entities { get; private set; } = [];

    public List<OfficialCurve> Curves { get; private set; } = [];

    public Task ReadAsync(TProtocol protocol, CancellationToken stop) => OfficialStruct.ReadAsync(protocol, stop, async field =>
    {
        switch (field)
        {
            case { ID: 1, Type: TType.List }:
                // Replaces the empty list from the start, which remains when the data has no such
                // field.
                Entities = await OfficialStruct.ReadListAsync<OfficialEntity>(protocol, stop, (entity, inner) => entity.ReadAsync(inner, stop));
                return true;
            // The curves lie one level deeper: field 2 is a struct, and within it only field 2, a
            // list, is read. Its other fields are skipped by the inner loop.
            case { ID: 2, Type: TType.Struct }:
                await OfficialStruct.ReadAsync(protocol, stop, async table =>
                {
                    if (table is not { ID: 2, Type: TType.List })
                    {
                        return false;
                    }

                    Curves = await OfficialStruct.ReadListAsync<OfficialCurve>(protocol, stop, (curve, inner) => curve.ReadAsync(inner, stop));
                    return true;
                });
                return true;
            default:
                return false;
        }
    });
}

/// <summary>
/// A property stays null when its field is missing from the data, whereas a list that was written
/// with no elements becomes an empty one.
/// </summary>
internal sealed class OfficialEntity
{
    public string? Guid { get; private set; }

    public string? Name { get; private set; }

    public List<string>? Tags { get; private set; }

    public List<string>? Components { get; private set; }

    /// <summary>
    /// Number and type must both match. A field 1 that holds an integer is therefore skipped, not
    /// misread as a string.
    /// </summary>
    public Task ReadAsync(TProtocol protocol, CancellationToken stop) => OfficialStruct.ReadAsync(protocol, stop, async field =>
    {
        switch (field)
        {
            case { ID: 1, Type: TType.String }:
                Guid = await protocol.ReadStringAsync(stop);
                return true;
            case { ID: 2, Type: TType.String }:
                Name = await protocol.ReadStringAsync(stop);
                return true;
            case { ID: 3, Type: TType.List }:
                Tags = await ReadTextsAsync(protocol, stop);
                return true;
            case { ID: 4, Type: TType.List }:
                Components = await ReadTextsAsync(protocol, stop);
                return true;
            default:
                return false;
        }
    });

    /// <summary>
    /// Expects a list of strings, as only the count is taken from the list's header.
    /// </summary>
    private static async Task<List<string>> ReadTextsAsync(TProtocol protocol, CancellationToken stop)
    {
        var count = (await protocol.ReadListBeginAsync(stop)).Count;
        var texts = new List<string>(count);
        for (; count > 0; count--)
        {
            texts.Add(await protocol.ReadStringAsync(stop));
        }

        await protocol.ReadListEndAsync(stop);
        return texts;
    }
}

internal sealed class OfficialCurve
{
    public string? Guid { get; private set; }

    public List<int>? Curve { get; private set; }

    public Task ReadAsync(TProtocol protocol, CancellationToken stop) => OfficialStruct.ReadAsync(protocol, stop, async field =>
    {
        switch (field)
        {
            case { ID: 1, Type: TType.String }:
                Guid = await protocol.ReadStringAsync(stop);
                return true;
            // The count sets the capacity and then counts down: for 3, it runs through 3, 2 and 1,
            // with one integer read each time.
            case { ID: 2, Type: TType.List }:
                var count = (await protocol.ReadListBeginAsync(stop)).Count;
                Curve = new List<int>(count);
                for (; count > 0; count--)
                {
                    Curve.Add(await protocol.ReadI32Async(stop));
                }

                await protocol.ReadListEndAsync(stop);
                return true;
            default:
                return false;
        }
    });
}

/// <summary>The loops that all generated structs share.</summary>
internal static class OfficialStruct
{
    /// <summary>
    /// The callback must read the whole value before it returns true, and nothing before it returns
    /// false. The stop field has neither a value nor an end, so the loop leaves before
    /// ReadFieldEndAsync.
    /// </summary>
    public static async Task ReadAsync(TProtocol protocol, CancellationToken stop, Func<TField, Task<bool>> read)
    {
        await protocol.ReadStructBeginAsync(stop);
        while (await protocol.ReadFieldBeginAsync(stop) is { Type: not TType.Stop } field)
        {
            if (!await read(field))
            {
                // Without this, the next field header would be read from the middle of the refused
                // value.
                await TProtocolUtil.SkipAsync(protocol, field.Type, stop);
            }

            await protocol.ReadFieldEndAsync(stop);
        }

        await protocol.ReadStructEndAsync(stop);
    }

    /// <summary>
    /// T should be a class: the element is added before it is read, and a struct's copy in the list
    /// would stay as it was.
    /// </summary>
    public static async Task<List<T>> ReadListAsync<T>(TProtocol protocol, CancellationToken stop, Func<T, TProtocol, Task> read) where T : new()
    {
        var count = (await protocol.ReadListBeginAsync(stop)).Count;
        var list = new List<T>(count);
        for (; count > 0; count--)
        {
            var element = new T();
            list.Add(element);
            await read(element, protocol);
        }

        await protocol.ReadListEndAsync(stop);
        return list;
    }
}
