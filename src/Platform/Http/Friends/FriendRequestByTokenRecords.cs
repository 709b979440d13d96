/*
 * Carries what is sent and answered when friend requests go out by token or a shareable link is
 * fetched. An answer holds a list of FriendRequest entries, each with its own outcome, so a caller
 * has to go through the entries to learn how it went.
 */
using System.Text.Json.Serialization;
using OmbrelNet.Framework;

namespace OmbrelNet.WebServices;

public sealed class SendFriendRequestByTokenBody
{
    public string Token { get; set; } = "";
}

public sealed class SendFriendRequestByTokenResponse
{
    public List<FriendRequest> FriendRequests { get; set; } = [];

    /// <summary>
    /// The letters count for this enum alone: "o" is OtherPlayerLimit with number 4 here, but
    /// number 1 in the enums for requests by account id and by gamer id.
    /// </summary>
    [JsonConverter(typeof(WireCodeConverter<FailureReasonCode>))]
    public enum FailureReasonCode
    {
        None = 0,

        [WireName("e")]
        TokenExpired = 1,

        [WireName("t")]
        BadToken = 2,

        [WireName("h")]
        CallerEqualSender = 3,

        [WireName("o")]
        OtherPlayerLimit = 4,

        [WireName("d")]
        OtherPlayerDecline = 5,

        [WireName("m")]
        CallerLimit = 6,

        [WireName("f")]
        FailedToCompleteOnServer = 7,
    }
}

/// <summary>How it went with one request.</summary>
public sealed class FriendRequest
{
    /// <summary>
    /// Null when the answer names no account, which a plain long would show as 0.
    /// </summary>
    public long? AccountId { get; set; }

    [JsonPropertyName("failureReasonCode")]
    public SendFriendRequestByTokenResponse.FailureReasonCode FailureReason { get; set; }
}

public sealed class FriendRequestShareableLinkResponse
{
    public string? DynamicLink { get; set; }
}
