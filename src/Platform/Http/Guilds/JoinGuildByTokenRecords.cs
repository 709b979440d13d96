/*
 * Carries the joining of a guild by token, and the reply that hands out a shareable link. The two
 * replies have separate reason enums, and their wire letters must be read against the right one.
 */
using System.Text.Json.Serialization;
using OmbrelNet.Framework;

namespace OmbrelNet.WebServices;

public sealed class JoinGuildByTokenBody
{
    /// <summary>
    /// Starts empty, which ValidateJoinGuildByToken rejects, so a forgotten token is caught.
    /// </summary>
    public string Token { get; set; } = "";
}

public sealed class JoinGuildByTokenResponse
{
    [JsonPropertyName("failureReasonCode")]
    public FailureReasonCode FailureReason { get; set; }

    /// <summary>
    /// Null when the reply names no guild, so test it before use.
    /// </summary>
    public long? GuildId { get; set; }

    [JsonConverter(typeof(WireCodeConverter<FailureReasonCode>))]
    public enum FailureReasonCode
    {
        None = 0,

        [WireName("g")]
        AlreadyInGuild = 1,

        [WireName("n")]
        GuildNotFound = 2,

        /// <summary>
        /// "e" means an expired token here, but an internal error in the enums for answering join
        /// requests.
        /// </summary>
        [WireName("e")]
        TokenHasExpired = 3,

        [WireName("t")]
        BadFormatToken = 4,

        [WireName("m")]
        IsGuildMaster = 5,

        [WireName("j")]
        JoinLimitReached = 6,

        [WireName("h")]
        GuildIsFull = 7,

        [WireName("f")]
        ConcurrentAccess = 8,

        [WireName("u")]
        TokenWasUsed = 9,
    }
}

public sealed class GuildJoinShareableLinkResponse
{
    /// <summary>
    /// The reply check looks only at FailureReason, so a null link has to be handled where it is
    /// used.
    /// </summary>
    public string? DynamicLink { get; set; }

    [JsonPropertyName("failureReasonCode")]
    public FailureReasonCode FailureReason { get; set; }

    [JsonConverter(typeof(WireCodeConverter<FailureReasonCode>))]
    public enum FailureReasonCode
    {
        None = 0,

        [WireName("g")]
        CallerNotInAGuild = 1,
    }
}
