using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using Ombrel.Support;
using OmbrelNet.GameServer;

namespace OmbrelNet.Framework.Implementation;

/// <summary>Knows the record classes and their members, and fills records with the game server's values.</summary>
public static class SfcRecords
{
    private static readonly Task<ReflectionInformation> Reflected = GetReflected();

    /// <summary>The wire members of a record type, sorted by key.</summary>
    public static IReadOnlyList<Parameter> GetGameServerParameters(Type type) => RecordMembers.Of(type).All;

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
}
