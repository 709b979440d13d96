/*
 * Carries the data for inviting a friend to a battle and for refusing such an invitation.
 */
using System.Text.Json.Serialization;
using OmbrelNet.Framework;

namespace OmbrelNet.WebServices;

public sealed class NotifyFriendBattleBody
{
    public long AccountId { get; set; }
}

public sealed class NotifyFriendBattleResponse
{
    [JsonPropertyName("failureReasonCode")]
    public FailureReasonCode FailureReason { get; set; }

    /// <summary>
    /// Without a failure code in the answer the value stays None, the zero member.
    /// </summary>
    [JsonConverter(typeof(WireCodeConverter<FailureReasonCode>))]
    public enum FailureReasonCode
    {
        None = 0,

        [WireName("n")]
        PlayersNotFriends = 1,
    }
}

public sealed class NotifyRefusalFriendBattleBody
{
    public long AccountId { get; set; }
}

public sealed class NotifyRefusalFriendBattleResponse
{
    [JsonPropertyName("failureReasonCode")]
    public FailureReasonCode FailureReason { get; set; }

    /// <summary>
    /// Has the same members as the enum above but is a separate type, so a code added to one must
    /// be added to the other if both can return it.
    /// </summary>
    [JsonConverter(typeof(WireCodeConverter<FailureReasonCode>))]
    public enum FailureReasonCode
    {
        None = 0,

        [WireName("n")]
        PlayersNotFriends = 1,
    }
}
