/*
 * Starts a battle from its type, category, id and team, and gets the battle energies back. The
 * rest of the answer is optional, so callers must cope with a missing state, setup, quest list or
 * loot.
 */
using Kelvar.Battle;
using Kelvar.Data;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Starts a battle, for which its energy is paid.</summary>
[SfcRequest("n.battle.start")]
public sealed class GetBattleRequest : BackendRequest<GetBattleResponse>, IRepeatable
{
    [SfcParameter("battleType")] public int BattleType { get; set; }
    [SfcParameter("category")] public string Category { get; set; } = "";
    [SfcParameter("battleId")] public string BattleId { get; set; } = "";
    [SfcParameter("currentTeamIndex")] public int CurrentTeamIndex { get; set; }

    /// <summary>The dragons that fight.</summary>
    [SfcParameter("restrTeam")] public PlayerTeamData RestrictedTeam { get; set; } = new();
}

[SfcResponse("n.battle.start")]
public sealed class GetBattleResponse : BackendResponse
{
    [SfcParameter("res")] public List<BattleEnergyResourceData> UpdatedResources { get; set; } = [];

    /// <summary>The server checks every move.</summary>
    [SfcParameter("auth", optional: true)] public bool IsAuthoritative { get; set; }

    /// <summary>
    /// Still a string here, and null when not sent. ValidateBattleResponse has a field of the same
    /// wire name, which it decodes from Base64 into a GameState.
    /// </summary>
    [SfcParameter("gst", optional: true)] public string? GameState { get; set; }
    [SfcParameter("si", optional: true)] public string? SetupInfo { get; set; }
    /// <summary>
    /// Null means that no list was sent, which differs from a list without entries.
    /// </summary>
    [SfcParameter("qsl", optional: true)] public List<QuestState>? QuestStateList { get; set; }
    [SfcParameter("rl", optional: true)] public List<DragonLootList>? DragonLoots { get; set; }
    [SfcParameter("rll", optional: true)] public string? RandomLootLogs { get; set; }
}
