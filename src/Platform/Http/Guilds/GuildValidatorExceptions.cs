namespace OmbrelNet.WebServices;

/// <summary>Tells apart what is wrong with a guild's name.</summary>
public sealed class GuildAliasValidatorException(GuildAliasValidatorException.ValidatorReason reason) : Exception(reason.ToString())
{
    public ValidatorReason Reason { get; } = reason;

    public enum ValidatorReason
    {
        TooSmall = 0,
        TooLong = 1,
        InvalidCharacters = 2,
        TooManySpaces = 3,
    }
}

/// <summary>Tells apart what is wrong with a guild's description.</summary>
public sealed class GuildDescriptionValidatorException(GuildDescriptionValidatorException.ValidatorReason reason)
    : Exception(reason.ToString())
{
    public ValidatorReason Reason { get; } = reason;

    public enum ValidatorReason
    {
        TooLong = 0,
        InvalidCharacters = 1,
        TooManySpaces = 2,
    }
}
