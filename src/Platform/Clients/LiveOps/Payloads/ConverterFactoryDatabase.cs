using System.Collections.Concurrent;
using System.Text.Json.Nodes;

namespace Ombrel.LiveOps.Serialization;

/// <summary>Turns an object into a single JSON value and back.</summary>
public interface IJValueConverter
{
    JsonValue Serialize(object? value);

    object? Deserialize(JsonValue value);
}

/// <summary>The converters for those types in payloads that only the game knows.</summary>
public static class ConverterFactoryDatabase
{
    private static readonly ConcurrentDictionary<Type, IJValueConverter> Database = new();

    /// <summary>Takes the place of an earlier converter for the type.</summary>
    public static void Register<T>(IJValueConverter converter) => Database[typeof(T)] = converter;

    /// <summary>The converter of the type, or else that of its nearest base class.</summary>
    public static IJValueConverter? ConverterFor(Type? type) => type == null ? null : Database.GetValueOrDefault(type) ?? ConverterFor(type.BaseType);
}
