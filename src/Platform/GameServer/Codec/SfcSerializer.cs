using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using System.Security.Cryptography;
using Ombrel.Polyfill;
using Ombrel.Support;
using OmbrelNet.GameServer;

namespace OmbrelNet.Framework.Implementation;

/// <summary>
/// Turns records into the game server's binary values and back. This part writes and reads single values; the others
/// fill records, open the envelope of a message and sign requests.
/// </summary>
public static class SfcSerializer
{
    /// <summary>How many lists and objects may lie within each other; deeper data is refused.</summary>
    public const int DeepestNesting = 64;

    private const int LongestNumber = 20;

    private static readonly Task<ReflectionInformation> Reflected = GetReflected();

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

    /// <summary>The wire members of a record type, sorted by key.</summary>
    public static IReadOnlyList<Parameter> GetGameServerParameters(Type type) => RecordMembers.Of(type).All;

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

    /// <summary>
    /// Fills a new record. Keys that it does not know are ignored; only a reply that reports success, and an
    /// <see cref="ISfcCompleteRecord"/>, has to be complete.
    /// </summary>
    public static void InitializeObject(object record, GameServerMap map)
    {
        List<string>? missing = null;
        foreach (var member in RecordMembers.Of(record.GetType()).All)
        {
            if (map.TryGetValue(member.Key, out var value) && (value != null || record is not ISfcCompleteRecord))
            {
                Read(member, record, value, map);
            }
            else if (!member.Attribute.Optional)
            {
                (missing ??= []).Add(member.Key);
            }
            else if (member.DefaultValue != null)
            {
                Read(member, record, member.DefaultValue, map);
            }
        }

        if (missing != null && record is SfcResponse { Ok: true } or ISfcCompleteRecord)
        {
            throw new MissingNonOptionalParameterException(
                $"Expected non optional game server parameter(s) '{string.Join(", ", missing)}' " +
                $"for command '{record.GetType().FullName}', but was not found in deserialized packet");
        }
    }

    /// <summary>Turns a value of the wire into one of the desired type.</summary>
    public static object? ConvertValue(Type desiredType, object? rawValue)
    {
        if (desiredType.IsInstanceOfType(rawValue))
        {
            return rawValue;
        }

        var type = Nullable.GetUnderlyingType(desiredType) ?? desiredType;
        if (rawValue == null && (!desiredType.IsValueType || type != desiredType))
        {
            return null;
        }

        if (type.IsEnum)
        {
            return EnumNames.Of(type).FromWire(rawValue);
        }

        if (type == typeof(Guid))
        {
            return Guid.Parse(ObjectUtilities.ToInvariantString(rawValue));
        }

        if (type == typeof(DateTimeOffset))
        {
            return DateTimeOffset.FromUnixTimeMilliseconds(Convert.ToInt64(rawValue ?? throw new InvalidCastException(), CultureInfo.InvariantCulture));
        }

        return rawValue switch
        {
            GameServerMap map => ConvertMap(type, map),
            List<object?> list => ConvertList(type, list),
            _ => ConvertScalar(type, rawValue),
        };
    }

    /// <summary>Fills a typed dictionary with the entries of a map.</summary>
    public static void InitializeDictionary(IDictionary dictionary, GameServerMap map)
    {
        if (TypeArgumentCache.Dictionary.Get(dictionary.GetType()) is not [var keyType, var valueType])
        {
            return;
        }

        foreach (var (text, rawValue) in map)
        {
            var key = ConvertKeyFromServer(text, keyType);
            var value = ConvertValue(valueType, rawValue);
            dictionary[key ?? throw new InvalidCastException("Couldn't assign value to property.")] = value;
        }
    }

    public static string ConvertKeyToServer(object key) => key switch
    {
        string text => text,
        Enum member => member.ToString(),
        IConvertible scalar => scalar.ToString(CultureInfo.InvariantCulture),
        _ => TypeConverterCache.GetConverter(key.GetType()).ConvertToInvariantString(key) ?? "",
    };

    public static object? ConvertKeyFromServer(string text, Type keyType)
    {
        if (text.Length == 0)
        {
            return null;
        }

        if (keyType.IsEnum)
        {
            return EnumNames.Of(keyType).FromWire(text);
        }

