/*
 * Sends the index of a mission, counted from 0 as MissionSlots does with its slots.
 * MissionSlots.Claim refuses an empty slot, an unfinished mission and one already claimed, so the
 * same mission cannot be claimed twice.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Takes the reward of a completed mission.</summary>
[SfcRequest("n.missions.claim")]
public sealed class ClaimMissionRequest : BackendRequest<ClaimMissionResponse>
{
    [SfcParameter("idx")] public int Index { get; set; }
}

[SfcResponse("n.missions.claim")]
public sealed class ClaimMissionResponse : BackendResponse
{
    [SfcParameter("missions")] public List<ServerMissionData> UpdatedMissions { get; set; } = [];
    [SfcParameter("rewards")] public RewardPayload Rewards { get; set; } = new();
    [SfcParameter("resources")] public List<ResourceData> UpdatedResources { get; set; } = [];
}
