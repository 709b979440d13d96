using System.Collections.Concurrent;

namespace Ombrel.LiveOps.Serialization;

/// <summary>The converters for those types in payloads that the serializer doesn't know by itself.</summary>
public static class ConverterFactoryDatabase
{
    private static readonly ConcurrentDictionary<Type, IConverterFactory> Database = new();

    /// <summary>Takes the place of an earlier converter for the type.</summary>
    public static void Register<T>(IConverterFactory factory) => Database[typeof(T)] = factory;

    /// <summary>The converter of the type, or else that of its nearest base class.</summary>
    public static IJTokenConverter? ConverterFor(Type? type) =>
        type == null ? null : Database.GetValueOrDefault(type)?.Create() ?? ConverterFor(type.BaseType);
}