        return typeof(IConvertible).IsAssignableFrom(keyType)
            ? Convert.ChangeType(text, keyType, CultureInfo.InvariantCulture)
            : TypeConverterCache.GetConverter(keyType).ConvertFromInvariantString(text);
    }

    /// <summary>The text of an enumeration member on the wire; none for the member that stands for no text.</summary>
    public static string? GetEnumId(Type enumType, object value, bool enumToLower) => EnumNames.Of(enumType).ToWire(value, enumToLower);

    private static void Read(Parameter member, object record, object? value, GameServerMap map)
    {
        try
        {
            member.Read(record, value);
        }
        catch (InvalidCastException error)
        {
            throw new TypeMismatchException(
                $"Type mismatch: received {value?.GetType().FullName ?? "null"} and expected {member.Accessor.Type.FullName} " +
                $"while deserializing: {map}",
                error);
        }
    }

    /// <summary>Makes a list that is not a member itself but lies in a map.</summary>
    private static IList ConvertList(Type type, List<object?> elements)
    {
        if (type.IsAbstract || TypeArgumentCache.List.Get(type) is not [var elementType])
        {
            throw new InvalidCastException();
        }

        var list = (IList)Activator.CreateInstance(type)!;
        elements.ForEach(element => list.Add(ConvertValue(elementType, element)));
        return list;
    }

    private static object ConvertMap(Type type, GameServerMap map)
    {
        if (FindSerializer(type) is { } serializer)
        {
            return serializer.Deserialize(map);
        }

        if (type.IsAbstract || !type.IsClass || type == typeof(string))
        {
            throw new InvalidCastException();
        }

        var record = Activator.CreateInstance(type, nonPublic: true)!;
        if (record is IDictionary dictionary)
        {
            InitializeDictionary(dictionary, map);
        }
        else
        {
            InitializeObject(record, map);
        }

        return record;
    }

    private static object ConvertScalar(Type type, object? rawValue)
    {
        if (rawValue is not IConvertible || !typeof(IConvertible).IsAssignableFrom(type))
        {
            throw new InvalidCastException();
        }

        try
        {
            return Convert.ChangeType(rawValue, type, CultureInfo.InvariantCulture);
        }
        catch (Exception error) when (error is OverflowException or FormatException)
        {
            throw new InvalidCastException(error.Message, error);
        }
    }

    /// <summary>Begins to gather the record classes, so that they are there when the first message needs them.</summary>
    public static void Initialize()
    {
    }

    /// <summary>Finds the record class of a command: its request, or else its reply or event.</summary>
    public static bool TryGetPayloadType(bool deserializingRequests, string commandName, [MaybeNullWhen(false)] out Type type)
    {
        var reflected = Reflected.GetAwaiter().GetResult();
        var classes = deserializingRequests ? reflected.RequestClasses : reflected.GameServerEventClasses;
        return classes.TryGetValue(commandName, out type);
    }

    /// <summary>The serializer of the type or its nearest base; none when its members are written one by one.</summary>
    public static ISfcCustomSerializer? FindSerializer(Type type)
    {
        var serializers = Reflected.GetAwaiter().GetResult().CustomSerializers;
        if (serializers.Count == 0)
        {
            return null;
        }

        for (var searched = type; searched != null; searched = searched.BaseType)
        {
            if (serializers.TryGetValue(searched, out var serializer))
            {
                return serializer;
            }
        }

        return null;
    }

    private static async Task<ReflectionInformation> GetReflected() =>
        new(await Reflector.GetInterestingTypesAsync().ConfigureAwait(false));

    /// <summary>Signs a request: with all its values but the signature itself, in the order of their keys.</summary>
    /// <param name="salt">What the server gave the session at its login.</param>
    /// <param name="integrityText">What all clients and the server share.</param>
    public static string GenerateHash(SfcRequest request, string? salt, string integrityText, bool enumToLower)
    {
        using var text = new SfcWriter();
        var added = new AddedValues(request.Id, salt, integrityText);
        foreach (var member in RecordMembers.Of(request.GetType()).Writable)
        {
            if (IsSigned(member.Key))
            {
                added.WriteBefore(member.Key, text);
                WriteHash(member.Accessor.Get(request), text, enumToLower);
            }
        }

        return added.Finish(text);
    }

