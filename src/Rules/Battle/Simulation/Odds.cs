namespace Kelvar.Battle;

/// <summary>How trial battles went.</summary>
/// <param name="Victories">The share that was won.</param>
/// <param name="Health">The share that was left of the team's health on average. A defeat leaves none, so that it also tells how often the team loses.</param>
/// <param name="Fallen">Every other battle costs no more dragons. None where more than that are lost.</param>
public readonly record struct Odds(double Victories, double Health, int? Fallen = null)
{
    /// <summary>A victory that leaves hardly any health is worth half of one that costs nothing.</summary>
    public double Worth => (Victories + Health) / 2;
}
