using OmbrelNet.GameServer;

namespace OmbrelNet.Framework.Implementation;

public static partial class SfcSerializer
{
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
        if (!TryGetPayloadType(deserializingRequests, commandName, out var type))
        {
            return null;
        }

        var content = Require<GameServerMap>(commandData, "p", "Command was missing payload.");
        return new Command { Name = commandName, Payload = MakeRecord(type, content) };
    }

    /// <summary>Makes the records of a composite command's replies. Each tells its command id itself.</summary>
    public static List<object?> DeserializeCompositeResponsePayloads(List<object?> responseList) =>
        [.. responseList.Select(ParseCompositeReply)];

    private static object ParseCompositeReply(object? element)
    {
        var map = element as GameServerMap ?? throw new TypeMismatchException("Can't cast to GameServeMap");
        var name = map.GetValueOrDefault("co") as string
            ?? throw new KeyNotFoundException("Can't find the parameter \"co\" within the response");
        if (!TryGetPayloadType(deserializingRequests: false, name, out var type))
        {
            throw new KeyNotFoundException($"Can't find the request {name}");
        }

        return MakeRecord(type, map);
    }

    private static object MakeRecord(Type type, GameServerMap content)
    {
        var record = Activator.CreateInstance(type, nonPublic: true)!;
        InitializeObject(record, content);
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
}