    /// <summary>The signature that a received request should carry.</summary>
    public static string GenerateHash(string command, Map content, string? salt, string integrityText)
    {
        using var text = new SfcWriter();
        var added = new AddedValues(command, salt, integrityText);
        foreach (var (key, value) in SortedEntries(content))
        {
            if (IsSigned(key))
            {
                added.WriteBefore(key, text);
                WriteHash(value, text, enumToLower: true);
            }
        }

        return added.Finish(text);
    }

    /// <summary>Appends the text of one value, as the signature sees it.</summary>
    public static void WriteHash(object? value, SfcWriter output, bool enumToLower)
    {
        switch (value)
        {
            case null:
                break;
            case bool flag:
                WriteText(output, flag ? "true" : "false");
                break;
            case string text:
                WriteText(output, text);
                break;
            case byte or short or int or long:
                WriteNumber(output, (IUtf8SpanFormattable)value);
                break;
            case Enum member:
                WriteText(output, GetEnumId(member.GetType(), member, enumToLower));
                break;
            case Guid id:
                WriteText(output, id.ToString());
                break;
            case DateTimeOffset time:
                WriteNumber(output, time.ToUnixTimeMilliseconds());
                break;
            case IDictionary map:
                WriteMapHash(output, map, enumToLower);
                break;
            case IEnumerable list:
                WriteListHash(output, list, enumToLower);
                break;
            default:
                WriteRecordHash(output, value, enumToLower);
                break;
        }
    }

    private static bool IsSigned(string key) => key != "h" && !IsPrivate(key);

    private static bool IsPrivate(string key) => key.StartsWith('_');

    private static void WriteMapHash(SfcWriter output, IDictionary map, bool enumToLower)
    {
        foreach (var (key, value) in SortedEntries(map))
        {
            if (!IsPrivate(key))
            {
                WriteHash(value, output, enumToLower);
            }
        }
    }

    private static void WriteListHash(SfcWriter output, IEnumerable list, bool enumToLower)
    {
        foreach (var element in list)
        {
            WriteHash(element, output, enumToLower);
        }
    }

    private static void WriteRecordHash(SfcWriter output, object record, bool enumToLower)
    {
        if (FindSerializer(record.GetType()) is { } serializer)
        {
            WriteMapHash(output, serializer.Serialize(record), enumToLower);
            return;
        }

        foreach (var member in RecordMembers.Of(record.GetType()).Writable)
        {
            if (!IsPrivate(member.Key))
            {
                WriteHash(member.Accessor.Get(record), output, enumToLower);
            }
        }
    }

    private static (string Key, object? Value)[] SortedEntries(IDictionary map)
    {
        var entries = new (string Key, object? Value)[map.Count];
        var count = 0;
        foreach (DictionaryEntry entry in map)
        {
            entries[count++] = (ConvertKeyToServer(entry.Key), entry.Value);
        }

        entries.AsSpan().Sort(static (left, right) => string.CompareOrdinal(left.Key, right.Key));
        return entries;
    }

    private static void WriteText(SfcWriter output, string? text)
    {
        if (text != null)
        {
            EncodingPolyfill.UTF8NoBom.GetBytes(text, output.Take(EncodingPolyfill.UTF8NoBom.GetByteCount(text)));
        }
    }

    private static void WriteNumber(SfcWriter output, IUtf8SpanFormattable number)
    {
        Span<byte> digits = stackalloc byte[LongestNumber];
        number.TryFormat(digits, out var length, default, CultureInfo.InvariantCulture);
        output.Add(digits[..length]);
    }

    /// <summary>What is signed besides the request's own values. Each takes its place among them by its key.</summary>
    private struct AddedValues(string command, string? salt, string integrityText)
    {
        private int _written;

        public void WriteBefore(string key, SfcWriter output)
        {
            while (_written < 3)
            {
                var (next, value) = Next();
                var order = string.CompareOrdinal(next, key);
                if (order == 0)
                {
                    throw new ArgumentException($"A request cannot have a member with the key \"{key}\": the signature needs it.");
                }

                if (order > 0)
                {
                    return;
                }

                WriteText(output, value);
                _written++;
            }
        }

        public string Finish(SfcWriter output)
        {
            for (; _written < 3; _written++)
            {
                WriteText(output, Next().Value);
            }

            return Convert.ToHexStringLower(MD5.HashData(output.Written));
        }

        private readonly (string Key, string? Value) Next() => _written switch
        {
            0 => ("command", command),
            1 => ("salt", salt),
            _ => ("secret", integrityText),
        };
    }
}
