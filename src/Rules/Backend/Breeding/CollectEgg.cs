/*
 * Names the breed spot, and gets the dragon that was bred, the spot and four values about the
 * breed boost back.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Takes what two dragons have bred.</summary>
[SfcRequest("n.breeding.collect")]
public sealed class CollectEggRequest : BackendRequest<CollectEggResponse>
{
    [SfcParameter("id")] public string BreedSpotId { get; set; } = "";
}

[SfcResponse("n.breeding.collect")]
public sealed class CollectEggResponse : BackendResponse
{
    [SfcParameter("drg")] public PlayerDragonData Dragon { get; set; } = new();
    /// <summary>
    /// Its IsStarted tells whether breeding is still under way there, and is false exactly when
    /// BreedStartTime is 0.
    /// </summary>
    [SfcParameter("brs")] public PlayerBreedSpotData BreedSpot { get; set; } = new();
    [SfcParameter("bbp")] public int BreedBoostIncrement { get; set; }
    [SfcParameter("bbts")] public long BreedBoostTimestamp { get; set; }
    [SfcParameter("bbfto")] public bool BreedBoostFirstTimeOverSeen { get; set; }
    [SfcParameter("bbfhr")] public bool BreedBoostFirstHighestRaritySeen { get; set; }
}
