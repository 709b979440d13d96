using Zodireru.Navigation;

namespace Kelvar.Desktop.Gallery;

/// <summary>A banner as a finished quest would show it.</summary>
internal sealed class SampleBannerHandler : TopBannerHandlerBase<GenericTopBannerView>
{
    public override void OnShow()
    {
        TopBannerView.Notification.OnShow("Quest finished", "Your dragons are back with 300 fish.");
        _durationSeconds = 3;
        base.OnShow();
    }
}
