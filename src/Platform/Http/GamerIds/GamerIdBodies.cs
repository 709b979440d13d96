using System.Text.Json.Serialization;

namespace OmbrelNet.WebServices;

/// <summary>A new name for the player.</summary>
public sealed class ChangeGamerIdBody : IValidated
{
    private const int ShortestAlias = 3;
    private const int LongestAlias = 16;

    [JsonPropertyName("alias")]
    public string Alias { get; set; } = "";

    [JsonPropertyName("accountGamerIdIconId")]
    public int? AccountGamerIdIconId { get; set; }

    public void Validate()
    {
        if (Alias.Length < ShortestAlias)
        {
            Refuse($"Alias length {Alias.Length} must be greater or equal than {ShortestAlias}", GamerIdValidatorException.ValidatorReason.TooSmall);
        }

        if (Alias.Length > LongestAlias)
        {
            Refuse($"Alias length {Alias.Length} must be lower or equal than {LongestAlias}", GamerIdValidatorException.ValidatorReason.TooLong);
        }

        if (!Alias.All(char.IsLetterOrDigit))
        {
            Refuse($"Alias \"{Alias}\" contains invalid characters.", GamerIdValidatorException.ValidatorReason.InvalidCharacters);
        }
    }

    private static void Refuse(string message, GamerIdValidatorException.ValidatorReason reason) =>
        throw new InvalidDataException(message, new GamerIdValidatorException(reason));
}

/// <summary>Tells apart what is wrong with a name.</summary>
public sealed class GamerIdValidatorException(GamerIdValidatorException.ValidatorReason reason) : Exception(reason.ToString())
{
    public ValidatorReason Reason { get; } = reason;

    public enum ValidatorReason
    {
        TooSmall = 0,
        TooLong = 1,
        InvalidCharacters = 2,
        TooManyChanges = 3,
    }
}

public sealed class GetGamerIdsBody : IValidated
{
    private const int MostIds = 100;

    [JsonPropertyName("webResourceIds")]
    public List<long> AccountIds { get; set; } = [];

    public void Validate()
    {
        if (AccountIds.Count > MostIds)
        {
            throw new InvalidDataException($"Account Id list cannot have more than than {MostIds} items.");
        }
    }
}
