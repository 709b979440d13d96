/*
 * Carries the friend list and the suggested friends, along with the states and origins a
 * friendship can have.
 */
using System.Text.Json.Serialization;
using OmbrelNet.Framework;

namespace OmbrelNet.WebServices;

public sealed class GetFriendsResponse
{
    [JsonPropertyName("collectionData")]
    public List<FriendEntry> List { get; set; } = [];
}

/// <summary>A friend, or somebody who may become one.</summary>
public sealed class FriendEntry
{
    public long FriendAccountId { get; set; }

    /// <summary>
    /// Defaults to Confirmed, the zero member, so code that creates an entry for an open request
    /// must set it, as AddPending does.
    /// </summary>
    public FriendshipStatus FriendshipStatus { get; set; }

    public FriendshipSource FriendshipSource { get; set; }

    public long LastModificationDate { get; set; }
}

/// <summary>
/// The letters are the wire form and the numbers the values in memory: "s" stands for SentPending,
/// which is 1.
/// </summary>
[JsonConverter(typeof(WireCodeConverter<FriendshipStatus>))]
public enum FriendshipStatus
{
    [WireName("c")]
    Confirmed = 0,

    [WireName("s")]
    SentPending = 1,

    [WireName("r")]
    ReceivedPending = 2,
}

[JsonConverter(typeof(WireCodeConverter<FriendshipSource>))]
public enum FriendshipSource
{
    [WireName("f")]
    Facebook = 0,

    [WireName("i")]
    InGame = 1,

    [WireName("g")]
    GooglePlay = 2,

    [WireName("a")]
    GameCenter = 3,
}

public sealed class GetSuggestedFriendsResponse
{
    /// <summary>
    /// Shares its wire name with the friend list above, but the entries are of another type.
    /// </summary>
    [JsonPropertyName("collectionData")]
    public List<SuggestedFriendEntry> List { get; set; } = [];
}

public sealed class SuggestedFriendEntry
{
    public long SuggestedFriendAccountId { get; set; }
}

public sealed class AddSuggestedFriendBody
{
    /// <summary>
    /// FriendListObservers copies this id into a SuggestedFriendEntry once the request is answered.
    /// </summary>
    public long AccountId { get; set; }
}

[NullablePayloadData]
public sealed class AddSuggestedFriendResponse;
