using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Buys what is missing of a resource. Both numbers travel as text.</summary>
[SfcRequest("n.upsell.resource")]
public sealed class UpsellBuyResourceRequest : BackendRequest<UpsellBuyResourceResponse>
{
    [SfcParameter("rid")] public string ResourceID { get; set; } = "";
    [SfcParameter("ram")] public string ResourceAmount { get; set; } = "";
}

[SfcResponse("n.upsell.resource")]
public sealed class UpsellBuyResourceResponse : BackendResponse
{
    [SfcParameter("res")] public List<ResourceData> UpdatedResources { get; set; } = [];
}
