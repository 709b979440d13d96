/*
 * Carries the data for blocking and unblocking an account and for listing the blocked ones.
 */
using System.Text.Json.Serialization;
using OmbrelNet.Framework;

namespace OmbrelNet.WebServices;

public sealed class BlockAccountBody
{
    public long AccountId { get; set; }
}

[NullablePayloadData]
public sealed class BlockAccountResponse
{
    /// <summary>
    /// None is zero, so an answer that lacks this field reads as no failure.
    /// </summary>
    [JsonPropertyName("failureReasonCode")]
    public FailureReasonCode FailureReason { get; set; }

    [JsonConverter(typeof(WireCodeConverter<FailureReasonCode>))]
    public enum FailureReasonCode
    {
        None = 0,
    }
}

public sealed class UnblockAccountBody
{
    public long AccountId { get; set; }
}

[NullablePayloadData]
public sealed class UnblockAccountResponse
{
    [JsonPropertyName("failureReasonCode")]
    public FailureReasonCode FailureReason { get; set; }

    /// <summary>
    /// Wire letters hold only within their own enum: "n" is NotInBlockedList here but
    /// PlayersNotFriends in the friend battle answers.
    /// </summary>
    [JsonConverter(typeof(WireCodeConverter<FailureReasonCode>))]
    public enum FailureReasonCode
    {
        None = 0,

        [WireName("n")]
        NotInBlockedList = 1,
    }
}

public sealed class BlockedAccountsResponse
{
    /// <summary>
    /// Starts empty, so a missing field gives no accounts instead of null.
    /// </summary>
    [JsonPropertyName("blockedAccountIds")]
    public List<long> AccountIds { get; set; } = [];
}
