namespace Social.GamerId;

/// <summary>What can be done to either popup in which a name is chosen.</summary>
public abstract record ChangeGamerIdBaseBindings
{
    public required Action<bool> EnableSpinner { get; init; }
    public required Action<bool> EnableConfirm { get; init; }
    public required Action<bool> ShowCloseButton { get; init; }
    public required Action Close { get; init; }
}

/// <summary>The popup in which a name is typed.</summary>
public sealed record ChangeGamerIdBindings : ChangeGamerIdBaseBindings
{
    public required Action<string> SetInput { get; init; }

    /// <summary>Takes the key of the text.</summary>
    public required Action<string> ShowWarning { get; init; }
    public required Action HideWarning { get; init; }
}

/// <summary>The popup in which a name is drawn.</summary>
public sealed record ChangeGamerIdCoppaBindings : ChangeGamerIdBaseBindings
{
    /// <summary>Takes the adjective and the noun.</summary>
    public required Action<string, string> SetName { get; init; }
}
