using System.Collections.Concurrent;
using System.Text.Json.Nodes;

namespace Ombrel.LiveOps.Serialization;

/// <summary>Turns an object into JSON and back.</summary>
public interface IJTokenConverter
{
    JsonNode? Serialize(object? value);

    object? Deserialize(JsonNode token);
}

/// <summary>Turns an object into a single JSON value and back. Any other JSON reads as nothing.</summary>
public interface IJValueConverter : IJTokenConverter
{
    new JsonValue Serialize(object? value);

    object? Deserialize(JsonValue value);

    JsonNode? IJTokenConverter.Serialize(object? value) => Serialize(value);

    object? IJTokenConverter.Deserialize(JsonNode token) => token is JsonValue value ? Deserialize(value) : null;
}

/// <summary>The converters for those types in payloads that only the game knows.</summary>
public static class ConverterFactoryDatabase
{
    private static readonly ConcurrentDictionary<Type, IJTokenConverter> Database = new();

    /// <summary>Takes the place of an earlier converter for the type.</summary>
    public static void Register<T>(IJTokenConverter converter) => Database[typeof(T)] = converter;

    /// <summary>The converter of the type, or else that of its nearest base class.</summary>
    public static IJTokenConverter? ConverterFor(Type? type) => type == null ? null : Database.GetValueOrDefault(type) ?? ConverterFor(type.BaseType);
}
