/*
 * Draws from a gacha in return for a video, so the request names the ad placement and its context
 * where ShopBuyGachaRequest has the choice of a multiple draw. The answer has the same fields
 * under the same keys as ShopBuyGachaResponse, and the request is marked IRewarding as well.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Draws for a video that was watched.</summary>
[SfcRequest("n.shop.videogacha")]
public sealed class ShopVideoGachaRequest : BackendRequest<ShopVideoGachaResponse>, IRewarding
{
    [SfcParameter("id")] public string GachaID { get; set; } = "";
    [SfcParameter("placementId")] public string PlacementId { get; set; } = "";
    [SfcParameter("adContext")] public string AdContext { get; set; } = "";
}

[SfcResponse("n.shop.videogacha")]
public sealed class ShopVideoGachaResponse : BackendResponse
{
    [SfcParameter("res")] public List<ResourceData> UpdatedResources { get; set; } = [];
    [SfcParameter("rew")] public RewardPayload Rewards { get; set; } = new();
    [SfcParameter("shp")] public ShopStateData ShopState { get; set; } = new();
    [SfcParameter("trust")] public List<TrustPointsData> TrustState { get; set; } = [];
    [SfcParameter("drafts")] public DraftsStateData Drafts { get; set; } = new();
}
