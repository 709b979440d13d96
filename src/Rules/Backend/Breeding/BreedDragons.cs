/*
 * Sends the two dragons and the breed spot by id, and gets all three back as full records with the
 * resources. The request has no duration: that is read from the returned spot, whose GetTotalTime
 * gives 3000 for a start of 2000 and an expected end of 5000.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Lets two dragons breed.</summary>
[SfcRequest("n.breeding.start")]
public sealed class BreedDragonsRequest : BackendRequest<BreedDragonsResponse>
{
    [SfcParameter("dra")] public string DragonIdA { get; set; } = "";
    [SfcParameter("drb")] public string DragonIdB { get; set; } = "";
    [SfcParameter("id")] public string BreedSpotId { get; set; } = "";

    /// <summary>From where the player came.</summary>
    [SfcParameter("ep")] public int EntryPoint { get; set; }
}

[SfcResponse("n.breeding.start")]
public sealed class BreedDragonsResponse : BackendResponse
{
    /// <summary>
    /// The whole dragon, under the same wire name that carries only its id in the request.
    /// </summary>
    [SfcParameter("dra")] public PlayerDragonData DragonA { get; set; } = new();
    [SfcParameter("drb")] public PlayerDragonData DragonB { get; set; } = new();
    [SfcParameter("brs")] public PlayerBreedSpotData BreedSpot { get; set; } = new();
    [SfcParameter("res")] public List<ResourceData> UpdatedResources { get; set; } = [];
}
