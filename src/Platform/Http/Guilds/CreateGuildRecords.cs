/*
 * Carries the founding and the deleting of a guild. Each answer has one code for the whole
 * command, and the answer to a founding also brings the new guild's id.
 */
using System.Text.Json.Serialization;
using OmbrelNet.Framework;

namespace OmbrelNet.WebServices;

public sealed class CreateGuildBody
{
    public string GuildAlias { get; set; } = "";

    public string GuildDescription { get; set; } = "";

    public long GuildIconId { get; set; }

    public string? GuildLocationCode { get; set; }

    /// <summary>
    /// Nullable, so that a type left unset can be told from the member of GuildType with the value
    /// 0.
    /// </summary>
    public GuildType? Type { get; set; }
}

public sealed class CreateGuildResponse
{
    /// <summary>
    /// Stays 0 when the answer brings no id, so look at FailureReason before using it.
    /// </summary>
    public long GuildId { get; set; }

    [JsonPropertyName("failureReasonCode")]
    public FailureReasonCode FailureReason { get; set; }

    [JsonConverter(typeof(WireCodeConverter<FailureReasonCode>))]
    public enum FailureReasonCode
    {
        None = 0,

        [WireName("a")]
        GuildAliasAlreadyExist = 1,

        [WireName("c")]
        AliasContainsUnallowedCharacter = 2,

        [WireName("d")]
        DescriptionContainsUnallowedCharacter = 3,

        [WireName("g")]
        PlayerAlreadyInAGuild = 4,

        [WireName("l")]
        CountryCodeIsNotAllowed = 5,
    }
}

public sealed class DeleteGuildBody
{
    public long GuildId { get; set; }
}

public sealed class DeleteGuildResponse
{
    [JsonPropertyName("failureReasonCode")]
    public FailureReasonCode FailureReason { get; set; }

    /// <summary>
    /// Gives "m" and "n" the same meanings as the ban answers do, but as a type of its own.
    /// </summary>
    [JsonConverter(typeof(WireCodeConverter<FailureReasonCode>))]
    public enum FailureReasonCode
    {
        None = 0,

        [WireName("m")]
        IsNotAuthorized = 1,

        [WireName("n")]
        IsNotInGuild = 2,
    }
}
