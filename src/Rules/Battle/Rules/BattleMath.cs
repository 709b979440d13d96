namespace Kelvar.Battle;

/// <summary>
/// The roundings of battles. Everything is computed in single precision, one rounding after each operation, so that every machine
/// comes to the same numbers.
/// </summary>
internal static class BattleMath
{
    public static int Floor(float value) => (int)MathF.Floor(value);

    public static float KeepThreeDecimals(float value) => MathF.Floor(value * 1000f) / 1000f;
}
