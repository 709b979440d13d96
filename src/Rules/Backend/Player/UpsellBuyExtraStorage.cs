/*
 * The request names a storage and an amount, and the response returns both resources and capacity,
 * so one answer covers the two states.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Buys room for eggs or dragons.</summary>
[SfcRequest("n.upsell.storage")]
public sealed class UpsellBuyExtraStorageRequest : BackendRequest<UpsellBuyExtraStorageResponse>
{
    /// <summary>"egg" or "roster".</summary>
    [SfcParameter("storage")] public string StorageType { get; set; } = "";

    /// <summary>
    /// A whole number here, unlike in UpsellBuyResourceRequest, where the amount is text.
    /// </summary>
    [SfcParameter("amount")] public int Amount { get; set; }
}

[SfcResponse("n.upsell.storage")]
public sealed class UpsellBuyExtraStorageResponse : BackendResponse
{
    [SfcParameter("res")] public List<ResourceData> UpdatedResources { get; set; } = [];
    [SfcParameter("cap")] public CapacityStateData CapacityStorage { get; set; } = new();
}
