/*
 * Converts colours and vectors to JSON objects with one key per component, and back. The base
 * class does the work, and each subclass supplies only its keys, a split into numbers and a join.
 * The numbers pass through the converter registered for float, which must be there before first
 * use.
 */
using System.Numerics;
using System.Runtime.Serialization;
using System.Text.Json.Nodes;
using Kelvar.Engine;
using Ombrel.LiveOps.Serialization;

namespace Ombrel.Brimlo;

/// <summary>Something made of real numbers, such as a vector, travels as an object of them.</summary>
/// <param name="components">The keys of the numbers, in the order in which <paramref name="split"/> gives them.</param>
public abstract class EngineVectorConverter<T>(string[] components, Func<T, float[]> split, Func<float[], T> join) : IJTokenConverter where T : struct
{
    /// <summary>
    /// Looked up at each use, so a float converter that is registered later takes effect at once.
    /// </summary>
    private static IJTokenConverter Floats => ConverterFactoryDatabase.ConverterFor(typeof(float))
        ?? throw new InvalidOperationException($"Float converter required for {typeof(T).Name} converter to work.");

    /// <summary>
    /// Pairs keys and numbers by position, so a Vector2 of (3, 5) puts 3 under "x" and 5 under "y".
    /// Zip stops at the shorter side, so a key without a number would vanish silently.
    /// </summary>
    public JsonNode? Serialize(object? value) => value is T vector
        ? new JsonObject(components.Zip(split(vector), static (name, number) => KeyValuePair.Create(name, Floats.Serialize(number))))
        : null;

    /// <summary>
    /// Reads by key in the order of the components, so the order within the JSON doesn't matter and
    /// join can rely on positions. Other keys are ignored.
    /// </summary>
    public object Deserialize(JsonNode json) => join([.. components.Select(name => Read(json, name))]);

    private static float Read(JsonNode json, string name) => (json as JsonObject)?[name] is JsonValue value
        ? (float)Floats.Deserialize(value)!
        : throw new SerializationException($"A {typeof(T).Name} lacks its \"{name}\".");
}

/// <summary>
/// The keys, the split and the join must agree in order; a swap in just one of them would mix up
/// the channels without an error.
/// </summary>
public sealed class ColorConverter() : EngineVectorConverter<Color>(
    ["r", "g", "b", "a"], static color => [color.R, color.G, color.B, color.A], static parts => new(parts[0], parts[1], parts[2], parts[3]));

public sealed class Vector2Converter() : EngineVectorConverter<Vector2>(
    ["x", "y"], static vector => [vector.X, vector.Y], static parts => new(parts));

public sealed class Vector3Converter() : EngineVectorConverter<Vector3>(
    ["x", "y", "z"], static vector => [vector.X, vector.Y, vector.Z], static parts => new(parts));

public sealed class Vector4Converter() : EngineVectorConverter<Vector4>(
    ["x", "y", "z", "w"], static vector => [vector.X, vector.Y, vector.Z, vector.W], static parts => new(parts));
