using Kelvar.Battle;
using Kelvar.Data;

namespace Kelvar.LocalServices.Features;

/// <summary>The battle that a player is in or has just ended, with all that it takes to play it again.</summary>
public sealed record StartedBattle(BattleType Type, string BattleId, long StartTime)
{
    /// <summary>The region or the quest that it belongs to.</summary>
    public string Category { get; init; } = "";

    /// <summary>What it costs to begin.</summary>
    public BattleModel.BattleEnergyCost? Energy { get; init; }

    /// <summary>Whether that has yet to be taken, as it is with the first move.</summary>
    public bool IsUnpaid { get; set; }

    /// <summary>The dragons as they were at the start, by place; guests too.</summary>
    public List<PlayerDragonData?> Team { get; init; } = [];

    /// <summary>The enemies, as their record travels. None when the client fights by itself and is believed.</summary>
    public string? Enemies { get; init; }

    public int AlphaHp { get; init; }

    /// <summary>What the alpha had suffered before.</summary>
    public int AlphaDamageDealt { get; init; }

    public List<int>? ValidTiles { get; init; }

    public int BoardSeed { get; init; }

    public int RulesSeed { get; init; }

    /// <summary>What each enemy drops, in the order of their defeat. A victory pays all of it.</summary>
    public List<DragonLootList> Loot { get; set; } = [];

    /// <summary>The moves that were taken, as their batch travels.</summary>
    public string? Moves { get; set; }

    public int Continues { get; set; }

    /// <summary>What was done to the battle after some of its moves, by their places among those taken.</summary>
    public Dictionary<int, BattleCheats> Cheats { get; init; } = [];

    /// <summary>What will be done after the next move.</summary>
    public BattleCheats NextCheats { get; set; }

    /// <summary>How it has ended. A defeat is taken back when the player pays to go on.</summary>
    public BattleOutcome? Outcome { get; set; }
}

/// <summary>The end of a battle, and what it has paid.</summary>
/// <param name="AlphaDamage">On the map together with that of earlier battles.</param>
public sealed record BattleOutcome(bool IsVictory, int AlphaDamage, RewardPayload Rewards);
