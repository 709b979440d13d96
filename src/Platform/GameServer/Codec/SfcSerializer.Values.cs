using System.Collections;
using OmbrelNet.GameServer;
using Ombrel.Support;

namespace OmbrelNet.Framework.Implementation;

/// <summary>
/// Turns records into the game server's binary values and back. This part writes and reads single values; the others
/// fill records, open the envelope of a message and sign requests.
/// </summary>
public static partial class SfcSerializer
{
    /// <summary>How many lists and objects may lie within each other; deeper data is refused.</summary>
    public const int DeepestNesting = 64;

    public static void Serialize(SfcWriter writer, bool value)
    {
        writer.Add(DataType.Bool);
        writer.Add(value);
    }

    public static void Serialize(SfcWriter writer, int value)
    {
        writer.Add(DataType.Int);
        writer.Add(value);
    }

    public static void Serialize(SfcWriter writer, long value)
    {
        writer.Add(DataType.Long);
        writer.Add(value);
    }

    /// <summary>Writes one value with everything in it.</summary>
    public static void Serialize(SfcWriter writer, object? value, bool enumToLower)
    {
        switch (value)
        {
            case null:
                writer.Add(DataType.Null);
                break;
            case bool flag:
                Serialize(writer, flag);
                break;
            case string text:
                SerializeText(writer, text);
                break;
            case short number:
                writer.Add(DataType.Short);
                writer.Add(number);
                break;
            case int number:
                Serialize(writer, number);
                break;
            case long number:
                Serialize(writer, number);
                break;
            case byte number:
                writer.Add(DataType.Byte);
                writer.Add(number);
                break;
            case Enum member:
                SerializeText(writer, GetEnumId(member.GetType(), member, enumToLower));
                break;
            case byte[] encodedObject:
                writer.Add(DataType.Object);
                writer.Add(encodedObject);
                break;
            case Guid id:
                SerializeText(writer, id.ToString());
                break;
            case DateTimeOffset time:
                Serialize(writer, time.ToUnixTimeMilliseconds());
                break;
            case IDictionary map:
                SerializeMap(writer, map, enumToLower);
                break;
            case IEnumerable list:
                SerializeList(writer, list, enumToLower);
                break;
            default:
                SerializeRecord(writer, value, enumToLower);
                break;
        }
    }

    public static object? DeserializeValue(ref SfcReader reader) => DeserializeValue(ref reader, DeepestNesting);

    private static object? DeserializeValue(ref SfcReader reader, int depthLeft) => reader.ReadByte() switch
    {
        (byte)DataType.Null => null,
        (byte)DataType.Bool => Boxed.Of(reader.ReadBoolean()),
        (byte)DataType.Byte => reader.ReadByte(),
        (byte)DataType.Short => reader.ReadInt16(),
        (byte)DataType.Int => Boxed.Of(reader.ReadInt32()),
        (byte)DataType.Long => Boxed.Of(reader.ReadInt64()),
        (byte)DataType.UtfString => reader.ReadString(),
        (byte)DataType.Array => DeserializeList(ref reader, Deeper(depthLeft)),
        (byte)DataType.Object => DeserializeMap(ref reader, Deeper(depthLeft)),
        var tag => throw new UnsupportedDataTypeException($"Attempted to deserialize a '{tag}', which is not supported."),
    };

    private static int Deeper(int depthLeft) => depthLeft > 0
        ? depthLeft - 1
        : throw new InvalidDataException($"The data is nested more than {DeepestNesting} levels deep.");

    private static List<object?> DeserializeList(ref SfcReader reader, int depthLeft)
    {
        var count = reader.ReadLength();
        var list = new List<object?>(Math.Min(count, reader.Remaining));
        for (var index = 0; index < count; index++)
        {
            list.Add(DeserializeValue(ref reader, depthLeft));
        }

        return list;
    }

    private static GameServerMap DeserializeMap(ref SfcReader reader, int depthLeft)
    {
        const int SmallestEntry = 3;
        var count = reader.ReadLength();
        var map = new GameServerMap(Math.Min(count, reader.Remaining / SmallestEntry));
        for (var index = 0; index < count; index++)
        {
            var key = reader.ReadKey();
            map[key] = DeserializeValue(ref reader, depthLeft);
        }

        return map;
    }

    private static void SerializeText(SfcWriter writer, string? text)
    {
        if (text == null)
        {
            writer.Add(DataType.Null);
            return;
        }

        writer.Add(DataType.UtfString);
        writer.Add(text);
    }

    private static void SerializeRecord(SfcWriter writer, object record, bool enumToLower)
    {
        if (FindSerializer(record.GetType()) is { } serializer)
        {
            SerializeMap(writer, serializer.Serialize(record), enumToLower);
            return;
        }

        writer.Add(DataType.Object);
        SerializeChildren(writer, record, enumToLower);
    }

    private static void SerializeMap(SfcWriter writer, IDictionary map, bool enumToLower)
    {
        writer.Add(DataType.Object);
        writer.AddLength(map.Count);
        foreach (DictionaryEntry entry in map)
        {
            writer.Add(ConvertKeyToServer(entry.Key));
            Serialize(writer, entry.Value, enumToLower);
        }
    }

    private static void SerializeList(SfcWriter writer, IEnumerable list, bool enumToLower)
    {
        writer.Add(DataType.Array);
        var countAt = writer.ReserveCount();
        var count = 0;
        foreach (var element in list)
        {
            Serialize(writer, element, enumToLower);
            count++;
        }

        writer.FillCount(countAt, count);
    }
}
