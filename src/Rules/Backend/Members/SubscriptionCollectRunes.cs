/*
 * Not marked IRepeatable, unlike the other requests about the subscription. The answer renews
 * SubscriptionData as well, whose LastCollectTime is what GetNextCollectTime counts from.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Takes the daily runes of a VIP.</summary>
[SfcRequest("n.subscription.collectrunes")]
public sealed class SubscriptionCollectRunesRequest : BackendRequest<SubscriptionCollectRunesResponse>;

[SfcResponse("n.subscription.collectrunes")]
public sealed class SubscriptionCollectRunesResponse : BackendResponse
{
    [SfcParameter("res")] public List<ResourceData> UpdatedResources { get; set; } = [];
    [SfcParameter("vip")] public SubscriptionData SubscriptionData { get; set; } = new();
}
