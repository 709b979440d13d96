/*
 * Names the slot and describes the video by its placement and context. The answer brings the
 * hatchery and resources but no dragons, unlike the paid speed-up.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Hatches the eggs of a slot sooner for a video that was watched.</summary>
[SfcRequest("n.hatchery.speedupvideo")]
public sealed class HatchSpeedUpVideoRequest : BackendRequest<HatchSpeedUpVideoResponse>
{
    [SfcParameter("slot_id")] public string SlotId { get; set; } = "";
    [SfcParameter("placementId")] public string PlacementId { get; set; } = "";
    [SfcParameter("adContext")] public string AdContext { get; set; } = "";
}

[SfcResponse("n.hatchery.speedupvideo")]
public sealed class HatchSpeedUpVideoResponse : BackendResponse
{
    /// <summary>
    /// Lets the answer be matched to its slot without the request at hand.
    /// </summary>
    [SfcParameter("slot_id")] public string SlotId { get; set; } = "";
    [SfcParameter("htc")] public HatcheryStateData HatcheryState { get; set; } = new();
    [SfcParameter("res")] public List<ResourceData> UpdatedResources { get; set; } = [];
}
