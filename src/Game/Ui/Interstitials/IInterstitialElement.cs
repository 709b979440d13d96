namespace Kelvar;

/// <summary>A part of the interstitial popup that fills itself from the interstitial shown.</summary>
public interface IInterstitialElement
{
    void Show(InterstitialElementInfo info);

    void HideAndReset();
}

/// <summary>What an element can show and do.</summary>
public readonly record struct InterstitialElementInfo(IInterstitialEvent EventData, Action OnInterstitialButton);
