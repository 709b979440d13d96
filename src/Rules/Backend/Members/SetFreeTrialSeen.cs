using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Notes that the player has seen the free trial.</summary>
[SfcRequest("n.subscription.set_free_trial_seen")]
public sealed class SetFreeTrialSeenRequest : BackendRequest<SetFreeTrialSeenResponse>, IRepeatable;

[SfcResponse("n.subscription.set_free_trial_seen")]
public sealed class SetFreeTrialSeenResponse : BackendResponse
{
    [SfcParameter("vip")] public SubscriptionData SubscriptionData { get; set; } = new();
}
