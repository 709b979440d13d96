/*
 * Carries a change of a guild's type and its outcome, apart from the other guild edits.
 */
using System.Text.Json.Serialization;
using OmbrelNet.Framework;

namespace OmbrelNet.WebServices;

public sealed class EditGuildSettingBody
{
    /// <summary>
    /// Not nullable, unlike the type in CreateGuildBody, so if left unset it is the value 0 of
    /// GuildType.
    /// </summary>
    public GuildType Type { get; set; }

    public long GuildId { get; set; }
}

public sealed class EditGuildSettingResponse
{
    [JsonPropertyName("failureReasonCode")]
    public FailureReasonCode FailureReason { get; set; }

    [JsonConverter(typeof(WireCodeConverter<FailureReasonCode>))]
    public enum FailureReasonCode
    {
        None = 0,

        [WireName("m")]
        IsNotAuthorized = 1,

        [WireName("n")]
        IsNotInGuild = 2,

        [WireName("g")]
        UserNotInGuild = 3,
    }
}
