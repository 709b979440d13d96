/*
 * Buys one offer by its id, and the answer has the same four fields as that of a bought chest:
 * resources, shop state, rewards and trust.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Buys an offer with resources.</summary>
[SfcRequest("n.shop.offer")]
public sealed class ShopBuyOfferRequest : BackendRequest<ShopBuyOfferResponse>, IRewarding
{
    /// <summary>
    /// For an offer that is part of another, this is the part's own id; the outer one goes into
    /// ParentOfferID, otherwise null.
    /// </summary>
    [SfcParameter("id")] public string OfferID { get; set; } = "";

    /// <summary>The offer that this one is part of.</summary>
    [SfcParameter("pid", optional: true)] public string? ParentOfferID { get; set; }
}

[SfcResponse("n.shop.offer")]
public sealed class ShopBuyOfferResponse : BackendResponse
{
    [SfcParameter("res")] public List<ResourceData> UpdatedResources { get; set; } = [];
    [SfcParameter("shp")] public ShopStateData ShopState { get; set; } = new();
    [SfcParameter("rew")] public RewardPayload Rewards { get; set; } = new();
    [SfcParameter("trs")] public List<TrustPointsData> TrustState { get; set; } = [];
}
