/*
 * Carries the question for what a placement has earned: the request names the placement, and the
 * response can bring resources and the state of the reward videos.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Asks for the token that a watched video earned.</summary>
[SfcRequest("n.rewardvideo.getrewards")]
public sealed class GetVideoRewardsRequest : BackendRequest<GetVideoRewardsResponse>
{
    [SfcParameter("placementId")] public string PlacementId { get; set; } = "";
}

[SfcResponse("n.rewardvideo.getrewards")]
public sealed class GetVideoRewardsResponse : BackendResponse
{
    /// <summary>
    /// Nullable here though the request has a plain string, so do not assume that the response
    /// repeats the placement.
    /// </summary>
    [SfcParameter("placementId", optional: true)] public string? PlacementId { get; set; }
    [SfcParameter("res", optional: true)] public List<ResourceData>? UpdatedResources { get; set; }
    [SfcParameter("rewardVideos", optional: true)] public RewardVideosStateData? RewardVideosStateData { get; set; }
}
