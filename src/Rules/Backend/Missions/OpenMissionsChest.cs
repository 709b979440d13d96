/*
 * Pairs a request that has no parameters with a response that brings the rewards together with
 * resource and trust entries.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Opens the chest that the missions' keys belong to.</summary>
[SfcRequest("n.missions.collect")]
public sealed class OpenMissionsChestRequest : BackendRequest<OpenMissionsChestResponse>, IRewarding;

[SfcResponse("n.missions.collect")]
public sealed class OpenMissionsChestResponse : BackendResponse
{
    [SfcParameter("resources")] public List<ResourceData> UpdatedResource { get; set; } = [];
    /// <summary>
    /// What was gained, whereas the resource list beside it holds ResourceData entries.
    /// </summary>
    [SfcParameter("rewards")] public RewardPayload Rewards { get; set; } = new();
    [SfcParameter("trust")] public List<TrustPointsData> TrustState { get; set; } = [];
}
