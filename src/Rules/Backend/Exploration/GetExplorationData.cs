/*
 * Asks without arguments and gets the whole ExplorationState, with the positions in all modes that
 * it lists and not just the current one.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Asks where the player is on the map.</summary>
[SfcRequest("n.exploration.get")]
public sealed class GetExplorationDataRequestV2 : BackendRequest<GetExplorationDataResponseV2>, IRepeatable;

[SfcResponse("n.exploration.get")]
public sealed class GetExplorationDataResponseV2 : BackendResponse
{
    [SfcParameter("exs")] public ExplorationState ExplorationState { get; set; } = new();
}
