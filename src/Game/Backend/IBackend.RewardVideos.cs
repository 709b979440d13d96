/*
 * Sends the reward video commands through SendRequest, with showWait set to true in each, so the
 * player is told of a slow answer even when the rewards are only being read.
 */
using Zodireru.Toolbox;

namespace Kelvar;

public partial interface IBackend
{
    Promise<GetVideoRewardsResponse, BackendError> GetVideoRewards(GetVideoRewardsRequest request) => SendRequest(request, showWait: true);

    Promise<ConsumeRewardVideoResourceResponse, BackendError> ConsumeRewardVideoResource(ConsumeRewardVideoResourceRequest request) => SendRequest(request, showWait: true);

    Promise<RewardVideoWatchedResponse, BackendError> RewardVideoWatched(RewardVideoWatchedRequest request) => SendRequest(request, showWait: true);

    Promise<SetVideoBeingWatchResponse, BackendError> SetVideoBeingWatch(SetVideoBeingWatchRequest request) => SendRequest(request, showWait: true);
}
