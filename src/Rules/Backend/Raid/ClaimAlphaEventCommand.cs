/*
 * Brings the outcome of ClaimAlphaEventRequest, whose own answer has no fields. Each value is
 * optional, and the event passes the whole command on, so listeners have to tell an error from a
 * reward and expect nulls.
 */
using Kelvar.Core;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>The reward of a raid.</summary>
[SfcServerEvent("n.guild.world_alpha_claim_success")]
public sealed class ClaimAlphaEventCommand : SfcServerEvent
{
    [SfcParameter("resources", optional: true)] public List<ResourceData>? UpdatedResource { get; set; }
    [SfcParameter("storage", optional: true)] public WorldAlphaData.GuildWorldAlphaData? GuildWorldAlphaData { get; set; }
    [SfcParameter("updatedUuids", optional: true)] public List<string>? UpdatedUUIDs { get; set; }
    [SfcParameter("error", optional: true)] public BackendError? Error { get; set; }

    public static BusEvent<ClaimAlphaEventCommand> AlphaEventClaimed { get; } = new();
}
