/*
 * Carries a report about another player's name and its result.
 */
using System.Text.Json.Serialization;
using OmbrelNet.Framework;

namespace OmbrelNet.WebServices;

public sealed class ReportGamerIdBody
{
    public string OffenderGamerId { get; set; } = "";

    public long OffenderAccountId { get; set; }

    public string Category { get; set; } = "";

    /// <summary>
    /// The JSON name has a double n, and another spelling would change the field that is sent.
    /// </summary>
    [JsonPropertyName("additionnalInformation")]
    public string? AdditionalInfo { get; set; }
}

public sealed class ReportGamerIdResponse
{
    /// <summary>
    /// Zero is BadFormat here, not a None as in other answers, so a missing field does not read as
    /// success; compare with Success.
    /// </summary>
    [JsonPropertyName("result")]
    public FailureReasonCode FailureReason { get; set; }

    [JsonConverter(typeof(WireCodeConverter<FailureReasonCode>))]
    public enum FailureReasonCode
    {
        [WireName("f")]
        BadFormat = 0,

        [WireName("o")]
        OutOfDate = 1,

        [WireName("s")]
        Success = 2,
    }
}
