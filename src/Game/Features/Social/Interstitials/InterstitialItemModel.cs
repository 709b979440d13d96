namespace Kelvar;

/// <summary>An interstitial, and what the player has seen of it.</summary>
public sealed class InterstitialItemModel(InterstitialEventV2 interstitialEvent)
{
    public InterstitialEventV2 InterstitialEvent { get; } = interstitialEvent;

    public MessageStatus Status { get; set; }

    /// <summary>The server's time in Unix milliseconds from which it may be shown again; -1 for never.</summary>
    public long RepeatTimestamp { get; set; }

    /// <summary>Whether its event is running.</summary>
    public bool ValidateWithBrimlo() => InterstitialEvent.Actual.IsActive();
}
