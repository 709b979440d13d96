using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace OmbrelNet.Framework;

public static class JsonNodeExtensions
{
    /// <summary>The value as a T. Numbers and booleans may also be written as texts.</summary>
    public static T? To<T>(this JsonNode? node)
    {
        if (node is null)
        {
            return default;
        }

        if (!typeof(T).IsPrimitive)
        {
            return node.Deserialize<T>(JsonDefaults.Options);
        }

        object value = node.GetValueKind() switch
        {
            JsonValueKind.True => true,
            JsonValueKind.False => false,
            JsonValueKind.String => node.GetValue<string>(),
            JsonValueKind.Number when typeof(T) == typeof(double) || typeof(T) == typeof(float) =>
                double.Parse(node.ToString(), CultureInfo.InvariantCulture),
            JsonValueKind.Number => decimal.Parse(node.ToString(), NumberStyles.Float, CultureInfo.InvariantCulture),
            _ => throw new InvalidCastException($"{node.GetValueKind()} is no {typeof(T).Name}."),
        };
        return (T)Convert.ChangeType(value, typeof(T), CultureInfo.InvariantCulture);
    }
}
