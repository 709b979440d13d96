/*
 * Pairs the paid speed-up with its answer under one message name. The answer brings the spot, the
 * resources, the hatched dragon and the boost together, so a caller can refresh them in one go.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Pays to end a breeding now.</summary>
[SfcRequest("n.breeding.speedup")]
public sealed class SpeedUpBreedingRequest : BackendRequest<SpeedUpBreedingResponse>
{
    [SfcParameter("id")] public string BreedSpotId { get; set; } = "";
}

[SfcResponse("n.breeding.speedup")]
public sealed class SpeedUpBreedingResponse : BackendResponse
{
    /// <summary>
    /// One spot, though PlayerBreedingData holds a whole list under the same key.
    /// </summary>
    [SfcParameter("brs")] public PlayerBreedSpotData BreedSpot { get; set; } = new();
    [SfcParameter("res")] public List<ResourceData> UpdatedResources { get; set; } = [];
    [SfcParameter("drg")] public PlayerDragonData HatchedDragon { get; set; } = new();
    [SfcParameter("bbp")] public int BreedBoostIncrement { get; set; }
    [SfcParameter("bbts")] public long BreedBoostTimestamp { get; set; }
    [SfcParameter("bbfto")] public bool BreedBoostFirstTimeOverSeen { get; set; }
    [SfcParameter("bbfhr")] public bool BreedBoostFirstHighestRaritySeen { get; set; }
}
