/*
 * Carries friend requests sent by account id, many at a time, and by gamer id, one at a time. The
 * first answer has an entry with its own outcome for each account, and SuccessfulFriends sifts out
 * those that went through; the second has one outcome for the whole command. Both enums give o, m,
 * d and f the same numbers, yet they are separate types.
 */
using System.Text.Json.Serialization;
using Ombrel.Support;
using OmbrelNet.Framework;

namespace OmbrelNet.WebServices;

public sealed class SendFriendRequestByAccountIdBody
{
    public const int AccountIdLimit = 25;

    /// <summary>
    /// There is no setter, so System.Text.Json must fill the queue that is already there; without
    /// Populate it would pass over the ids when reading.
    /// </summary>
    [JsonObjectCreationHandling(JsonObjectCreationHandling.Populate)]
    public LimitedQueue<long> AccountIds { get; } = new(AccountIdLimit);
}

public sealed class SendFriendRequestByAccountIdResponse
{
    public List<FriendRequestByAccountIdEntry> FriendRequests { get; set; } = [];

    /// <summary>
    /// Worked out anew at each call, so changes to the returned list do not reach the answer.
    /// Entries (7, None) and (8, CallerLimit) give [7].
    /// </summary>
    [JsonIgnore]
    public List<long> SuccessfulFriends =>
        [.. from sent in FriendRequests where sent.FailureReason == FriendRequestByAccountIdEntry.FailureReasonCode.None select sent.AccountId];
}

/// <summary>How it went with one request.</summary>
public sealed class FriendRequestByAccountIdEntry
{
    public long AccountId { get; set; }

    /// <summary>
    /// A missing field leaves None, and SuccessfulFriends then counts the entry as sent.
    /// </summary>
    [JsonPropertyName("failureReasonCode")]
    public FailureReasonCode FailureReason { get; set; }

    [JsonConverter(typeof(WireCodeConverter<FailureReasonCode>))]
    public enum FailureReasonCode
    {
        None = 0,

        [WireName("o")]
        OtherPlayerLimit = 1,

        [WireName("m")]
        CallerLimit = 2,

        [WireName("d")]
        OtherPlayerDecline = 3,

        [WireName("f")]
        FailedToCompleteOnServer = 4,
    }
}

public sealed class SendFriendRequestByGamerIdBody
{
    public string GamerId { get; set; } = "";
}

public sealed class SendFriendRequestByGamerIdResponse
{
    public long AccountId { get; set; }

    [JsonPropertyName("failureReasonCode")]
    public FailureReasonCode FailureReason { get; set; }

    [JsonConverter(typeof(WireCodeConverter<FailureReasonCode>))]
    public enum FailureReasonCode
    {
        None = 0,

        [WireName("o")]
        OtherPlayerLimit = 1,

        [WireName("m")]
        CallerLimit = 2,

        [WireName("d")]
        OtherPlayerDecline = 3,

        [WireName("f")]
        FailedToCompleteOnServer = 4,

        [WireName("i")]
        BadGamerId = 5,
    }
}
