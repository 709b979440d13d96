/*
 * Sends no time of its own, although the command's wire name speaks of a timestamp, and gets the
 * private arena data back.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Notes that the player was offered protection.</summary>
[SfcRequest("n.arena.protection_upsell_timestamp")]
public sealed class ProtectionUpsellSeenRequest : BackendRequest<ProtectionUpsellSeenResponse>, IRepeatable;

[SfcResponse("n.arena.protection_upsell_timestamp")]
public sealed class ProtectionUpsellSeenResponse : BackendResponse
{
    [SfcParameter("arenaPrivate")] public ArenaData.PrivateData Private { get; set; } = new();
}
