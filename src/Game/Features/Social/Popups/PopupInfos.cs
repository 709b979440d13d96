namespace Social;

/// <summary>Something that takes a while. Here as in the other popups, a key wins over its text.</summary>
public sealed record ActionPopupInfo
{
    public string? MessageLocalizationKey { get; init; }
    public string? MessageText { get; init; }
    public string? ButtonLocalizationKey { get; init; }
    public string? ButtonText { get; init; }

    /// <summary>Calls back with the key of the message that tells its outcome.</summary>
    public Action<Action<string>>? Action { get; init; }
}

/// <summary>A message with one button.</summary>
public sealed record ConfirmationPopupInfo
{
    /// <summary>The name of a drawing that shows what it is about.</summary>
    public string? Illustration { get; init; }

    public string? TitleLocalizationKey { get; init; }
    public string? TitleText { get; init; }
    public string? MessageLocalizationKey { get; init; }
    public string? MessageText { get; init; }
    public string? ButtonLocalizationKey { get; init; }
    public string? ButtonText { get; init; }
    public bool ShowClose { get; init; }

    /// <summary>Whether the player gives something up when he agrees.</summary>
    public bool IsLoss { get; init; }
}

/// <summary>A question with two answers.</summary>
public sealed record YesNoPopupInfo
{
    /// <summary>The name of a drawing that shows what it is about.</summary>
    public string? Illustration { get; init; }

    public string? TitleLocalizationKey { get; init; }
    public string? TitleText { get; init; }
    public string? MessageLocalizationKey { get; init; }
    public string? MessageText { get; init; }
    public string? ConfirmButtonLocalizationKey { get; init; }
    public string? ConfirmButtonText { get; init; }
    public string? CancelButtonLocalizationKey { get; init; }
    public string? CancelButtonText { get; init; }
}
