/*
 * Sends the seen offers in two lists, dynamic ones apart from special ones, and gets back the shop
 * state, whose offers of both kinds carry a Seen flag.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Notes which offers the player has seen.</summary>
[SfcRequest("n.shop.look")]
public sealed class ShopRegisterSeenOffersRequest : BackendRequest<ShopRegisterSeenOffersResponse>, IRepeatable
{
    [SfcParameter("dynamics")] public List<string> DynamicOffers { get; set; } = [];
    [SfcParameter("offers")] public List<string> SpecialOffers { get; set; } = [];
}

[SfcResponse("n.shop.look")]
public sealed class ShopRegisterSeenOffersResponse : BackendResponse
{
    [SfcParameter("shp")] public ShopStateData ShopState { get; set; } = new();
}
