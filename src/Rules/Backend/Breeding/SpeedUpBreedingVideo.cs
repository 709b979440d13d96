/*
 * Pairs the video speed-up with its answer; besides the spot, the request names the ad's placement
 * and context.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Shortens a breeding for a video that was watched.</summary>
[SfcRequest("n.breeding.speedupvideo")]
public sealed class SpeedUpBreedingVideoRequest : BackendRequest<SpeedUpBreedingVideoResponse>
{
    [SfcParameter("id")] public string BreedSpotId { get; set; } = "";
    [SfcParameter("placementId")] public string PlacementId { get; set; } = "";
    [SfcParameter("adContext")] public string AdContext { get; set; } = "";
}

[SfcResponse("n.breeding.speedupvideo")]
public sealed class SpeedUpBreedingVideoResponse : BackendResponse
{
    /// <summary>
    /// No hatched dragon comes with it, unlike in SpeedUpBreedingResponse, so progress has to be
    /// read from this spot.
    /// </summary>
    [SfcParameter("brs")] public PlayerBreedSpotData BreedSpot { get; set; } = new();
    [SfcParameter("res")] public List<ResourceData> UpdatedResources { get; set; } = [];
}
