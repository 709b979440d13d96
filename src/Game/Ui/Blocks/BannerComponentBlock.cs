/*
 * Colours a set of images alike, from a given colour or one looked up by dragon class, then
 * activates the block.
 */
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>A banner that takes one colour as a whole.</summary>
public sealed partial class BannerComponentBlock : ComponentBlockBase
{
    [Authored] private ImageComponentBlock[] _bannerImages = [];

    public void Show(Color color)
    {
        foreach (var image in _bannerImages)
        {
            image.ShowWithColor(color);
        }

        Show();
    }

    public void Show(DragonClass classType) => Show(Swatches.DragonClasses.GetBannerBackground(classType));

    /// <summary>
    /// Hides the images too, but leaves the banner's own object active.
    /// </summary>
    public override void ResetState() => HideAndReset([.. _bannerImages]);
}
