/*
 * Defines the collect commands: each sealed request passes its ResourceType to the abstract base,
 * which sends it as a number under a command name of its own.
 */
using Kelvar.Data;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Takes what a building has produced.</summary>
public abstract class CollectResourceRequest(ResourceType resource) : BackendRequest<CollectResourceResponse>, IRepeatable
{
    [SfcParameter("cr")] public int CollectedResource { get; set; } = (int)resource;
}

/// <summary>
/// The command name and the resource go together, so change them as a pair.
/// </summary>
[SfcRequest("n.meadhall.collect")]
public sealed class CollectCoinRequest() : CollectResourceRequest(ResourceType.Coin);

[SfcRequest("n.fishery.collect")]
public sealed class CollectFishRequest() : CollectResourceRequest(ResourceType.Fish);

public sealed class CollectResourceResponse : BackendResponse
{
    [SfcParameter("res")] public List<ResourceData> UpdatedResources { get; set; } = [];
    /// <summary>
    /// Null when the response says nothing about the building's production.
    /// </summary>
    [SfcParameter("bld", optional: true)] public ResourceBuildingServerData? BuildingParameters { get; set; }
}
