/*
 * Pairs the release request with its answer under one message name; the request names the dragon
 * that gains and those given up, and the answer brings changed state.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Releases dragons for the good of another one.</summary>
[SfcRequest("n.nurturing.release")]
public sealed class ReleaseDragonsRequest : BackendRequest<ReleaseDragonsResponse>
{
    /// <summary>
    /// A single string here, while the same key in the answer holds a list.
    /// </summary>
    [SfcParameter("drg")] public string Dragon { get; set; } = "";
    [SfcParameter("cdr")] public List<string> ConsumedDragons { get; set; } = [];
}

[SfcResponse("n.nurturing.release")]
public sealed class ReleaseDragonsResponse : BackendResponse
{
    [SfcParameter("res")] public List<ResourceData> UpdatedResources { get; set; } = [];
    [SfcParameter("drg")] public List<PlayerDragonData> UpdatedDragons { get; set; } = [];
    [SfcParameter("ab")] public bool AbilityRankedUp { get; set; }
}
