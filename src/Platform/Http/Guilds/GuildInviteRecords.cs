/*
 * Holds the payloads for inviting players into a guild, either a batch by account id or one player
 * by GamerId. The batch answer has no reason of its own: each GuildInviteEntry tells the outcome
 * for its AccountId, so some may succeed while others fail. The answer for a single GamerId has
 * its reason at the top.
 */
using System.Text.Json.Serialization;
using Ombrel.Support;
using OmbrelNet.Framework;

namespace OmbrelNet.WebServices;

public sealed class GuildInviteBody
{
    public const int GuildInvitationLimit = 50;

    /// <summary>
    /// Populate lets the serializer fill the existing queue when reading JSON. The property has no
    /// setter, so without it incoming ids would be ignored.
    /// </summary>
    [JsonObjectCreationHandling(JsonObjectCreationHandling.Populate)]
    public LimitedQueue<long> AccountIds { get; } = new(GuildInvitationLimit);
}

public sealed class GuildInviteResponse
{
    public List<GuildInviteEntry> GuildInvitations { get; set; } = [];
}

/// <summary>How it went with one invitation.</summary>
public sealed class GuildInviteEntry
{
    public long AccountId { get; set; }

    [JsonPropertyName("failureReasonCode")]
    public FailureReasonCode FailureReason { get; set; }

    [JsonConverter(typeof(WireCodeConverter<FailureReasonCode>))]
    public enum FailureReasonCode
    {
        None = 0,

        [WireName("o")]
        PendingInvitationLimit = 1,

        [WireName("e")]
        ServerSideError = 2,

        [WireName("x")]
        InvitationExistAlready = 3,
    }
}

public sealed class SendGuildInviteByGamerIdBody
{
    public string GamerId { get; set; } = "";
}

public sealed class SendGuildInviteByGamerIdResponse
{
    public long AccountId { get; set; }

    [JsonPropertyName("failureReasonCode")]
    public FailureReasonCode FailureReason { get; set; }

    /// <summary>
    /// Shares letters with GuildInviteEntry but not their meanings: e is NotInGuild here and
    /// ServerSideError there.
    /// </summary>
    [JsonConverter(typeof(WireCodeConverter<FailureReasonCode>))]
    public enum FailureReasonCode
    {
        None = 0,

        [WireName("o")]
        OtherPlayerLimit = 1,

        [WireName("e")]
        NotInGuild = 2,

        [WireName("x")]
        AlreadyExist = 3,

        [WireName("b")]
        GamerIdNotFound = 4,

        [WireName("f")]
        BadGamerId = 5,
    }
}
