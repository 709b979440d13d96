using Kelvar.Engine;

namespace Kelvar;

/// <summary>A notice that is complete as it was authored, and is only shown or hidden.</summary>
public sealed partial class TopBannerComponentBlock : ComponentBlockBase
{
    [Authored] private GameObject _topBanner;

    public void ShowNotification()
    {
        _topBanner.Active = true;
        Show();
    }

    public override void ResetState()
    {
    }
}
