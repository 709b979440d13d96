/*
 * Carries a report about a guild, with the alias and description the reporter saw, and the reason
 * if it is refused.
 */
using System.Text.Json.Serialization;
using OmbrelNet.Framework;

namespace OmbrelNet.WebServices;

public sealed class ReportGuildBody
{
    public long OffenderGuildId { get; set; }

    public string Category { get; set; } = "";

    public string GuildAlias { get; set; } = "";

    public string GuildDescription { get; set; } = "";

    /// <summary>
    /// The JSON name comes from this spelling, as no other is given, so renaming the property would
    /// change what is sent.
    /// </summary>
    public string? AdditionnalInformation { get; set; }
}

[NullablePayloadData]
public sealed class ReportGuildResponse
{
    [JsonPropertyName("failureReasonCode")]
    public FailureReasonCode FailureReason { get; set; }

    [JsonConverter(typeof(WireCodeConverter<FailureReasonCode>))]
    public enum FailureReasonCode
    {
        None = 0,

        [WireName("o")]
        ErrorReporting = 1,

        [WireName("p")]
        PartiallyOutOfDate = 2,
    }
}
