/*
 * Answers a claim offline: the slot at request.Index is claimed, and its rewards are reported both
 * as gains and as new totals.
 */
using Kelvar.Data;
using Zodireru.Mvc;

namespace Kelvar.Net.Mock;

/// <summary>Gives the resources of a mission that is done.</summary>
internal sealed class ClaimMission : MockedCallBase<ClaimMissionRequest, ClaimMissionResponse>
{
    private readonly PlayerModel _player = ApplicationFacade.GetModel<PlayerModel>();

    protected override ClaimMissionResponse Process(ClaimMissionRequest request)
    {
        // Claims before the response is built, so Slots.All already reflects the claim. With 100
        // held and 50 won, Rewards says 50 and UpdatedResources 150; the player model is only
        // read.
        var rewards = DatabaseManager.Content.Rewards.SplitFlattenReward(Slots.Claim(request.Index).RewardGuids).Resources;
        return new ClaimMissionResponse
        {
            UpdatedMissions = Slots.All,
            Rewards = new RewardPayload { RawResourcesGiven = rewards.ToDictionary(reward => (int)reward.Key, reward => reward.Value) },
            UpdatedResources =
            [
                .. rewards.Select(reward => new ResourceData { Type = reward.Key, Amount = _player.GetResourceAmount(reward.Key) + reward.Value }),
            ],
        };
    }
}
