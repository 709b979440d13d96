/*
 * Sends a list of resources to buy scales and gets a list of resources back in the response.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Buys dragon scales.</summary>
[SfcRequest("n.upsell.scales")]
public sealed class UpsellBuyDragonScaleRequest : BackendRequest<UpsellBuyDragonScaleResponse>
{
    [SfcParameter("res")] public List<ResourceData> Resources { get; set; } = [];
}

[SfcResponse("n.upsell.scales")]
public sealed class UpsellBuyDragonScaleResponse : BackendResponse
{
    /// <summary>
    /// Shares the key "res" with the request's list, but the two travel in different messages.
    /// </summary>
    [SfcParameter("res")] public List<ResourceData> UpdatedResources { get; set; } = [];
}
