namespace Kelvar.LocalServices.Features;

/// <summary>What takes the place of chance when a player's loot is drawn. What is not set is drawn as usual.</summary>
public sealed class LootCheats
{
    /// <summary>From 0 to 1.</summary>
    public double? RareChance { get; set; }

    /// <summary>The reward that a rare drop is.</summary>
    public string? RareReward { get; set; }

    /// <summary>The share by which every amount is moved.</summary>
    public double? Noise { get; set; }

    /// <summary>Counts down with each battle. The one that begins at 0 has a rare drop for sure.</summary>
    public int? PityTimer { get; set; }

    /// <summary>The chance in the battle that begins now, if it is not the usual one.</summary>
    public double? TakeRareChance()
    {
        var isDue = PityTimer == 0;
        PityTimer = isDue ? null : PityTimer - 1;
        return isDue ? 1 : RareChance;
    }
}
