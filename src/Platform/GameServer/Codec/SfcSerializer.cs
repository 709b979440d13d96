using System.Collections;
using Ombrel.Support;
using OmbrelNet.GameServer;

namespace OmbrelNet.Framework.Implementation;

/// <summary>Writes values and records as the game server's binary data, and reads its messages back.</summary>
public static class SfcSerializer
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
                SerializeText(writer, SfcRecords.GetEnumId(member.GetType(), member, enumToLower));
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
        if (SfcRecords.FindSerializer(record.GetType()) is { } serializer)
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
            writer.Add(SfcRecords.ConvertKeyToServer(entry.Key));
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

    /// <summary>Reads a message of the server.</summary>
    public static Packet DeserializeResponse(ReadOnlySpan<byte> data) => DeserializeResponse(data, out _);

    /// <param name="map">The message's content, also when its record cannot be read.</param>
    public static Packet DeserializeResponse(ReadOnlySpan<byte> data, out GameServerMap? map) =>
        DeserializePacket(data, out map, deserializingRequests: false);

    /// <summary>Reads a request: one that was kept on disk, or one that a client sent.</summary>
    public static Packet DeserializeRequest(ReadOnlySpan<byte> data) => DeserializeRequest(data, out _);

    public static Packet DeserializeRequest(ReadOnlySpan<byte> data, out GameServerMap? map) =>
        DeserializePacket(data, out map, deserializingRequests: true);

    /// <summary>Makes the record of a command. An id that nobody registered gives none.</summary>
    public static Command? ParseCommand(string commandName, GameServerMap commandData, bool deserializingRequests)
    {
        if (!SfcRecords.TryGetPayloadType(deserializingRequests, commandName, out var type))
        {
            return null;
        }

        var content = Require<GameServerMap>(commandData, "p", "Command was missing payload.");
        try
        {
            return new Command { Name = commandName, Payload = MakeRecord(type, content) };
        }
        catch (TypeMismatchException) when (Secrets.AreInCommand(commandName))
        {
            throw new TypeMismatchException($"Type mismatch while deserializing {commandName}, whose content is secret.");
        }
    }

    /// <summary>Makes the records of a composite command's replies. Each tells its command id itself.</summary>
    public static List<object?> DeserializeCompositeResponsePayloads(List<object?> responseList) =>
        [.. responseList.Select(ParseCompositeReply)];

    private static object ParseCompositeReply(object? element)
    {
        var map = element as GameServerMap ?? throw new TypeMismatchException("Can't cast to GameServeMap");
        var name = map.GetValueOrDefault("co") as string
            ?? throw new KeyNotFoundException("Can't find the parameter \"co\" within the response");
        if (!SfcRecords.TryGetPayloadType(deserializingRequests: false, name, out var type))
        {
            throw new KeyNotFoundException($"Can't find the request {name}");
        }

        return MakeRecord(type, map);
    }

    private static object MakeRecord(Type type, GameServerMap content)
    {
        var record = Activator.CreateInstance(type, nonPublic: true)!;
        SfcRecords.InitializeObject(record, content);
        return record;
    }

    private static Packet DeserializePacket(ReadOnlySpan<byte> data, out GameServerMap? map, bool deserializingRequests)
    {
        var reader = new SfcReader(data);
        map = DeserializeValue(ref reader) as GameServerMap ?? throw new TypeMismatchException("Root value is not an object");
        var action = Require<short>(map, "a", "Packet was missing action ID.");
        var controller = Require<byte>(map, "c", "Packet was missing controller ID.");
        var commandData = Require<GameServerMap>(map, "p", "Packet was missing command data.");
        var name = Require<string>(commandData, "c", "Command was missing name.");
        return new Packet
        {
            ActionId = action,
            ControllerId = controller,
            Payload = ParseCommand(name, commandData, deserializingRequests),
        };
    }

    private static T Require<T>(GameServerMap map, string key, string complaint)
    {
        if (!map.TryGetValue(key, out var present) || present == null)
        {
            throw new MissingNonOptionalParameterException(complaint);
        }

        map.TryGetValue<T>(key, out var value);
        return value!;
    }

    /// <summary>Writes a record's members, preceded by their count.</summary>
    public static void SerializeChildren(SfcWriter writer, object record, bool enumToLower)
    {
        var countAt = writer.ReserveCount();
        var count = 0;
        foreach (var member in RecordMembers.Of(record.GetType()).Writable)
        {
            if (member.TryWrite(writer, record, enumToLower))
            {
                count++;
            }
        }

        writer.FillCount(countAt, count);
    }
}
