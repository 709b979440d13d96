/*
 * Reports the placement whose video has ended, and can bring back the state of the reward videos.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Notes that a video was watched to its end.</summary>
[SfcRequest("n.rewardvideo.videowatched")]
public sealed class RewardVideoWatchedRequest : BackendRequest<RewardVideoWatchedResponse>, IRepeatable
{
    [SfcParameter("placementId")] public string PlacementId { get; set; } = "";
}

[SfcResponse("n.rewardvideo.videowatched")]
public sealed class RewardVideoWatchedResponse : BackendResponse
{
    /// <summary>
    /// Keep the state already held when this is null, since null means no state was sent.
    /// </summary>
    [SfcParameter("rewardVideos", optional: true)] public RewardVideosStateData? RewardVideosStateData { get; set; }
}
