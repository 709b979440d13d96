namespace Kelvar.Engine;

/// <summary>
/// The one source of chance for looks and for whatever else no server decides. A test hands in dice of its own, so that what it has seen once
/// can be seen again.
/// </summary>
public static class Chance
{
#pragma warning disable RS0030 // This is where all others draw from.
    private static readonly Random Usual = Random.Shared;
#pragma warning restore RS0030

    public static Random Dice { get; private set; } = Usual;

    /// <summary>Called by the stage before the first frame.</summary>
    internal static void Start(Random? dice) => Dice = dice ?? Usual;
}
