/*
 * Carries two ways into a guild: a join request to a guild id, and a move that leaves the present
 * guild for another. Their reason enums differ in both numbers and letters, so a code has meaning
 * only together with its own response type.
 */
using System.Text.Json.Serialization;
using OmbrelNet.Framework;

namespace OmbrelNet.WebServices;

public sealed class JoinGuildBody
{
    public long GuildId { get; set; }
}

public sealed class JoinGuildResponse
{
    [JsonPropertyName("failureReasonCode")]
    public FailureReasonCode FailureReason { get; set; }

    [JsonConverter(typeof(WireCodeConverter<FailureReasonCode>))]
    public enum FailureReasonCode
    {
        None = 0,

        [WireName("g")]
        AlreadyInGuild = 1,

        [WireName("o")]
        TooManyPendingRequests = 2,

        /// <summary>
        /// The letter for an unknown guild is "x" here but "n" in QuitJoinGuildResponse.
        /// </summary>
        [WireName("x")]
        GuildNotFound = 3,

        [WireName("j")]
        RequestAlreadyExists = 4,

        [WireName("b")]
        Banned = 5,
    }
}

/// <summary>Leaves the present guild, if any, for the one with this id or exactly this alias.</summary>
public sealed class QuitJoinGuildBody
{
    /// <summary>
    /// Nullable so that "not given" differs from 0. ValidateQuitJoinGuild wants exactly one of this
    /// and the alias.
    /// </summary>
    public long? GuildId { get; set; }

    public string? ExactGuildAlias { get; set; }
}

public sealed class QuitJoinGuildResponse
{
    [JsonPropertyName("failureReasonCode")]
    public FailureReasonCode FailureReason { get; set; }

    [JsonConverter(typeof(WireCodeConverter<FailureReasonCode>))]
    public enum FailureReasonCode
    {
        None = 0,

        [WireName("m")]
        IsGuildMaster = 1,

        [WireName("n")]
        GuildNotFound = 2,

        [WireName("j")]
        JoinLimit = 3,

        [WireName("h")]
        GuildIsFull = 4,

        [WireName("f")]
        ConcurrentAccess = 5,

        /// <summary>
        /// "u" stands for a closed guild here and for a used token in JoinGuildByTokenResponse.
        /// </summary>
        [WireName("u")]
        ClosedGuild = 6,

        [WireName("b")]
        Banned = 7,
    }
}
