/*
 * Sends the full position of the node that the player leaves, and gets back a whole
 * ExplorationState to take over. The keys of region, chapter and node (rnb, cix, nix) differ from
 * those in ExplorationModeState (crn, cci, cni).
 */
using Kelvar.Data;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Moves on from a node that is done.</summary>
[SfcRequest("n.exploration.next")]
public sealed class NextExplorationNodeRequest : BackendRequest<NextExplorationNodeResponse>, IRepeatable
{
    [SfcParameter("exm")] public ExplorationMode Mode { get; set; }
    [SfcParameter("rnb")] public int RegionNumber { get; set; }
    [SfcParameter("cix")] public int ChapterIndex { get; set; }
    [SfcParameter("nix")] public int NodeIndex { get; set; }
    [SfcParameter("cns")] public NodeState CurrentNodeState { get; set; }
}

[SfcResponse("n.exploration.next")]
public sealed class NextExplorationNodeResponse : BackendResponse
{
    [SfcParameter("exs")] public ExplorationState NewExplorationState { get; set; } = new();
}
