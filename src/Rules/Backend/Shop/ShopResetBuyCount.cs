using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Lets an offer be bought again whose pause is over.</summary>
[SfcRequest("n.shop.reset")]
public sealed class ShopResetBuyCountRequest : BackendRequest<ShopResetBuyCountResponse>, IRepeatable
{
    [SfcParameter("id")] public string OfferId { get; set; } = "";
}

[SfcResponse("n.shop.reset")]
public sealed class ShopResetBuyCountResponse : BackendResponse
{
    [SfcParameter("shp")] public ShopStateData ShopState { get; set; } = new();
}
