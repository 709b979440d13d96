using System.Text.Json.Nodes;

namespace Ombrel.LiveOps.Serialization;

/// <summary>Makes the converter of a type when the first payload needs it.</summary>
public interface IConverterFactory
{
    IJTokenConverter Create();
}

/// <summary>Hands out one converter for its whole life.</summary>
public abstract class ConverterFactoryBase : IConverterFactory
{
    private readonly Lazy<IJTokenConverter> _instance;

    protected ConverterFactoryBase() => _instance = new(CreateInternal);

    public IJTokenConverter Create() => _instance.Value;

    protected abstract IJTokenConverter CreateInternal();
}

/// <summary>For a converter of any JSON.</summary>
public sealed class JTokenConverterFactory<T> : ConverterFactoryBase where T : IJTokenConverter, new()
{
    protected override IJTokenConverter CreateInternal() => new T();
}

/// <summary>For a converter of single values.</summary>
public sealed class JValueConverterFactory<T> : ConverterFactoryBase where T : IJValueConverter, new()
{
    protected override IJTokenConverter CreateInternal() => new JValueConverterBridge(new T());
}

/// <summary>For a converter of texts.</summary>
public sealed class ConverterFactory<T> : ConverterFactoryBase where T : IJsonConverter, new()
{
    protected override IJTokenConverter CreateInternal() => new JValueConverterBridge(new StringConverterBridge(new T()));
}

/// <summary>Reads nothing of an object or a list.</summary>
internal sealed class JValueConverterBridge(IJValueConverter converter) : IJTokenConverter
{
    public JsonNode? Serialize(object? value) => converter.Serialize(value);

    public object? Deserialize(JsonNode json) => json is JsonValue value ? converter.Deserialize(value) : null;
}

internal sealed class StringConverterBridge(IJsonConverter converter) : IJValueConverter
{
    public JsonValue? Serialize(object? value) => JsonValue.Create(converter.Serialize(value));

    public object? Deserialize(JsonValue json) => converter.Deserialize(json.ToString());
}
