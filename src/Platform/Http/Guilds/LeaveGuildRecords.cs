/*
 * Carries the commands for quitting a guild and for kicking members from it. Quitting needs no
 * data, while kicking takes a limited queue of account ids and reports the outcome in lists.
 */
using System.Text.Json.Serialization;
using Ombrel.Support;
using OmbrelNet.Framework;

namespace OmbrelNet.WebServices;

/// <summary>
/// Has no members, so it is written as an empty JSON object.
/// </summary>
public sealed class QuitGuildBody;

[NullablePayloadData]
public sealed class QuitGuildResponse
{
    [JsonPropertyName("failureReasonCode")]
    public FailureReasonCode FailureReason { get; set; }

    [JsonConverter(typeof(WireCodeConverter<FailureReasonCode>))]
    public enum FailureReasonCode
    {
        None = 0,

        [WireName("m")]
        IsNotAuthorized = 1,

        /// <summary>
        /// "n" means the caller has no guild; in the join enums that use it, it means the guild
        /// wasn't found.
        /// </summary>
        [WireName("n")]
        IsNotInGuild = 2,
    }
}

public sealed class KickGuildMemberBody
{
    public const int KickGuildMemberLimit = 49;

    [JsonObjectCreationHandling(JsonObjectCreationHandling.Populate)]
    public LimitedQueue<long> AccountIds { get; } = new(KickGuildMemberLimit);
}

public sealed class KickGuildMemberResponse
{
    /// <summary>
    /// The lists sort accounts by outcome, while FailureReason speaks for the whole command. Both
    /// start empty, so a reply that omits one can still be looped over.
    /// </summary>
    public List<long> KickedAccountIds { get; set; } = [];

    public List<long> NotInGuildAccountIds { get; set; } = [];

    [JsonPropertyName("failureReasonCode")]
    public FailureReasonCode FailureReason { get; set; }

    [JsonConverter(typeof(WireCodeConverter<FailureReasonCode>))]
    public enum FailureReasonCode
    {
        None = 0,

        [WireName("m")]
        IsNotAuthorized = 1,
    }
}
