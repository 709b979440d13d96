/*
 * Takes a reward video through its stages, with player.Videos keeping the state between requests:
 * begin, end, fetch the token, spend the token. Each handler makes one call and then answers with
 * the state that the call has left. VideoUpkeep hands out tokens that were earned but not fetched.
 */
namespace Kelvar.LocalServices.Features;

internal sealed class SetVideoBeingWatchHandler : PlayerCommandHandler<SetVideoBeingWatchRequest, SetVideoBeingWatchResponse>
{
    /// <summary>
    /// An empty placement gives false and clears the video being watched; an unknown one throws.
    /// </summary>
    protected override SetVideoBeingWatchResponse Handle(SetVideoBeingWatchRequest request, Player player) =>
        new() { CanWatch = player.Videos.Begin(request.PlacementId) };
}

internal sealed class RewardVideoWatchedHandler : PlayerCommandHandler<RewardVideoWatchedRequest, RewardVideoWatchedResponse>
{
    protected override RewardVideoWatchedResponse Handle(RewardVideoWatchedRequest request, Player player)
    {
        player.Videos.End(request.PlacementId);
        return new RewardVideoWatchedResponse { RewardVideosStateData = player.Videos.State };
    }
}

internal sealed class GetVideoRewardsHandler : PlayerCommandHandler<GetVideoRewardsRequest, GetVideoRewardsResponse>
{
    protected override GetVideoRewardsResponse Handle(GetVideoRewardsRequest request, Player player)
    {
        // Throws when no video waits for its reward and the player holds no such token, so no
        // response is built then.
        player.Videos.GiveToken(request.PlacementId);
        return new GetVideoRewardsResponse
        {
            PlacementId = request.PlacementId,
            UpdatedResources = player.Game.Resources,
            RewardVideosStateData = player.Videos.State,
        };
    }
}

internal sealed class ConsumeVideoTokenHandler : PlayerCommandHandler<ConsumeRewardVideoResourceRequest, ConsumeRewardVideoResourceResponse>
{
    protected override ConsumeRewardVideoResourceResponse Handle(ConsumeRewardVideoResourceRequest request, Player player)
    {
        // Has to come before the response is built: the resources and trust points read below then
        // include both the token spent and the reward given.
        var (rewardId, rewards) = player.Videos.SpendToken(request.PlacementId);
        return new ConsumeRewardVideoResourceResponse
        {
            UpdatedResources = player.Game.Resources,
            Rewards = rewards,
            TrustState = player.Game.TrustPoints,
            RewardId = rewardId,
        };
    }
}

internal sealed class VideoUpkeep : IPlayerUpkeep
{
    public void Apply(Player player) => player.Videos.GiveForgottenTokens();
}
