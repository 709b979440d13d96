/*
 * Holds the payloads for listing who gave to a guild gift and for recording a donation. Both
 * bodies name the gift by GuildGiftId, and both answers carry a FailureReason that stays None
 * unless the payload sets it. The two FailureReasonCode enums are separate types with their own
 * wire codes.
 */
using System.Text.Json.Serialization;
using OmbrelNet.Framework;

namespace OmbrelNet.WebServices;

public sealed class GuildGiftDonatorListBody
{
    public long GuildGiftId { get; set; }

    /// <summary>
    /// Null leaves the field out of the JSON, while 0 is still sent as a time.
    /// </summary>
    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)]
    public long? SinceTimeMillis { get; set; }
}

public sealed class GuildGiftDonatorListResponse
{
    [JsonPropertyName("failureReasonCode")]
    public FailureReasonCode FailureReason { get; set; }

    /// <summary>
    /// Starts empty, so an empty list alone does not tell a gift without donors from a refusal.
    /// </summary>
    public List<GuildGiftDonator> CollectionData { get; set; } = [];

    [JsonConverter(typeof(WireCodeConverter<FailureReasonCode>))]
    public enum FailureReasonCode
    {
        None = 0,

        [WireName("n")]
        AccountNotInGuild = 1,

        [WireName("r")]
        GuildGiftNotFound = 2,
    }
}

/// <summary>What one member has given.</summary>
public sealed class GuildGiftDonator
{
    public long DonatorAccountId { get; set; }

    public long ReceivedResourceAmount { get; set; }

    public long ReceivedTimeMillis { get; set; }
}

public sealed class TrackGuildGiftDonationBody
{
    public long GuildGiftId { get; set; }

    public long ResourceAmount { get; set; }

    public long ResourceType { get; set; }

    public long RequesterAccountId { get; set; }
}

public sealed class TrackGuildGiftDonationResponse
{
    [JsonPropertyName("failureReasonCode")]
    public FailureReasonCode FailureReason { get; set; }

    [JsonConverter(typeof(WireCodeConverter<FailureReasonCode>))]
    public enum FailureReasonCode
    {
        None = 0,

        [WireName("n")]
        AccountNotInGuild = 1,

        /// <summary>
        /// A missing gift is g here but r in GuildGiftDonatorListResponse, so the two enums cannot
        /// be merged.
        /// </summary>
        [WireName("g")]
        GuildGiftNotFound = 2,
    }
}
