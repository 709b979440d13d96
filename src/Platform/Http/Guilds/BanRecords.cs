/*
 * Carries the banning and unbanning of players in a guild, built alike: the body names one guild
 * and holds account ids in a queue made with a limit of 50. The answer has one code for the whole
 * command and a list with a code for each player. The codes on the two levels are different enums,
 * so both have to be looked at.
 */
using System.Text.Json.Serialization;
using Ombrel.Support;
using OmbrelNet.Framework;

namespace OmbrelNet.WebServices;

public sealed class BanPlayerBody
{
    /// <summary>
    /// Separate from UnbanPlayerLimit, so changing one leaves the other as it is.
    /// </summary>
    public const int BanPlayerLimit = 50;

    public long GuildId { get; set; }

    /// <summary>
    /// Fills the queue made with the limit; as there is no setter, reading would otherwise leave it
    /// empty.
    /// </summary>
    [JsonObjectCreationHandling(JsonObjectCreationHandling.Populate)]
    public LimitedQueue<long> AccountIds { get; } = new(BanPlayerLimit);
}

public sealed class BanPlayerResponse
{
    /// <summary>
    /// Speaks for the command as a whole; None here does not rule out a failure in a single entry
    /// of Results.
    /// </summary>
    [JsonPropertyName("failureReasonCode")]
    public FailureReasonCode FailureReason { get; set; }

    [JsonPropertyName("banResult")]
    public List<BanResult> Results { get; set; } = [];

    [JsonConverter(typeof(WireCodeConverter<FailureReasonCode>))]
    public enum FailureReasonCode
    {
        None = 0,

        [WireName("m")]
        IsNotAuthorized = 1,

        [WireName("n")]
        IsNotInGuild = 2,

        [WireName("g")]
        UserNotInGuild = 3,
    }
}

/// <summary>How it went with one player.</summary>
public sealed class BanResult
{
    public long AccountId { get; set; }

    [JsonPropertyName("failureReasonCode")]
    public FailureReasonCode FailureReason { get; set; }

    /// <summary>
    /// The same letter can mean opposite things on the two levels: "g" is IsInGuild here but
    /// UserNotInGuild in BanPlayerResponse.
    /// </summary>
    [JsonConverter(typeof(WireCodeConverter<FailureReasonCode>))]
    public enum FailureReasonCode
    {
        None = 0,

        [WireName("x")]
        AlreadyBanned = 1,

        [WireName("g")]
        IsInGuild = 2,
    }
}

public sealed class UnbanPlayerBody
{
    public const int UnbanPlayerLimit = 50;

    public long GuildId { get; set; }

    /// <summary>
    /// Needs Populate for the same reason as the queue in BanPlayerBody.
    /// </summary>
    [JsonObjectCreationHandling(JsonObjectCreationHandling.Populate)]
    public LimitedQueue<long> AccountIds { get; } = new(UnbanPlayerLimit);
}

public sealed class UnbanPlayerResponse
{
    [JsonPropertyName("failureReasonCode")]
    public FailureReasonCode FailureReason { get; set; }

    [JsonPropertyName("unbanResult")]
    public List<UnbanResult> Results { get; set; } = [];

    [JsonConverter(typeof(WireCodeConverter<FailureReasonCode>))]
    public enum FailureReasonCode
    {
        None = 0,

        [WireName("m")]
        IsNotAuthorized = 1,

        [WireName("n")]
        IsNotInGuild = 2,

        [WireName("g")]
        UserNotInGuild = 3,
    }
}

/// <summary>How it went with one player.</summary>
public sealed class UnbanResult
{
    public long AccountId { get; set; }

    [JsonPropertyName("failureReasonCode")]
    public FailureReasonCode FailureReason { get; set; }

    /// <summary>
    /// Here "x" is BanNotFound, while in BanResult it is AlreadyBanned, so the two enums cannot be
    /// merged.
    /// </summary>
    [JsonConverter(typeof(WireCodeConverter<FailureReasonCode>))]
    public enum FailureReasonCode
    {
        None = 0,

        [WireName("x")]
        BanNotFound = 1,
    }
}
