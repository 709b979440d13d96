namespace Social;

public enum PresenceState
{
    Offline = 0,
    Online = 1,
}

/// <summary>Whether a player is in the game just now.</summary>
public sealed class PresenceInfo(PresenceState state = PresenceState.Offline)
{
    /// <summary>Raised whenever the state is set, also to what it was.</summary>
    public event Action<PresenceState>? OnChanged;

    public PresenceState State
    {
        get;
        set
        {
            field = value;
            OnChanged?.Invoke(value);
        }
    } = state;
}
