using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Notes that the player has seen what the free trial gave.</summary>
[SfcRequest("n.subscription.free_trial_rewards_seen")]
public sealed class FreeTrialRewardsSeenRequest : BackendRequest<FreeTrialRewardsSeenResponse>, IRepeatable;

[SfcResponse("n.subscription.free_trial_rewards_seen")]
public sealed class FreeTrialRewardsSeenResponse : BackendResponse
{
    [SfcParameter("vip")] public SubscriptionData SubscriptionData { get; set; } = new();
}
