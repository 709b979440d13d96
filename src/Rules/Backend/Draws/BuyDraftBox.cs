/*
 * Pairs the purchase from a draft box with its answer, which brings the prize and the changed
 * resources, shop, trust and draft state together. CheatDraftBoxBuySpecificRewardRequest is
 * answered with the same response type.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Pays for a prize out of a box.</summary>
[SfcRequest("n.drafts.buydraftbox")]
public sealed class BuyDraftBoxRequest : BackendRequest<BuyDraftBoxResponse>, IRewarding
{
    [SfcParameter("boxid")] public string BoxID { get; set; } = "";
}

[SfcResponse("n.drafts.buydraftbox")]
public sealed class BuyDraftBoxResponse : BackendResponse
{
    [SfcParameter("res")] public List<ResourceData> UpdatedResources { get; set; } = [];
    [SfcParameter("rew")] public RewardPayload Rewards { get; set; } = new();
    [SfcParameter("shp")] public ShopStateData ShopState { get; set; } = new();
    [SfcParameter("trust")] public List<TrustPointsData> TrustState { get; set; } = [];
    [SfcParameter("drafts")] public DraftsStateData Drafts { get; set; } = new();
    /// <summary>
    /// A plain string beside the full payload in Rewards; empty until filled.
    /// </summary>
    [SfcParameter("rewGiven")] public string RewardGiven { get; set; } = "";
    [SfcParameter("containsFreeDraft")] public bool ContainsFreeDraftBoxPull { get; set; }
}
