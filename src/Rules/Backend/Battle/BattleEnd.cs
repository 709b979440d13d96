/*
 * Packs a BattleEndData record into the Data of the base class, with an analytics id beside it.
 * The answer brings resources, rewards, shop and trust, and the exploration and tiered quests only
 * where the server sends them.
 */
using Kelvar.Data;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Tells how a battle ended.</summary>
[SfcRequest("n.battle.end")]
public sealed class BattleEndRequest : ThriftBackendRequest<BattleEndResponse>, IRepeatable
{
    public BattleEndRequest()
    {
    }

    /// <summary>
    /// Turns the record into strings at once, so it must be complete when it is passed in.
    /// AnalyticsBattleId is not read from it and stays empty until it is set.
    /// </summary>
    public BattleEndRequest(BattleEndData data)
        : base(data)
    {
    }

    [SfcParameter("analyticsBattleId")] public string AnalyticsBattleId { get; set; } = "";
}

[SfcResponse("n.battle.end")]
public sealed class BattleEndResponse : BackendResponse
{
    [SfcParameter("res")] public List<ResourceData> UpdatedResources { get; set; } = [];
    [SfcParameter("rewards")] public RewardPayload Rewards { get; set; } = new();
    [SfcParameter("expl", optional: true)] public ExplorationState? ExplorationState { get; set; }
    [SfcParameter("shp")] public ShopStateData ShopState { get; set; } = new();

    /// <summary>All trust that the player has.</summary>
    [SfcParameter("trust")] public List<TrustPointsData> TrustState { get; set; } = [];
    [SfcParameter("tieredQuests", optional: true)] public TieredQuestStateData? TieredQuestStateData { get; set; }
}
