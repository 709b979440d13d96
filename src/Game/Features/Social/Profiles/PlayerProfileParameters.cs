using Kelvar.Engine;

namespace Social;

/// <summary>What every profile is shown with.</summary>
public abstract class BasePlayerProfileParameters
{
    public required PlayerInfo PlayerInfo { get; init; }

    public bool HideGamerIdTag { get; init; }

    public required Action<long, Action<Sprite>> OnGetIcon { get; init; }

    public required Action<long, Action<Sprite>> OnGetGuildIcon { get; init; }
}

/// <summary>What the own profile is shown with.</summary>
public sealed class PlayerPrivateProfileParameters : BasePlayerProfileParameters
{
    public required Action OnChangeGamerId { get; init; }

    public required Action OnChangeGamerIcon { get; init; }
}

/// <summary>What the profile that others see is shown with.</summary>
public sealed class PublicProfileParameters : BasePlayerProfileParameters
{
    public required Action OnKick { get; init; }

    public required Action OnPromote { get; init; }

    public required Action OnMute { get; init; }

    public required Action OnUnmute { get; init; }

    public required Action OnReport { get; init; }
}

/// <summary>What the controller can do to the own profile.</summary>
public sealed record PlayerPrivateProfileBindings(Action Refresh);

/// <summary>What the controller can do to a public profile. Each section of the profile adds its share.</summary>
public sealed class PublicProfileBindings
{
    /// <summary>Whether the player leads the guild of the one who is shown.</summary>
    public Action<bool>? ShowKickPromote { get; set; }

    /// <summary>Whether the player can be muted or heard again, where the profile offers that.</summary>
    public Action<bool>? ShowMute { get; set; }

    /// <summary>Something about the player has changed.</summary>
    public Action? Refresh { get; set; }
}
