/*
 * Holds the answers of two listings of guild gifts, which share the GuildGift record but not their
 * FailureReasonCode types. Code that handles both has to check each enum on its own, though
 * members and codes are alike. FailureReason is to be read before the list, which is empty by
 * default.
 */
using System.Text.Json.Serialization;
using OmbrelNet.Framework;

namespace OmbrelNet.WebServices;

public sealed class GuildGiftListResponse
{
    [JsonPropertyName("failureReasonCode")]
    public FailureReasonCode FailureReason { get; set; }

    public List<GuildGift> CollectionData { get; set; } = [];

    [JsonConverter(typeof(WireCodeConverter<FailureReasonCode>))]
    public enum FailureReasonCode
    {
        None = 0,

        [WireName("n")]
        AccountNotInGuild = 1,
    }
}

public sealed class AccountGuildGiftListResponse
{
    [JsonPropertyName("failureReasonCode")]
    public FailureReasonCode FailureReason { get; set; }

    public List<GuildGift> CollectionData { get; set; } = [];

    [JsonConverter(typeof(WireCodeConverter<FailureReasonCode>))]
    public enum FailureReasonCode
    {
        None = 0,

        [WireName("n")]
        AccountNotInGuild = 1,
    }
}

/// <summary>What a member has asked for, and has been given so far.</summary>
public sealed class GuildGift
{
    public long GuildGiftId { get; set; }

    public long RequesterAccountId { get; set; }

    public long CreationTimeMillis { get; set; }

    public long ConclusionTimeMillis { get; set; }

    public long RequestedResourceType { get; set; }

    public long RequestedResourceAmount { get; set; }

    /// <summary>
    /// Counts towards RequestedResourceAmount: with 100 asked for and 30 here, 70 are still open.
    /// Nothing in this record caps it, so the difference may turn negative.
    /// </summary>
    public long TotalDonatedResourceAmount { get; set; }
}
