/*
 * Sends the id of a prize box and gets back the resources, the shop state and the drafts as they
 * stand after the payment. Unlike the requests that only read, it is not marked IRepeatable.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Pays to fill a box of prizes again.</summary>
[SfcRequest("n.drafts.refreshdraftbox")]
public sealed class RefreshDraftBoxRequest : BackendRequest<RefreshDraftBoxResponse>
{
    [SfcParameter("boxid")] public string BoxID { get; set; } = "";
}

[SfcResponse("n.drafts.refreshdraftbox")]
public sealed class RefreshDraftBoxResponse : BackendResponse
{
    [SfcParameter("res")] public List<ResourceData> UpdatedResources { get; set; } = [];
    [SfcParameter("shp")] public ShopStateData ShopState { get; set; } = new();
    [SfcParameter("drafts")] public DraftsStateData Drafts { get; set; } = new();
}
