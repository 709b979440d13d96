/*
 * Answers the query for the guild's loop with two tokens and a state. GuildLoopInfo is null when
 * the payload has none, so test FailureReason and the object before reading a token. The body is
 * empty.
 */
using System.Text.Json.Serialization;
using OmbrelNet.Framework;

namespace OmbrelNet.WebServices;

public sealed class GetGuildLoopTokenBody;

public sealed class GetGuildLoopTokenResponse
{
    public GuildLoopInfo? GuildLoopInfo { get; set; }

    [JsonPropertyName("failureReasonCode")]
    public FailureReasonCode FailureReason { get; set; }

    [JsonConverter(typeof(WireCodeConverter<FailureReasonCode>))]
    public enum FailureReasonCode
    {
        None = 0,

        [WireName("g")]
        NotInGuild = 1,

        [WireName("n")]
        NoServerAvailable = 2,

        [WireName("c")]
        InternalError = 3,
    }
}

/// <summary>The server on which the guild plays together.</summary>
public sealed class GuildLoopInfo
{
    public string? LoopToken { get; set; }

    public string? StatusToken { get; set; }

    public GuildLoopState LoopState { get; set; }
}

/// <summary>
/// The numbers do not follow a life cycle, as Stopped is 2 and Starting 3, so compare by name and
/// not by size. An answer without a state reads as New, which is 0.
/// </summary>
[JsonConverter(typeof(WireCodeConverter<GuildLoopState>))]
public enum GuildLoopState
{
    [WireName("n")]
    New = 0,

    [WireName("r")]
    Running = 1,

    [WireName("t")]
    Stopped = 2,

    [WireName("s")]
    Starting = 3,
}
