/*
 * Maps JSON objects onto the wire-named properties of payload classes and back, by reflection.
 * FromJsonOverwrite fills an object key by key through Deserialize, which returns to
 * FromJsonOverwrite for nested templates and to itself for the elements of lists and arrays.
 * Serialize and Write go the same way in reverse. In both directions a converter found for the
 * type comes before the built-in cases. Property maps and enum resolvers are built once per type
 * and then shared by all calls.
 */
using System.Collections;
using System.Collections.Concurrent;
using System.Reflection;
using System.Runtime.Serialization;
using System.Text.Json.Nodes;
using OmbrelNet.Framework;

namespace Ombrel.LiveOps.Serialization;

/// <summary>
/// Reads and writes the payloads of live events. Whatever can't be read is a <see cref="SerializationException"/> that names the key.
/// </summary>
public static class SerializationParser
{
    /// <summary>
    /// Wire names must be unique within a class: two properties with the same one make ToDictionary
    /// throw while the map is built.
    /// </summary>
    private static readonly ConcurrentDictionary<Type, Dictionary<string, PropertyInfo>> FieldMaps = new();
    private static readonly ConcurrentDictionary<Type, EnumResolver> Enums = new();

    /// <summary>Unknown keys are passed over, and a property without a key keeps its value.</summary>
    public static void FromJsonOverwrite(JsonObject json, object target)
    {
        var fields = GetFieldsDictionary(target.GetType());
        foreach (var (key, token) in json)
        {
            try
            {
                // For an unknown key the ?. skips the arguments too, so fields[key] isn't looked
                // up and can't throw. A JSON null resets the property, since SetValue turns null
                // into the default of a value type, such as 0 for an int.
                fields.GetValueOrDefault(key)?.SetValue(target, Deserialize(fields[key].PropertyType, token));
            }
            catch (Exception error) when (error is SerializationException or FormatException or OverflowException)
            {
                // Each nested template adds its own key on the way out, so a bad "b" inside "a" is
                // reported as "a": "b": and the reason.
                throw new SerializationException($"\"{key}\": {error.Message}", error);
            }
        }
    }

    public static JsonObject Serialize(object source) =>
        new(GetFieldsDictionary(source.GetType()).Select(field => KeyValuePair.Create(field.Key, Write(field.Value.GetValue(source)))));

    /// <summary>The properties that travel, by their keys.</summary>
    public static IReadOnlyDictionary<string, PropertyInfo> GetFieldsDictionary(Type type) => FieldMaps.GetOrAdd(
        type, static type => FieldHelper.GetFields(type).ToDictionary(field => field.GetCustomAttribute<WireNameAttribute>()!.Name!));

    /// <summary>
    /// The first arm that fits wins, and null is settled before converters are asked. A token of
    /// the wrong shape, such as an object for an int, falls through to the last arm and throws.
    /// </summary>
    public static object? Deserialize(Type type, JsonNode? token) => token switch
    {
        null => null,
        _ when ConverterFactoryDatabase.ConverterFor(type) is { } converter => converter.Deserialize(token),
        JsonValue value when TypeHelper.IsPrimitiveType(type) => TypeHelper.PrimitiveFrom(value, type),
        JsonValue value when TypeHelper.IsCommonType(type) => TypeHelper.CommonFrom(value, type),
        JsonValue value when type.IsEnum => GetEnumResolver(type).ToMember(value.ToString()),
        _ when TypeHelper.IsTemplateSerializable(type) => ReadTemplate(type, token),
        JsonArray array when type.IsArray => ReadArray(type.GetElementType()!, array),
        JsonArray array when type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>) => ReadList(type, array),
        _ => throw new SerializationException($"Type '{type.Name}' is not supported."),
    };

    /// <summary>The texts that stand for the members of an enumeration.</summary>
    public static EnumResolver GetEnumResolver(Type type) => Enums.GetOrAdd(type, static type => new EnumResolver(type));

    /// <summary>
    /// Goes by the runtime type of the value, while Deserialize goes by the declared type of the
    /// property. Arrays and lists share the IList arm.
    /// </summary>
    private static JsonNode? Write(object? value) => value switch
    {
        null => null,
        _ when ConverterFactoryDatabase.ConverterFor(value.GetType()) is { } converter => converter.Serialize(value),
        _ when TypeHelper.IsTemplateSerializable(value.GetType()) => Serialize(value),
        _ when TypeHelper.IsPrimitiveType(value.GetType()) => TypeHelper.PrimitiveTo(value),
        _ when TypeHelper.IsCommonType(value.GetType()) => TypeHelper.CommonTo(value),
        Enum member => GetEnumResolver(member.GetType()).ToKey(member),
        IList list => new JsonArray([.. list.Cast<object?>().Select(Write)]),
        _ => throw new SerializationException($"Type '{value.GetType().Name}' is not supported."),
    };

    private static object ReadTemplate(Type type, JsonNode token)
    {
        var template = Activator.CreateInstance(type)!;
        // A token that is no object, such as an empty array, leaves the new template with its
        // defaults.
        if (token is JsonObject json)
        {
            FromJsonOverwrite(json, template);
        }

        return template;
    }

    private static Array ReadArray(Type elementType, JsonArray array)
    {
        var elements = Array.CreateInstance(elementType, array.Count);
        // Reads into a list first, so that arrays follow the same rules for their elements as
        // lists do.
        ReadList(typeof(List<>).MakeGenericType(elementType), array).CopyTo(elements, 0);
        return elements;
    }

    private static IList ReadList(Type type, JsonArray array)
    {
        var list = (IList)Activator.CreateInstance(type)!;
        var elementType = type.GenericTypeArguments[0];
        foreach (var element in array)
        {
            // A null element can't be added to a list of a plain value type, so it becomes the
            // default: [1, null] read as int gives 1 and 0.
            list.Add(Deserialize(elementType, element) ?? (elementType.IsValueType ? Activator.CreateInstance(elementType) : null));
        }

        return list;
    }
}
