using System.Globalization;
using System.Text.Json.Nodes;

namespace Ombrel.LiveOps.Serialization;

/// <summary>Real numbers travel as whole ones, multiplied by a fixed scale.</summary>
public static class LegacyFloatingPoint
{
    public const int Scale = 10_000_000;

    public static double Read(JsonNode value) =>
        Math.Round(double.Parse(value.ToString(), NumberStyles.Float, CultureInfo.InvariantCulture)) / Scale;
}

/// <summary>A real number of single precision in a payload.</summary>
public sealed class LegacyFloatConverter : IJValueConverter
{
    public JsonValue Serialize(object? value) => JsonValue.Create((long)((float)value! * LegacyFloatingPoint.Scale));

    public object Deserialize(JsonValue value) => (float)LegacyFloatingPoint.Read(value);
}

/// <summary>A real number of double precision in a payload.</summary>
public sealed class LegacyDoubleConverter : IJValueConverter
{
    public JsonValue Serialize(object? value) => JsonValue.Create((long)((double)value! * LegacyFloatingPoint.Scale));

    public object Deserialize(JsonValue value) => LegacyFloatingPoint.Read(value);
}
