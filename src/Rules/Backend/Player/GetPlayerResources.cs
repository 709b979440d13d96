/*
 * Pairs a request without parameters with a response that lists resources, one ResourceData entry
 * holding a type and an amount.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Asks for the player's resources.</summary>
[SfcRequest("n.player.resources.get")]
public sealed class GetPlayerResourcesRequest : BackendRequest<GetPlayerResourcesResponse>, IRepeatable;

[SfcResponse("n.player.resources.get")]
public sealed class GetPlayerResourcesResponse : BackendResponse
{
    [SfcParameter("res")] public List<ResourceData> Resources { get; set; } = [];
}
