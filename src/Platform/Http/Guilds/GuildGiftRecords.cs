/*
 * Holds the payloads for opening and deleting a guild gift. The GuildGiftId in the creation answer
 * is what DeleteGuildGiftBody takes, so a caller has to keep it. GuildGiftingValidators checks the
 * amount in a creation body, while a bad deadline shows only as a refusal code in the answer.
 */
using System.Text.Json.Serialization;
using OmbrelNet.Framework;

namespace OmbrelNet.WebServices;

/// <summary>Asks the guild for an amount of a resource before a deadline.</summary>
public sealed class CreateGuildGiftBody
{
    public long RequestedResourceType { get; set; }

    public long RequestedResourceAmount { get; set; }

    public long ConclusionTimeMillis { get; set; }
}

public sealed class CreateGuildGiftResponse
{
    [JsonPropertyName("failureReasonCode")]
    public FailureReasonCode FailureReason { get; set; }

    /// <summary>
    /// Stays 0 when the answer has no id, so check FailureReason before using it.
    /// </summary>
    public long GuildGiftId { get; set; }

    [JsonConverter(typeof(WireCodeConverter<FailureReasonCode>))]
    public enum FailureReasonCode
    {
        None = 0,

        [WireName("n")]
        AccountNotInGuild = 1,

        [WireName("o")]
        ExceedGuildGiftMax = 2,

        [WireName("f")]
        ConclusionTimeTooFar = 3,

        [WireName("p")]
        ConclusionTimePass = 4,
    }
}

public sealed class DeleteGuildGiftBody
{
    public long GuildGiftId { get; set; }
}

public sealed class DeleteGuildGiftResponse
{
    [JsonPropertyName("failureReasonCode")]
    public FailureReasonCode FailureReason { get; set; }

    /// <summary>
    /// AccountNotInGuild is 2 here but 1 in CreateGuildGiftResponse, so never carry a number from
    /// one enum to the other.
    /// </summary>
    [JsonConverter(typeof(WireCodeConverter<FailureReasonCode>))]
    public enum FailureReasonCode
    {
        None = 0,

        [WireName("g")]
        GuildGiftNotFound = 1,

        [WireName("n")]
        AccountNotInGuild = 2,
    }
}
