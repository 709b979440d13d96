/*
 * Sends no parameters of its own. The chests come back within the shop state, in its
 * DirectChestStateData, next to the player's updated resources.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Asks for the next chests on sale.</summary>
[SfcRequest("n.shop.directchestsrefresh")]
public sealed class ShopRefreshDirectChestsRequest : BackendRequest<ShopRefreshDirectChestsResponse>;

[SfcResponse("n.shop.directchestsrefresh")]
public sealed class ShopRefreshDirectChestsResponse : BackendResponse
{
    [SfcParameter("shp")] public ShopStateData ShopState { get; set; } = new();
    [SfcParameter("res")] public List<ResourceData> UpdatedResources { get; set; } = [];
}
