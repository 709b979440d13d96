namespace Kelvar.Data;

/// <summary>Reads curves whose position may lie outside them.</summary>
public static class CurveExtensions
{
    /// <summary>The value at the position, or the nearest one the curve has; 0 without a curve.</summary>
    public static int Nearest(this IntCurveData? curve, int position) => Nearest(curve?.Curve, position);

    /// <summary>The value at the position, or the nearest one the curve has; 0 without a curve.</summary>
    public static double Nearest(this DoubleCurveData? curve, int position) => Nearest(curve?.Curve, position);

    private static T Nearest<T>(List<T>? values, int position) where T : struct =>
        values is { Count: > 0 } ? values[Math.Clamp(position, 0, values.Count - 1)] : default;
}
