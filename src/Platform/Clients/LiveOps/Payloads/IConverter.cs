using System.Text.Json.Nodes;

namespace Ombrel.LiveOps.Serialization;

/// <summary>Turns objects of one type into some form of JSON and back.</summary>
public interface IConverter<TJson>
{
    TJson? Serialize(object? value);

    object? Deserialize(TJson json);
}

/// <summary>For types that travel as any JSON.</summary>
public interface IJTokenConverter : IConverter<JsonNode>;

/// <summary>For types that travel as a single value.</summary>
public interface IJValueConverter : IConverter<JsonValue>;

/// <summary>For types that travel as a text.</summary>
public interface IJsonConverter : IConverter<string>;
