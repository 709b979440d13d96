/*
 * Asks without arguments for the subscription, the dragons and the capacity. The keys vip, drg and
 * odrg carry the same types here as in SubscriptionEvent, which brings no capacity; a change to
 * one concerns the other.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Asks for the subscription and what it gave.</summary>
[SfcRequest("n.subscription.refresh")]
public sealed class RefreshSubscriptionRequest : BackendRequest<RefreshSubscriptionResponse>, IRepeatable;

[SfcResponse("n.subscription.refresh")]
public sealed class RefreshSubscriptionResponse : BackendResponse
{
    [SfcParameter("vip")] public SubscriptionData Subscription { get; set; } = new();
    [SfcParameter("drg")] public List<PlayerDragonData> Dragons { get; set; } = [];
    [SfcParameter("odrg")] public List<string> OwnedDragons { get; set; } = [];
    [SfcParameter("cap")] public CapacityStateData CapacityState { get; set; } = new();
}
