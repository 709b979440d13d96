/*
 * Carries a change of a guild's alias, description, icon and location, and the question of how the
 * last changes stand. The guild's type is not among them; it goes through EditGuildSettingBody.
 */
using System.Text.Json.Serialization;
using OmbrelNet.Framework;

namespace OmbrelNet.WebServices;

public sealed class EditGuildBody
{
    public long GuildId { get; set; }

    /// <summary>
    /// Left unset it is empty and not null, so the body cannot tell an untouched alias from an
    /// emptied one.
    /// </summary>
    public string GuildAlias { get; set; } = "";

    public string GuildDescription { get; set; } = "";

    public long GuildIconId { get; set; }

    public string? GuildLocationCode { get; set; }
}

public sealed class EditGuildResponse
{
    public AliasInformation? AliasInformation { get; set; }

    [JsonPropertyName("failureReasonCode")]
    public FailureReasonCode FailureReason { get; set; }

    /// <summary>
    /// Shares the letters a, c, d and l with CreateGuildResponse, but not the numbers: "a" is 4
    /// here and 1 there. Convert by member, never by casting.
    /// </summary>
    [JsonConverter(typeof(WireCodeConverter<FailureReasonCode>))]
    public enum FailureReasonCode
    {
        None = 0,

        [WireName("o")]
        NoUpdateRemaining = 1,

        [WireName("m")]
        IsNotAuthorized = 2,

        [WireName("p")]
        LastAliasPending = 3,

        [WireName("a")]
        AliasAlreadyExists = 4,

        [WireName("c")]
        AliasUnallowedCharacter = 5,

        [WireName("d")]
        DescriptionUnallowedCharacter = 6,

        [WireName("l")]
        InvalidCountryCode = 7,

        [WireName("e")]
        TooManyChangesRefused = 8,
    }
}

public sealed class GetGuildChangeStateBody;

public sealed class GetGuildChangeStateResponse
{
    /// <summary>
    /// Alias and description have states of their own, so one may be validated while the other is
    /// pending.
    /// </summary>
    [JsonPropertyName("currentGuildAliasChangeState")]
    public State Alias { get; set; }

    [JsonPropertyName("currentGuildDescriptionChangeState")]
    public State Description { get; set; }

    [JsonConverter(typeof(WireCodeConverter<State>))]
    public enum State
    {
        [WireName("n")]
        NotFound = 0,

        [WireName("v")]
        Validated = 1,

        [WireName("p")]
        PendingValidation = 2,

        [WireName("r")]
        Refused = 3,
    }
}
