namespace Kelvar;

/// <summary>What the interstitial is about, if it says so.</summary>
public sealed partial class InterstitialMessageComponentBlock : TextComponentBlock, IInterstitialElement
{
    public void Show(InterstitialElementInfo info)
    {
        if (info.EventData.DescriptionLocalizationId is { } key)
        {
            ShowWithLocalization(key);
        }
    }
}
