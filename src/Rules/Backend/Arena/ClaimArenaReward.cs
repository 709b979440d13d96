/*
 * Names the reward by its trophy count, and gets both the rewards and the updated resources back.
 * The request is marked IRewarding but not IRepeatable.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Takes a reward of the trophy road.</summary>
[SfcRequest("n.arena.claim_reward")]
public sealed class ClaimArenaRewardRequest : BackendRequest<ClaimArenaRewardResponse>, IRewarding
{
    [SfcParameter("rewardTrophyCount")] public int TrophyCount { get; set; }
}

[SfcResponse("n.arena.claim_reward")]
public sealed class ClaimArenaRewardResponse : BackendResponse
{
    [SfcParameter("resources")] public List<ResourceData> UpdatedResource { get; set; } = [];
    [SfcParameter("rewards")] public RewardPayload Rewards { get; set; } = new();
}
