/*
 * Sends neither price nor length of the protection, so the server settles both. The answer brings
 * both halves of the arena data and the resources.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Buys protection from attacks.</summary>
[SfcRequest("n.arena.protection")]
public sealed class ProtectionUpsellRequest : BackendRequest<ProtectionUpsellResponse>;

[SfcResponse("n.arena.protection")]
public sealed class ProtectionUpsellResponse : BackendResponse
{
    [SfcParameter("arenaRemote")] public ArenaData.RemoteData Remote { get; set; } = new();
    [SfcParameter("arenaPrivate")] public ArenaData.PrivateData Private { get; set; } = new();
    [SfcParameter("res")] public List<ResourceData> UpdatedResources { get; set; } = [];
}
