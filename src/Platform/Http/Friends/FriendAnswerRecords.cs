/*
 * Carries the data for accepting or declining a friend request and for removing a friend.
 */
using System.Text.Json.Serialization;
using OmbrelNet.Framework;

namespace OmbrelNet.WebServices;

public sealed class AcceptFriendRequestBody
{
    public long AccountId { get; set; }
}

public sealed class AcceptFriendRequestResponse
{
    /// <summary>
    /// FriendListObservers confirms the friend in the cache only if this is None.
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

        [WireName("f")]
        NoRequestExist = 3,
    }
}

public sealed class DeclineFriendRequestBody
{
    public long AccountId { get; set; }
}

/// <summary>
/// Has no failure code, so the cache observer for it goes by the request alone.
/// </summary>
[NullablePayloadData]
public sealed class DeclineFriendRequestResponse;

public sealed class RemoveFriendBody
{
    public long AccountId { get; set; }
}

public sealed class RemoveFriendResponse
{
    [JsonPropertyName("failureReasonCode")]
    public FailureReasonCode FailureReason { get; set; }

    /// <summary>
    /// Needs its own enum, since "f" means PlayersNotFriends here and NoRequestExist when a request
    /// is accepted.
    /// </summary>
    [JsonConverter(typeof(WireCodeConverter<FailureReasonCode>))]
    public enum FailureReasonCode
    {
        None = 0,

        [WireName("f")]
        PlayersNotFriends = 1,
    }
}
