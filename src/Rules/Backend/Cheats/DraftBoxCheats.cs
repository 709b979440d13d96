/*
 * Holds the cheat messages for draft boxes, which are named by their box id: emptying one, buying
 * a chosen prize and overriding the refresh amount. The purchase is answered with
 * BuyDraftBoxResponse, the type of the normal purchase, so a change to that type reaches this
 * cheat too.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Gives all that is left in a box.</summary>
[SfcRequest("n.cheat.draftbox_deplete")]
public sealed class CheatDraftBoxDepleteRequest : BackendRequest<CheatDraftBoxDepleteResponse>
{
    [SfcParameter("boxid")] public string BoxId { get; set; } = "";
}

[SfcResponse("n.cheat.draftbox_deplete")]
public sealed class CheatDraftBoxDepleteResponse : BackendResponse
{
    [SfcParameter("res")] public List<ResourceData> UpdatedResources { get; set; } = [];
    [SfcParameter("rew")] public RewardPayload Rewards { get; set; } = new();
    [SfcParameter("shp")] public ShopStateData ShopState { get; set; } = new();
    [SfcParameter("trust")] public List<TrustPointsData> TrustState { get; set; } = [];
    /// <summary>
    /// Has the state of the boxes by id and the draft meter, not just the emptied box.
    /// </summary>
    [SfcParameter("drafts")] public DraftsStateData Drafts { get; set; } = new();
}

/// <summary>Buys a chosen prize out of a box.</summary>
[SfcRequest("n.cheat.draftbox_buy_specific_item")]
public sealed class CheatDraftBoxBuySpecificRewardRequest : BackendRequest<BuyDraftBoxResponse>
{
    [SfcParameter("boxid")] public string BoxId { get; set; } = "";
    [SfcParameter("rewardid")] public string RewardId { get; set; } = "";
}

/// <summary>Sets how often a box can be filled again.</summary>
[SfcRequest("n.cheat.draftbox_override_refresh_amount")]
public sealed class CheatDraftBoxOverrideRefreshAmountRequest : BackendRequest<CheatDraftBoxOverrideRefreshAmountResponse>
{
    [SfcParameter("boxid")] public string BoxId { get; set; } = "";
    [SfcParameter("refresh_amount")] public int RefreshAmount { get; set; }
    /// <summary>
    /// Needed beside the amount, since an int of 0 cannot tell a limit of no refreshes from no
    /// override. DraftBoxStateData keeps the same pair, under other keys.
    /// </summary>
    [SfcParameter("is_overriden")] public bool IsOverriden { get; set; }
}

[SfcResponse("n.cheat.draftbox_override_refresh_amount")]
public sealed class CheatDraftBoxOverrideRefreshAmountResponse : BackendResponse
{
    [SfcParameter("drafts")] public DraftsStateData Drafts { get; set; } = new();
}
