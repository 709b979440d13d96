/*
 * Names the battle by type, category and id, the same three that start one in GetBattleRequest,
 * and gets resources and perhaps tiered quests back. No price is sent, and unlike the start of a
 * battle the request is not marked IRepeatable.
 */
using Kelvar.Battle;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Pays to go on after a defeat.</summary>
[SfcRequest("n.battle.continue")]
public sealed class ContinueBattleRequest : BackendRequest<ContinueBattleResponse>
{
    [SfcParameter("iab")] public bool IsAlphaBattle { get; set; }
    [SfcParameter("bt")] public int BattleType { get; set; }
    [SfcParameter("cat")] public string Category { get; set; } = "";
    [SfcParameter("bid")] public string BattleId { get; set; } = "";
}

[SfcResponse("n.battle.continue")]
public sealed class ContinueBattleResponse : BackendResponse
{
    [SfcParameter("res")] public List<ResourceData> UpdatedResources { get; set; } = [];
    [SfcParameter("tieredQuests", optional: true)] public TieredQuestStateData? TieredQuestStateData { get; set; }
}
