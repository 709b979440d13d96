namespace Kelvar;

/// <summary>What the interstitial popup is opened with.</summary>
/// <param name="UnseenInterstitials">Those that are due, in the order of showing.</param>
/// <param name="OnInterstitialPressed">The player has seen one; the flag tells whether its action is wanted.</param>
/// <param name="OnInterstitialExit">The popup goes away.</param>
/// <param name="FocusedInterstitial">The one to begin with.</param>
public sealed record InterstitialParameters(
    IReadOnlyList<IInterstitialEvent> UnseenInterstitials,
    Action<IInterstitialEvent, bool>? OnInterstitialPressed = null,
    Action? OnInterstitialExit = null,
    IInterstitialEvent? FocusedInterstitial = null);
