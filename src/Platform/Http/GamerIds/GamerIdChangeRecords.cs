/*
 * Carries the question of how a name change stands, and the change of the picture alone with its
 * outcome.
 */
using System.Text.Json.Serialization;
using OmbrelNet.Framework;

namespace OmbrelNet.WebServices;

public sealed class GetGamerIdChangeStateBody;

public sealed class GetGamerIdChangeStateResponse
{
    /// <summary>
    /// GetGamerIdChangeState takes over Validated and Refused and treats the rest as pending. A
    /// missing field leaves NotFound, so it too counts as pending.
    /// </summary>
    public State CurrentAccountGamerIdChangeState { get; set; }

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

public sealed class ChangeGamerIdIconIdBody
{
    /// <summary>
    /// ValidateChangeGamerIdIconId allows 0 to 63535, both included.
    /// </summary>
    public int AccountGamerIdIconId { get; set; }
}

public sealed class ChangeGamerIdIconIdResponse
{
    public State Result { get; set; }

    [JsonConverter(typeof(WireCodeConverter<State>))]
    public enum State
    {
        [WireName("n")]
        NotFound = 0,

        [WireName("u")]
        Updated = 1,
    }
}
