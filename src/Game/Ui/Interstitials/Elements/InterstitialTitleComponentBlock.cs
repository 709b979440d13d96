/*
 * Shows the title from its localization key, without the null check of the subtitle.
 */
namespace Kelvar;

/// <summary>The title of the interstitial.</summary>
public sealed partial class InterstitialTitleComponentBlock : TextComponentBlock, IInterstitialElement
{
    public void Show(InterstitialElementInfo info) => ShowWithLocalization(info.EventData.TitleLocalizationId);
}
