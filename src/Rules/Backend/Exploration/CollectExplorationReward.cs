/*
 * Takes several rewards of one region in a single request, each named by its GUID, and gets back
 * the goods and the changed resources. The answer holds no ExplorationState, so the position on
 * the map does not come with it.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Takes rewards of the map.</summary>
[SfcRequest("n.exploration.collect")]
public sealed class CollectExplorationRewardRequest : BackendRequest<CollectExplorationRewardResponse>, IRepeatable
{
    [SfcParameter("ids")] public List<string> RewardGuids { get; set; } = [];
    [SfcParameter("regionId")] public string RegionId { get; set; } = "";
}

[SfcResponse("n.exploration.collect")]
public sealed class CollectExplorationRewardResponse : BackendResponse
{
    [SfcParameter("res")] public List<ResourceData> UpdatedResources { get; set; } = [];
    [SfcParameter("rewards")] public RewardPayload Rewards { get; set; } = new();
}
