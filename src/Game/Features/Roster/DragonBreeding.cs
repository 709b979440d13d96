using Kelvar.Data;

namespace Kelvar;

/// <summary>Whether the player can breed a kind of dragon, and with which parents.</summary>
/// <param name="Dragon1">The better parent, or the only one.</param>
public sealed record DragonBreeding(
    DragonBreeding.BreedingStatus Status, DragonData? Result, PlayerDragonData? Dragon1 = null, PlayerDragonData? Dragon2 = null)
{
    /// <summary>Among pairs of parents, the lower number is the better one.</summary>
    public enum BreedingStatus
    {
        BreederyLocked = 0,
        BothAdult = 1,
        AdultBaby = 2,
        BothBaby = 3,
        BreederyTooLow = 4,
        AdultMissing = 5,
        BabyMissing = 6,
        BothMissing = 7,
        BreederyTooLowLocked = 8,
        NotBreedable = 9,
    }

    public DragonRarity RarestParent => new[] { Dragon1, Dragon2 }.Max(static parent => parent?.Data?.Rarity) ?? DragonRarity.Invalid;

    /// <summary>The player has both parents, and can do what is still missing.</summary>
    public static bool IsGreen(BreedingStatus status) => status is >= BreedingStatus.BothAdult and <= BreedingStatus.BreederyTooLow;
}
