using Kelvar.Data.OnlineOptions;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>Tells that a mission is done. A tap leads to the lodge.</summary>
public sealed class MissionCompletedTopBannerHandler : TopBannerHandlerBase<GenericTopBannerView>
{
    public string TitleText { get; set; } = "";

    public string SubText { get; set; } = "";

    public override void OnShow()
    {
        _durationSeconds = OrvaneConfig.LoadedConfig?.MissionsConfig?.TopBannerDelay ?? 0;
        TopBannerView.Notification.AddOnPressAction(Follow);
        TopBannerView.Notification.OnShow(TitleText, SubText);
        base.OnShow();
    }

    /// <summary>Whoever has followed it needs it no longer.</summary>
    private void Follow()
    {
        MissionsView.TryOpen();
        Close();
    }
}
