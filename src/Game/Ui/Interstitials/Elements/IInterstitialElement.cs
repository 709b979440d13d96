namespace Kelvar;

/// <summary>A part of the interstitial popup that fills itself from the interstitial shown.</summary>
public interface IInterstitialElement
{
    void Show();

    /// <summary>An element for which the interstitial has nothing stays hidden.</summary>
    void Show(InterstitialElementInfo info);

    void HideAndReset();
}
