/*
 * Holds the rules for single guild values: alias, description, guild id, icon id and location
 * code. Each method passes a condition and a message to Require; the alias and description checks
 * go through a local Check that adds an exception carrying the reason. Their tests run in a fixed
 * order, so a text with several faults is reported for the first one.
 */
using System.Text.RegularExpressions;
using static OmbrelNet.WebServices.ValidatorHelper;

namespace OmbrelNet.WebServices;

public static partial class GuildValidators
{
    private const int ShortestAlias = 5;
    private const int LongestAlias = 25;
    private const int LongestDescription = 140;

    /// <summary>The greatest number that every reader of JSON keeps exactly.</summary>
    private const long GreatestIconId = (1L << 53) - 1;

    /// <summary>
    /// Matches a forbidden character, so a match means the alias is bad. Only ASCII letters, digits
    /// and the space are let through.
    /// </summary>
    [GeneratedRegex("[^0-9A-Za-z ]")]
    public static partial Regex AliasRegex { get; }

    /// <summary>
    /// Finds spaces at the start, at the end, or two or more in a row: "Night Owls" has no match,
    /// "Night  Owls" has one.
    /// </summary>
    [GeneratedRegex("^ +| +$| {2,}")]
    public static partial Regex SpacesRegex { get; }

    /// <summary>
    /// The hyphen is escaped because a bare one between the comma and the dot would be read as a
    /// range.
    /// </summary>
    [GeneratedRegex("""[^0-9A-Za-z !"#'()*+,\-./:;?@àèìòùÀÈÌÒÙáéíóúýÁÉÍÓÚÝâêîôûÂÊÎÔÛ]""")]
    public static partial Regex DescriptionRegex { get; }

    public static void IsAliasValid(string? guildAlias)
    {
        // Must come first: the later tests use the alias as not null.
        Check(!string.IsNullOrEmpty(guildAlias), "Guild alias is null or empty.", GuildAliasValidatorException.ValidatorReason.TooSmall);
        Check(
            !AliasRegex.IsMatch(guildAlias!),
            $"Guild alias \"{guildAlias}\" has invalid characters.",
            GuildAliasValidatorException.ValidatorReason.InvalidCharacters);
        Check(
            !SpacesRegex.IsMatch(guildAlias!),
            $"Guild alias \"{guildAlias}\" has too many spaces.",
            GuildAliasValidatorException.ValidatorReason.TooManySpaces);
        Check(
            guildAlias!.Length >= ShortestAlias,
            $"Guild alias \"{guildAlias}\" is too short, minimum is {ShortestAlias}.",
            GuildAliasValidatorException.ValidatorReason.TooSmall);
        Check(
            guildAlias.Length <= LongestAlias,
            $"Guild alias \"{guildAlias}\" is too long, maximum is {LongestAlias}.",
            GuildAliasValidatorException.ValidatorReason.TooLong);

        static void Check(bool isRight, string message, GuildAliasValidatorException.ValidatorReason reason) =>
            Require(isRight, message, new GuildAliasValidatorException(reason));
    }

    /// <summary>A guild needs no description.</summary>
    public static void IsDescriptionValid(string? guildDescription)
    {
        // Null is treated as an empty text, which passes all three tests.
        var text = guildDescription ?? "";
        Check(
            !DescriptionRegex.IsMatch(text),
            $"Guild description \"{text}\" has invalid characters.",
            GuildDescriptionValidatorException.ValidatorReason.InvalidCharacters);
        Check(
            !SpacesRegex.IsMatch(text),
            $"Guild description \"{text}\" has too many spaces.",
            GuildDescriptionValidatorException.ValidatorReason.TooManySpaces);
        Check(
            text.Length <= LongestDescription,
            $"Guild description \"{text}\" is too long, maximum is {LongestDescription}.",
            GuildDescriptionValidatorException.ValidatorReason.TooLong);

        static void Check(bool isRight, string message, GuildDescriptionValidatorException.ValidatorReason reason) =>
            Require(isRight, message, new GuildDescriptionValidatorException(reason));
    }

    public static void IsGuildIdValid(long guildId) => Require(guildId >= 1, $"Guild Id {guildId} is invalid.");

    /// <summary>
    /// Zero is allowed here, unlike for guild ids. The upper end is 9007199254740991.
    /// </summary>
    public static void IsIconIdValid(long guildIconId) => Require(
        guildIconId is >= 0 and <= GreatestIconId, $"A valid guild icon Id between 0 to {GreatestIconId} must be provided.");

    /// <summary>
    /// Null or empty means no location and is accepted; "FRA" passes and "FR" does not.
    /// </summary>
    public static void IsLocationCodeValid(string? guildLocationCode) => Require(
        string.IsNullOrEmpty(guildLocationCode) || guildLocationCode.Length == 3,
        "A valid guild location code must be exactly 3 characters.");
}
