/*
 * Holds the payloads for accepting and declining a guild invitation. Both bodies name it by the
 * guild and by the account that sent it. After an acceptance GuildObservers drops the cached guild
 * information; after a decline it removes that guild's invitations from it, whoever sent them.
 */
using System.Text.Json.Serialization;
using OmbrelNet.Framework;

namespace OmbrelNet.WebServices;

public sealed class AcceptGuildInviteBody
{
    public long AccountIdSender { get; set; }

    public long GuildId { get; set; }
}

[NullablePayloadData]
public sealed class AcceptGuildInviteResponse
{
    [JsonPropertyName("failureReasonCode")]
    public FailureReasonCode FailureReason { get; set; }

    [JsonConverter(typeof(WireCodeConverter<FailureReasonCode>))]
    public enum FailureReasonCode
    {
        None = 0,

        [WireName("m")]
        IsNotAuthorized = 1,

        [WireName("n")]
        GuildNotFound = 2,

        [WireName("i")]
        InvitationNotFound = 3,

        [WireName("j")]
        InvitedPlayerLimit = 4,

        [WireName("h")]
        GuildIsFull = 5,

        [WireName("f")]
        ConcurrentAccess = 6,
    }
}

public sealed class DeclineGuildInviteBody
{
    public long GuildId { get; set; }

    public long AccountIdSender { get; set; }
}

[NullablePayloadData]
public sealed class DeclineGuildInviteResponse
{
    [JsonPropertyName("failureReasonCode")]
    public FailureReasonCode FailureReason { get; set; }

    /// <summary>
    /// A missing invitation has the code i as in AcceptGuildInviteResponse, but its number is 1
    /// here and 3 there.
    /// </summary>
    [JsonConverter(typeof(WireCodeConverter<FailureReasonCode>))]
    public enum FailureReasonCode
    {
        None = 0,

        [WireName("i")]
        InvitationNotFound = 1,
    }
}
