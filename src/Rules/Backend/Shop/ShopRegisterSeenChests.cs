/*
 * Names no chest in the request; the answer is the shop state, where each chest offer has its own
 * Seen flag.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Notes that the player has seen the chests.</summary>
[SfcRequest("n.shop.seenchests")]
public sealed class ShopRegisterSeenChestsRequest : BackendRequest<ShopRegisterSeenChestsResponse>, IRepeatable;

[SfcResponse("n.shop.seenchests")]
public sealed class ShopRegisterSeenChestsResponse : BackendResponse
{
    [SfcParameter("shp")] public ShopStateData ShopState { get; set; } = new();
}
