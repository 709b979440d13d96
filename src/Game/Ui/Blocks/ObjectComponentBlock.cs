using Kelvar.Engine;

namespace Kelvar;

/// <summary>An object that is only shown or hidden.</summary>
public partial class ObjectComponentBlock : ComponentBlockBase, IInterstitialElement
{
    void IInterstitialElement.Show(InterstitialElementInfo info) => Show();

    public override void ResetState()
    {
    }
}

/// <summary>An object into which others put their content. What they leave there doesn't show up in the next popup.</summary>
public sealed partial class AnchorComponentBlock : ObjectComponentBlock
{
    [Authored]
    public RectTransform Anchor { get; set; }

    public override void ResetState() => Anchor.DestroyChildren();
}
