/*
 * Carries the answers about the player's own name, a change of it, and the names of others.
 * GetGamerId copies its answer into IGamerIdInformation, and ChangeGamerId reduces its result to
 * pending or refused. GetGamerIdsResponse goes with GetGamerIds and is a plain list.
 */
using System.Text.Json.Serialization;
using OmbrelNet.Framework;

namespace OmbrelNet.WebServices;

/// <summary>The content of commands that need none.</summary>
public sealed class GetGamerIdBody;

/// <summary>
/// GamerIdObservers drops the cached answer after a change of name or picture, as it would
/// otherwise bring back the former one.
/// </summary>
[Cacheable(Persistence.Session, Scope.User, LoadCondition.OnThrottled, time: 15, cycle: 0)]
public sealed class GetGamerIdResponse
{
    [JsonPropertyName("collectionWebResourceId")]
    public long AccountId { get; set; }

    /// <summary>
    /// The converter is named here because GamerIdState carries none itself; another property of
    /// that type needs the attribute too.
    /// </summary>
    [JsonPropertyName("latestAliasChangeStatus")]
    [JsonConverter(typeof(WireCodeConverter<GamerIdState>))]
    public GamerIdState LatestAliasChangeStatus { get; set; }

    [JsonPropertyName("nbUpdateRemaining")]
    public short NbUpdateRemaining { get; set; }

    /// <summary>
    /// Null ends up as an empty name, since Update replaces it.
    /// </summary>
    [JsonPropertyName("validatedGamerId")]
    public string? ValidatedGamerId { get; set; }

    [JsonPropertyName("accountGamerIdIconId")]
    public long AccountGamerIdIconId { get; set; }
}

/// <summary>How the name stands that the player has chosen.</summary>
public enum GamerIdState
{
    /// <summary>
    /// GamerIdInformationCache saves these numbers and reads a missing status as 0, so renumbering
    /// would give saved files another meaning.
    /// </summary>
    [WireName("n")]
    NotFound = 0,

    [WireName("v")]
    Validated = 1,

    [WireName("p")]
    PendingValidation = 2,

    [WireName("r")]
    Refused = 3,

    /// <summary>
    /// Has no counterpart in GetGamerIdChangeStateResponse.State, so asking for the state of a
    /// change never yields it.
    /// </summary>
    [WireName("c")]
    Reset = 4,
}

public sealed class ChangeGamerIdResponse
{
    /// <summary>
    /// Takes the place of the name that SendChange has already shown; null would leave it empty.
    /// </summary>
    [JsonPropertyName("gamerId")]
    public string? GamerId { get; set; }

    [JsonPropertyName("result")]
    [JsonConverter(typeof(WireCodeConverter<State>))]
    public State Result { get; set; }

    /// <summary>
    /// ChangeGamerId turns Created, Updated and OtherChangePending into PendingValidation and the
    /// other four into Refused, so "b" is read as Burnt and shown as Refused.
    /// </summary>
    public enum State
    {
        [WireName("c")]
        Created = 0,

        [WireName("u")]
        Updated = 1,

        [WireName("t")]
        TooManyChanges = 2,

        [WireName("b")]
        Burnt = 3,

        [WireName("f")]
        Forbidden = 4,

        [WireName("a")]
        OtherChangePending = 5,

        [WireName("d")]
        TooManyAliasRefused = 6,
    }
}

public sealed class GetGamerIdsResponse
{
    [JsonPropertyName("collectionData")]
    public List<GamerIdEntry> List { get; set; } = [];
}

/// <summary>The public name of another player.</summary>
public sealed class GamerIdEntry
{
    [JsonPropertyName("validatedGamerId")]
    public string? ValidatedGamerId { get; set; }

    [JsonPropertyName("collectionWebResourceId")]
    public long AccountId { get; set; }

    [JsonPropertyName("accountGamerIdIconId")]
    public int AccountGamerIdIconId { get; set; }
}
