namespace Kelvar;

/// <summary>What the interstitial popup is opened with.</summary>
/// <param name="InterstitialModel">Knows those that are due.</param>
/// <param name="OnInterstitialPressed">The player has seen one; the flag tells whether its action is wanted.</param>
/// <param name="OnInterstitialExit">The popup goes away.</param>
/// <param name="FocusedInterstitial">The one to begin with.</param>
public sealed record InterstitialParameters(
    InterstitialModel InterstitialModel,
    Action<InterstitialItemModel, bool>? OnInterstitialPressed = null,
    Action? OnInterstitialExit = null,
    InterstitialItemModel? FocusedInterstitial = null);
