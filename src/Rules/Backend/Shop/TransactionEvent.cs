using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>What the player has bought in the store has been delivered.</summary>
[SfcServerEvent("n.transaction.success")]
public sealed class TransactionEvent : SfcServerEvent
{
    [SfcParameter("res")] public List<ResourceData> UpdatedResources { get; set; } = [];
    [SfcParameter("rew")] public RewardPayload Rewards { get; set; } = new();
    [SfcParameter("shp")] public ShopStateData ShopState { get; set; } = new();
    [SfcParameter("trs")] public List<TrustPointsData> TrustState { get; set; } = [];
    [SfcParameter("drafts", optional: true)] public DraftsStateData? Drafts { get; set; }
    [SfcParameter("skan_new", optional: true)] public string? SkanFlagsNew { get; set; }
    [SfcParameter("skan_old", optional: true)] public string? SkanFlagsOld { get; set; }
}

/// <summary>What the player wanted in the store can't be delivered.</summary>
[SfcServerEvent("n.transaction.error")]
public sealed class TransactionEventError : SfcServerEvent
{
    [SfcParameter("productKey")] public string ProductKey { get; set; } = "";
}
