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

    public override void ResetState()
    {
        foreach (var image in _bannerImages)
        {
            image.HideAndReset();
        }
    }
}
