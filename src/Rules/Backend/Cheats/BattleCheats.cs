using Kelvar.Data;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Lets the rules of every alpha be shown once more.</summary>
[SfcRequest("n.cheat.reset_alpha_rules")]
public sealed class CheatResetAlphaRulesRequest : BackendRequest<CheatResetAlphaRulesResponse>;

[SfcResponse("n.cheat.reset_alpha_rules")]
public sealed class CheatResetAlphaRulesResponse : BackendResponse
{
    [SfcParameter("alpha_rules_seen")] public Dictionary<string, bool> AlphaRulesSeen { get; set; } = [];
}

/// <summary>Keeps the health or the spirit of a side full in the battles that the server checks.</summary>
[SfcRequest("n.cheat.battle_settings")]
public sealed class CheatBattleSettingsRequest : BackendRequest<BackendResponse>
{
    [SfcParameter("iph")] public bool InfinitePlayerHealth { get; set; }
    [SfcParameter("ips")] public bool InfinitePlayerSpirit { get; set; }
    [SfcParameter("ieh")] public bool InfiniteEnemyHealth { get; set; }
    [SfcParameter("ies")] public bool InfiniteEnemySpirit { get; set; }
}

/// <summary>Fells the wave of the battle that the server checks.</summary>
[SfcRequest("n.cheat.win_wave")]
public sealed class CheatWinWaveRequest : BackendRequest<BackendResponse>;

/// <summary>Fells the player's team in the battle that the server checks.</summary>
[SfcRequest("n.cheat.lose_battle")]
public sealed class CheatLoseBattleRequest : BackendRequest<BackendResponse>;

/// <summary>Sets after how many more battles a rare drop is certain.</summary>
[SfcRequest("n.cheat.set_pity_timer")]
public sealed class CheatPityTimerRequest : BackendRequest<BackendResponse>
{
    [SfcParameter("pityTimer")] public int PityTimer { get; set; }
}

/// <summary>Takes the chance out of the loot of the next battles.</summary>
[SfcRequest("n.cheat.set_random_loot")]
public sealed class CheatRandomLootRequest : BackendRequest<BackendResponse>
{
    [SfcParameter("rareMode")] public int RareDropMode { get; set; }
    [SfcParameter("rareDropId", optional: true)] public string? RareDropId { get; set; }
    [SfcParameter("rareDropChance", optional: true)] public int? RareDropChance { get; set; }
    [SfcParameter("lootMode")] public int LootNoiseMode { get; set; }
    [SfcParameter("noiseRoll", optional: true)] public int? NoiseRoll { get; set; }
    [SfcParameter("noiseValue", optional: true)] public int? NoiseValue { get; set; }
}

/// <summary>Has the server set up a battle that was written down.</summary>
[SfcRequest("n.cheat.replay_battle")]
public sealed class CheatReplayBattleRequest : ThriftBackendRequest<CheatReplayBattleResponse>
{
    public CheatReplayBattleRequest()
    {
    }

    public CheatReplayBattleRequest(ReplayData replay)
        : base(replay)
    {
    }
}

[SfcResponse("n.cheat.replay_battle")]
public sealed class CheatReplayBattleResponse : BackendResponse
{
    [SfcParameter("gst", optional: true)] public string? GameState { get; set; }
}
