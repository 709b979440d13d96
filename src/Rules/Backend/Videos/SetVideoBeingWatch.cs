using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Notes which video is playing.</summary>
[SfcRequest("n.rewardvideo.beingwatched")]
public sealed class SetVideoBeingWatchRequest : BackendRequest<SetVideoBeingWatchResponse>, IRepeatable
{
    /// <summary>Empty when none is playing any more.</summary>
    [SfcParameter("placementId")] public string PlacementId { get; set; } = "";
}

[SfcResponse("n.rewardvideo.beingwatched")]
public sealed class SetVideoBeingWatchResponse : BackendResponse
{
    [SfcParameter("canWatch")] public bool CanWatch { get; set; }
}
