namespace Social.GamerId;

/// <summary>Whom either popup calls in which a name is chosen.</summary>
public abstract record ChangeGamerIdBaseParameters
{
    public required Action OnConfirm { get; init; }

    /// <summary>The popup has gone, for whatever reason.</summary>
    public required Action OnClose { get; init; }
    public required Func<bool> CanClose { get; init; }
}

public sealed record ChangeGamerIdParameters : ChangeGamerIdBaseParameters
{
    public required string DefaultInputText { get; init; }

    /// <summary>Of what stands in the field while it is empty.</summary>
    public required string DefaultInputLocalizationKey { get; init; }
    public required Action<string> OnInput { get; init; }
    public bool InputAutoFocus { get; init; }
}

public sealed record ChangeGamerIdCoppaParameters : ChangeGamerIdBaseParameters
{
    public required Action OnReroll { get; init; }
}
