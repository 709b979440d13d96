/*
 * Carries the player's new name and the accounts whose names are asked for, along with the
 * exception that GamerIdValidators makes for each check of a name.
 */
using System.Text.Json.Serialization;

namespace OmbrelNet.WebServices;

/// <summary>A new name for the player.</summary>
public sealed class ChangeGamerIdBody
{
    [JsonPropertyName("alias")]
    public string Alias { get; set; } = "";

    /// <summary>
    /// Null keeps the present picture, since ChangeGamerId hands it to Update, which skips a null
    /// icon.
    /// </summary>
    [JsonPropertyName("accountGamerIdIconId")]
    public int? AccountGamerIdIconId { get; set; }
}

/// <summary>Tells apart what is wrong with a name.</summary>
public sealed class GamerIdValidatorException(GamerIdValidatorException.ValidatorReason reason) : Exception(reason.ToString())
{
    public ValidatorReason Reason { get; } = reason;

    /// <summary>
    /// The member's name becomes the exception's message, so renaming one changes that text.
    /// </summary>
    public enum ValidatorReason
    {
        TooSmall = 0,
        TooLong = 1,
        InvalidCharacters = 2,
        TooManyChanges = 3,
    }
}

public sealed class GetGamerIdsBody
{
    [JsonPropertyName("webResourceIds")]
    public List<long> AccountIds { get; set; } = [];
}
