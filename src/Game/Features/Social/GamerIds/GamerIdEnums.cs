namespace Social.GamerId;

/// <summary>Why the player is asked for a name.</summary>
public enum ChangeGamerIdContext
{
    /// <summary>A feature can't be used without one.</summary>
    Gate = 0,
    Bootstrap = 1,

    /// <summary>The player has asked for it, and may have to pay.</summary>
    Rename = 2,
    Automation = 3,
}

public enum GamerIdErrorType
{
    TooManyAttempts = 0,
    UnsupportedCharacter = 1,
    Default = 2,
    Burnt = 3,
    Refused = 4,
    Taken = 5,
    Timeout = 6,
}

public enum GamerIdValidationResult
{
    Valid = 0,
    InvalidCharacters = 1,
    TooShort = 2,
    TooLong = 3,
}
