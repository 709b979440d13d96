/*
 * Multiplies by the scale and drops any remaining fraction to write, then reads a long and divides
 * to get the number back, so 1.5 travels as 15000000; a product beyond the range of long throws an
 * OverflowException.
 */
using System.Numerics;
using System.Text.Json.Nodes;

namespace Ombrel.LiveOps.Serialization;

/// <summary>Real numbers travel as whole ones, multiplied by a fixed scale.</summary>
public abstract class LegacyFloatingPointConverter<T> : IJValueConverter where T : IFloatingPoint<T>
{
    public const int Scale = 10_000_000;

    public JsonValue Serialize(object? value) => JsonValue.Create(long.CreateChecked((T)value! * T.CreateChecked(Scale)));

    public object Deserialize(JsonValue json) => T.CreateChecked((long)TypeHelper.PrimitiveFrom(json, typeof(long))) / T.CreateChecked(Scale);
}

public sealed class LegacyFloatConverter : LegacyFloatingPointConverter<float>;

public sealed class LegacyDoubleConverter : LegacyFloatingPointConverter<double>;
