using Kelvar.Engine;

namespace Kelvar;

/// <summary>The title of the interstitial.</summary>
public sealed partial class InterstitialTitleComponentBlock : TextComponentBlock, IInterstitialElement
{
    public void Show(InterstitialElementInfo info) => ShowWithLocalization(info.EventData.TitleLocalizationId);
}

/// <summary>Its subtitle, if it has one.</summary>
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

/// <summary>What it is about, if it says so.</summary>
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

/// <summary>Says that the content is new.</summary>
public sealed partial class InterstitialNewTagComponentBlock : ObjectComponentBlock, IInterstitialElement
{
    void IInterstitialElement.Show(InterstitialElementInfo info) => GameObject.Active = info.EventData.ShowNewTag;
}
