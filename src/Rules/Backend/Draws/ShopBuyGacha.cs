/*
 * Sends which gacha to draw from and whether to draw many at once, and gets back the rewards
 * together with the player state they touch. The IRewarding mark matters when the answer is lost:
 * the player is then shown what he has more than before.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Pays for a draw.</summary>
[SfcRequest("n.shop.gacha")]
public sealed class ShopBuyGachaRequest : BackendRequest<ShopBuyGachaResponse>, IRewarding
{
    [SfcParameter("id")] public string GachaID { get; set; } = "";
    [SfcParameter("multi")] public bool MultiBuy { get; set; }
}

[SfcResponse("n.shop.gacha")]
public sealed class ShopBuyGachaResponse : BackendResponse
{
    [SfcParameter("res")] public List<ResourceData> UpdatedResources { get; set; } = [];
    [SfcParameter("rew")] public RewardPayload Rewards { get; set; } = new();
    [SfcParameter("shp")] public ShopStateData ShopState { get; set; } = new();
    [SfcParameter("trust")] public List<TrustPointsData> TrustState { get; set; } = [];
    [SfcParameter("drafts")] public DraftsStateData Drafts { get; set; } = new();
}
