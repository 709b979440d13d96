using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Takes the reward of a raid, which comes as an event.</summary>
[SfcRequest("n.guild.alpha_event_collect")]
public sealed class ClaimAlphaEventRequest : BackendRequest<ClaimAlphaEventResponse>
{
    [SfcParameter("uuid")] public string UUID { get; set; } = "";
    [SfcParameter("gid")] public long GuildId { get; set; }
}

[SfcResponse("n.guild.alpha_event_collect")]
public sealed class ClaimAlphaEventResponse : BackendResponse;
