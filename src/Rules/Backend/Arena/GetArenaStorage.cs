/*
 * Asks without parameters of its own and gets the arena in its two halves, remote and private,
 * with the resources beside them. The answer to joining a battle, by contrast, has only the remote
 * half.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Asks for the player's arena.</summary>
[SfcRequest("n.arena.get")]
public sealed class GetArenaStorageRequest : BackendRequest<GetArenaStorageResponse>, IRepeatable;

[SfcResponse("n.arena.get")]
public sealed class GetArenaStorageResponse : BackendResponse
{
    [SfcParameter("arenaRemote")] public ArenaData.RemoteData Remote { get; set; } = new();
    [SfcParameter("arenaPrivate")] public ArenaData.PrivateData Private { get; set; } = new();
    [SfcParameter("res")] public List<ResourceData> UpdatedResources { get; set; } = [];
}
