using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>Lets the meter slide in and grow by what a draw has added.</summary>
public sealed class DraftMeterTopBannerHandler : TopBannerHandlerBase<DraftTopBannerView>
{
    public int PreviousPoints { get; set; }

    public override void OnShow()
    {
        _durationSeconds = (float)(OrvaneConfig.LoadedConfig?.MissionsConfig?.TopBannerDelay ?? 0);
        TopBannerView.Notification.OnShow(PreviousPoints);
        base.OnShow();
    }
}

/// <summary>The banner that is nothing but the meter.</summary>
public sealed class DraftTopBannerView : TopBannerViewBase<DraftNotificationComponentBlock>;

/// <summary>Carries the meter in its banner.</summary>
public sealed partial class DraftNotificationComponentBlock : NotificationComponentBlock
{
    [Authored] private DraftMeterPanel _panel;

    public void OnShow(int previousPoints)
    {
        OnShow();
        _panel.Setup(previousPoints, asTopBanner: true);
    }

    public override void ResetState()
    {
        _panel.Clear();
        base.ResetState();
    }
}
