/*
 * Sends the subscription commands through SendRequest: refreshing it, collecting its runes, its
 * visibility, the subscribed guild members and the free trial's seen marks. The methods keep no
 * state, so what the player has already seen must be held elsewhere.
 */
using Zodireru.Toolbox;

namespace Kelvar;

public partial interface IBackend
{
    Promise<RefreshSubscriptionResponse, BackendError> RefreshSubscription(RefreshSubscriptionRequest request) => SendRequest(request);

    Promise<SubscriptionCollectRunesResponse, BackendError> SubscriptionCollectRunes(SubscriptionCollectRunesRequest request) => SendRequest(request);

    Promise<UpdateSubscriptionVisibilityResponse, BackendError> UpdateSubscriptionVisibility(UpdateSubscriptionVisibilityRequest request) => SendRequest(request);

    Promise<GetSubscribedGuildMembersResponse, BackendError> GetSubscribedGuildMembers(GetSubscribedGuildMembersRequest request) => SendRequest(request);

    Promise<SetFreeTrialSeenResponse, BackendError> SetFreeTrialSeen(SetFreeTrialSeenRequest request) => SendRequest(request);

    Promise<FreeTrialRewardsSeenResponse, BackendError> FreeTrialRewardsSeen(FreeTrialRewardsSeenRequest request) => SendRequest(request);

    /// <summary>
    /// Goes out as SetLastTapRunesCollectorRequest and collects nothing by itself; the runes are
    /// fetched by SubscriptionCollectRunes, a separate command.
    /// </summary>
    Promise<SetLastTapRunesCollectorResponse, BackendError> SubscriptionTapRunesCollector(SetLastTapRunesCollectorRequest request) => SendRequest(request);
}
