using System.Collections;
using System.Collections.Concurrent;
using System.Globalization;
using System.Reflection;
using System.Runtime.Serialization;
using System.Text.Json;
using System.Text.Json.Nodes;
using OmbrelNet.Framework;

namespace Ombrel.LiveOps.Serialization;

/// <summary>Reads the payloads of live events. Whatever can't be read is a <see cref="SerializationException"/> that names the key.</summary>
public static class SerializationParser
{
    private static readonly ConcurrentDictionary<Type, Dictionary<string, PropertyInfo>> Properties = new();
    private static readonly ConcurrentDictionary<Type, Dictionary<string, object?>> Members = new();

    /// <summary>Unknown keys are passed over, and a property without a key keeps its value.</summary>
    public static void FromJsonOverwrite(JsonObject json, object target)
    {
        var properties = Properties.GetOrAdd(target.GetType(), FindProperties);
        foreach (var (key, token) in json)
        {
            try
            {
                properties.GetValueOrDefault(key)?.SetValue(target, Deserialize(properties[key].PropertyType, token));
            }
            catch (Exception error) when (error is SerializationException or FormatException or OverflowException)
            {
                throw new SerializationException($"\"{key}\": {error.Message}", error);
            }
        }
    }

    public static object? Deserialize(Type type, JsonNode? token) => token switch
    {
        null => null,
        _ when ConverterFactoryDatabase.ConverterFor(type) is { } converter => converter.Deserialize(token),
        _ when type.IsDefined(typeof(SerializableTemplateAttribute)) => ReadTemplate(type, token),
        JsonValue value when type.IsEnum => ReadMember(type, value.ToString()),
        JsonValue value when type == typeof(Uri) => new Uri(value.ToString()),
        JsonValue value when type == typeof(string) => value.ToString(),
        JsonValue value when type == typeof(bool) || type == typeof(int) || type == typeof(long) => ReadPrimitive(type, value),
        JsonArray array when type.IsArray => ReadArray(type.GetElementType()!, array),
        JsonArray array when type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>) => ReadList(type, array),
        _ => throw new SerializationException($"Type '{type.Name}' is not supported."),
    };

    private static object ReadTemplate(Type type, JsonNode token)
    {
        var template = Activator.CreateInstance(type)!;
        if (token is JsonObject json)
        {
            FromJsonOverwrite(json, template);
        }

        return template;
    }

    private static object? ReadMember(Type type, string key) => Members.GetOrAdd(type, FindMembers).TryGetValue(key, out var member)
        ? member
        : throw new SerializationException($"There is no FieldAttribute matching value {key} in enum {type.Name}");

    /// <summary>The planning tool also writes numbers as texts, and flags as numbers.</summary>
    private static object ReadPrimitive(Type type, JsonValue value)
    {
        object plain = value.GetValueKind() switch
        {
            JsonValueKind.String => value.ToString(),
            JsonValueKind.Number => decimal.Parse(value.ToString(), NumberStyles.Float, CultureInfo.InvariantCulture),
            var kind => kind == JsonValueKind.True,
        };
        return Convert.ChangeType(plain, type, CultureInfo.InvariantCulture);
    }

    private static Array ReadArray(Type elementType, JsonArray array)
    {
        var elements = Array.CreateInstance(elementType, array.Count);
        ReadList(typeof(List<>).MakeGenericType(elementType), array).CopyTo(elements, 0);
        return elements;
    }

    private static IList ReadList(Type type, JsonArray array)
    {
        var list = (IList)Activator.CreateInstance(type)!;
        var elementType = type.GenericTypeArguments[0];
        foreach (var element in array)
        {
            list.Add(Deserialize(elementType, element) ?? (elementType.IsValueType ? Activator.CreateInstance(elementType) : null));
        }

        return list;
    }

    private static Dictionary<string, PropertyInfo> FindProperties(Type type) =>
        type.GetProperties().Where(property => WireName(property) != null).ToDictionary(property => WireName(property)!);

    private static Dictionary<string, object?> FindMembers(Type type) =>
        type.GetFields(BindingFlags.Public | BindingFlags.Static).ToDictionary(field => WireName(field) ?? field.Name, field => field.GetValue(null));

    private static string? WireName(MemberInfo member) => member.GetCustomAttribute<WireNameAttribute>()?.Name;
}
