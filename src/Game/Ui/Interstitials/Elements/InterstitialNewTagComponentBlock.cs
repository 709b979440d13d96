namespace Kelvar;

/// <summary>Says that the content is new.</summary>
public sealed partial class InterstitialNewTagComponentBlock : ObjectComponentBlock, IInterstitialElement
{
    void IInterstitialElement.Show(InterstitialElementInfo info) => GameObject.Active = info.EventData.ShowNewTag;
}
