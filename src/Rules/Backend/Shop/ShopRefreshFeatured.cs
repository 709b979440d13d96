/*
 * Sends no parameters of its own; the answer holds the shop state, with the arena shop's
 * CurrentPool, RefreshCount and PvpPool, and the updated resources.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Pays for other offers in the arena shop.</summary>
[SfcRequest("n.shop.pvp.refresh")]
public sealed class ShopRefreshFeaturedRequest : BackendRequest<ShopRefreshFeaturedResponse>;

[SfcResponse("n.shop.pvp.refresh")]
public sealed class ShopRefreshFeaturedResponse : BackendResponse
{
    [SfcParameter("shp")] public ShopStateData ShopState { get; set; } = new();
    [SfcParameter("res")] public List<ResourceData> UpdatedResources { get; set; } = [];
}
