using System.Diagnostics.CodeAnalysis;

namespace Ombrel.Pirro.Serialization;

/// <summary>How big a value is likely to be.</summary>
public enum SizeHint : uint
{
    Small = 0,
    Large = 1,
}

/// <summary>Turns the values of one type into calls of a tokenizer, and back.</summary>
public interface ISerializer
{
    Type Type { get; }

    /// <summary>The name by which a union tells this type from others; none for types that stand only where they are declared.</summary>
    TypeDescriptor? Descriptor { get; }

    SizeHint SizeHint { get; }

    object? Read(ISerializerContext context, ITokenizerReader reader);

    void Write(ISerializerContext context, ITokenizerWriter writer, object value);

    /// <summary>Whether the value need not be written, because it is what <see cref="GetDefault"/> gives.</summary>
    bool IsDefault(object value);

    /// <summary>Stands in for a field that was left out; none when the field must be there.</summary>
    object? GetDefault();
}

public interface ISerializerProvider
{
    bool TryGet(Type type, [NotNullWhen(true)] out ISerializer? serializer);

    /// <summary>Finds a type by its name on the wire.</summary>
    bool TryGet(string prefixKey, string key, [NotNullWhen(true)] out ISerializer? serializer);
}

/// <summary>Accompanies one reading or writing through all serializers.</summary>
public interface ISerializerContext
{
    ISerializerProvider Provider { get; }

    /// <summary>Called before a record, collection or map is written, and after it <see cref="Exit"/>.</summary>
    void Enter(object value);

    void Exit(object value);
}

public static class SerializerProviderExtensions
{
    public static ISerializer Get(this ISerializerProvider provider, Type type) => provider.TryGet(type, out var serializer)
        ? serializer
        : throw new KeyNotFoundException($"Cannot get serializer for type \"{type.FullName}\".");

    public static Serializer<T> Get<T>(this ISerializerProvider provider) => (Serializer<T>)provider.Get(typeof(T));
}
