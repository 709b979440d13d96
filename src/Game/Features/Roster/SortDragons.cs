namespace Kelvar;

/// <summary>The orders in which dragons are listed.</summary>
public static class SortDragons
{
    public enum SortStrategy
    {
        Power = 0,
        Class = 1,
        RarityLowToHigh = 2,
        RarityHighToLow = 3,
        Name = 4,
        Owned = 5,
        Tier = 6,
        Species = 7,
        Role = 8,
    }

    /// <summary>The ends of the keys of their names. Orders that the player cannot choose have none.</summary>
    public static IReadOnlyDictionary<SortStrategy, string> StrategyName { get; } = new Dictionary<SortStrategy, string>
    {
        [SortStrategy.Power] = "power",
        [SortStrategy.Class] = "class",
        [SortStrategy.RarityHighToLow] = "rarity",
        [SortStrategy.RarityLowToHigh] = "rarity",
        [SortStrategy.Species] = "species",
        [SortStrategy.Tier] = "tier",
        [SortStrategy.Role] = "role",
    };
}
