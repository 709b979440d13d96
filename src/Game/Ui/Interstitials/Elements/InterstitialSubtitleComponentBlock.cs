namespace Kelvar;

/// <summary>The subtitle of the interstitial, if it has one.</summary>
public sealed partial class InterstitialSubtitleComponentBlock : TextComponentBlock, IInterstitialElement
{
    public void Show(InterstitialElementInfo info)
    {
        if (info.EventData.SubtitleLocalizationId is { } key)
        {
            ShowWithLocalization(key);
        }
    }
}
