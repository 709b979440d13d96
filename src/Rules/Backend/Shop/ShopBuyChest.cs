/*
 * Buys one chest by its id. The answer brings what the purchase gave together with the player's
 * updated resources, shop state and trust.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Buys a chest.</summary>
[SfcRequest("n.shop.chest")]
public sealed class ShopBuyChestRequest : BackendRequest<ShopBuyChestResponse>, IRewarding
{
    [SfcParameter("chestId")] public string ChestId { get; set; } = "";
}

[SfcResponse("n.shop.chest")]
public sealed class ShopBuyChestResponse : BackendResponse
{
    [SfcParameter("res")] public List<ResourceData> UpdatedResources { get; set; } = [];
    [SfcParameter("shp")] public ShopStateData ShopState { get; set; } = new();
    /// <summary>
    /// What this purchase gave, whereas the resources, shop and trust beside it are states.
    /// </summary>
    [SfcParameter("rew")] public RewardPayload Rewards { get; set; } = new();
    [SfcParameter("trs")] public List<TrustPointsData> TrustState { get; set; } = [];
}
