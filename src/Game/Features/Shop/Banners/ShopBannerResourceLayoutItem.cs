using Kelvar.Engine;

namespace Kelvar;

/// <summary>The place of one reward on the banner of an offer.</summary>
public sealed partial class ShopBannerResourceLayoutItem : Component
{
    [Authored]
    public Label AmountText { get; set; }

    [Authored]
    public Picture ResourceIconImage { get; set; }

    /// <summary>For a reward that is no resource.</summary>
    [Authored]
    public RectTransform? CardAnchor { get; set; }
}
