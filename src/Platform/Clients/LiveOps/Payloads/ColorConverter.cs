/*
 * Converts a Color to a JSON object with the keys r, g, b and a, and back. Each number goes
 * through the converter registered for float, which must be in ConverterFactoryDatabase before the
 * first colour is converted.
 */
using System.Runtime.Serialization;
using System.Text.Json.Nodes;
using Kelvar.Engine;
using Ombrel.LiveOps.Serialization;

namespace Ombrel.Brimlo;

/// <summary>A colour travels as an object of its four components, each as a real number does.</summary>
public sealed class ColorConverter : IJTokenConverter
{
    private static IJTokenConverter Floats =>
        ConverterFactoryDatabase.ConverterFor(typeof(float)) ?? throw new InvalidOperationException("Float converter required for Color converter to work.");

    public JsonNode? Serialize(object? value) => value is Color color
        ? new JsonObject { ["r"] = Floats.Serialize(color.R), ["g"] = Floats.Serialize(color.G), ["b"] = Floats.Serialize(color.B), ["a"] = Floats.Serialize(color.A) }
        : null;

    public object Deserialize(JsonNode token) => new Color(Read(token, "r"), Read(token, "g"), Read(token, "b"), Read(token, "a"));

    /// <summary>
    /// A component that is absent, null, an object or a list fails here, as does a token that is no
    /// object. BrimloHelper.FromScheduledEvent catches this type of exception and leaves out the
    /// event.
    /// </summary>
    private static float Read(JsonNode color, string component) => (color as JsonObject)?[component] is JsonValue value
        ? (float)Floats.Deserialize(value)!
        : throw new SerializationException($"A colour lacks its \"{component}\".");
}
