using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Notes that a player without VIP has touched the daily runes.</summary>
[SfcRequest("n.subscription.set_last_tap_runes_collector")]
public sealed class SetLastTapRunesCollectorRequest : BackendRequest<SetLastTapRunesCollectorResponse>, IRepeatable;

[SfcResponse("n.subscription.set_last_tap_runes_collector")]
public sealed class SetLastTapRunesCollectorResponse : BackendResponse
{
    [SfcParameter("vip")] public SubscriptionData SubscriptionData { get; set; } = new();
}
