namespace Social;

/// <summary>Whether the player wants to read what another writes.</summary>
public sealed class ChatInfo(bool isMuted = false)
{
    /// <summary>Raised whenever the flag is set, also to what it was.</summary>
    public event Action<bool>? OnChanged;

    public bool IsMuted
    {
        get;
        set
        {
            field = value;
            OnChanged?.Invoke(value);
        }
    } = isMuted;
}
