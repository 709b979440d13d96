namespace Kelvar.Battle;

/// <summary>How trial battles went, as shares of all of them.</summary>
/// <param name="Safe">The victories in which hardly anybody fell.</param>
public readonly record struct Odds(double Victories, double Safe)
{
    /// <summary>Nobody calls a victory easy that has cost as many dragons.</summary>
    public const int ManyFallen = 2;

    /// <summary>A victory that costs many is worth half of one that doesn't.</summary>
    public double Worth => (Victories + Safe) / 2;
}
