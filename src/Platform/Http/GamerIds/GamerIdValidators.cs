/*
 * Checks the bodies of the commands that change, fetch or report names, each rule being a
 * condition that must hold and a message for when it does not. The rules for a new name also hand
 * over a GamerIdValidatorException, so that a caller can tell the reasons apart without reading
 * the text. One of them depends on the player's stored information and not on the body alone.
 */
using Ombrel.Support;
using OmbrelNet.Framework;
using static OmbrelNet.WebServices.ValidatorHelper;

namespace OmbrelNet.WebServices;

/// <summary>What must be right in a command about players' public names.</summary>
[Interesting]
public static class GamerIdValidators
{
    /// <summary>
    /// Both ends are allowed: lengths 3 and 16 pass, 2 and 17 do not. Length counts UTF-16 units.
    /// </summary>
    public const int ShortestAlias = 3;
    public const int LongestAlias = 16;

    private const int GreatestIconId = 63535;
    private const int MostIds = 100;
    private const int LongestInformation = 500;

    /// <summary>
    /// Both ends count as valid, so -1 and 63536 are the nearest values turned down.
    /// </summary>
    [Validator]
    public static void ValidateChangeGamerIdIconId(ChangeGamerIdIconIdBody body) => Require(
        body.AccountGamerIdIconId is >= 0 and <= GreatestIconId,
        $"Icon Id {body.AccountGamerIdIconId} must be between {0} and {GreatestIconId}.");

    [Validator]
    public static void ValidateChangeGamerId(ChangeGamerIdBody body, IGamerIdInformation information)
    {
        var alias = body.Alias;
        Check(
            alias.Length >= ShortestAlias,
            $"Alias length {alias.Length} must be greater or equal than {ShortestAlias}",
            GamerIdValidatorException.ValidatorReason.TooSmall);
        Check(
            alias.Length <= LongestAlias,
            $"Alias length {alias.Length} must be lower or equal than {LongestAlias}",
            GamerIdValidatorException.ValidatorReason.TooLong);
        // All is true for an empty name, so only the length check catches that one. Letters of any
        // script pass, such as "é", but spaces and underscores do not, nor do characters made of
        // two UTF-16 units.
        Check(
            alias.All(char.IsLetterOrDigit),
            $"Alias \"{alias}\" contains invalid characters.",
            GamerIdValidatorException.ValidatorReason.InvalidCharacters);
        // The count starts at 0, so no change passes until the cache file or an answer from
        // GetGamerId has supplied a greater one.
        Check(information.RemainingTries > 0, "Too many changes to Gamer Id.", GamerIdValidatorException.ValidatorReason.TooManyChanges);

        // The exception is created for each check, even one that holds, because it is an argument
        // of Require.
        static void Check(bool isRight, string message, GamerIdValidatorException.ValidatorReason reason) =>
            Require(isRight, message, new GamerIdValidatorException(reason));
    }

    [Validator]
    public static void ValidateGetGamerIds(GetGamerIdsBody body, IAccountInformation account)
    {
        // The player's own name comes through GetGamerId instead. An empty list passes both
        // checks.
        Require(!body.AccountIds.Contains(account.AccountId()), "Account Id list cannot contain the current user's account Id.");
        Require(body.AccountIds.Count <= MostIds, $"Account Id list cannot have more than than {MostIds} items.");
    }

    [Validator]
    public static void ValidateReportGamerId(ReportGamerIdBody body)
    {
        Require(!string.IsNullOrEmpty(body.OffenderGamerId), "An offender gamer Id must be provided.");
        // Also catches an id that was never set, which is 0.
        Require(body.OffenderAccountId >= 1, $"Offender account Id {body.OffenderAccountId} must be positive.");
        Require(!string.IsNullOrEmpty(body.Category), "A category must be provided.");
        // Null differs from "" and so passes, which keeps "nothing to add" in a single form.
        Require(body.AdditionalInfo != "", "An additional info can be null but can't be empty.");
        // The pattern does not match null, so null passes here as well; 500 characters pass and
        // 501 do not.
        Require(
            body.AdditionalInfo is not { Length: > LongestInformation },
            $"The additional info must have {LongestInformation} characters maximum.");
    }
}
