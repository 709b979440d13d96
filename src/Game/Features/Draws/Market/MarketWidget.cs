using Kelvar.Engine;
using Kelvar.Navigation;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The sign over the market tab: how long a trust event lasts, a video that pays for a draw, or the time until the free one.</summary>
public sealed partial class MarketWidget : Component
{
    [Authored] private GameObject _videoPanel;
    [Authored] private TimerComponent _timer;
    [Authored] private GameObject _trustSign;
    [Authored] private GameObject _clock;

    /// <summary>Says what the time is for.</summary>
    [Authored] private Label _what;

    public void Refresh()
    {
        var (screens, counts) = (ApplicationFacade.GetModel<KelvarNavigationModel>(), ApplicationFacade.GetModel<NotificationModel>());
        var mayShow = screens.CurrentView is HomeView or RootExplorationView;
        var isTrust = mayShow && counts.IsMarketTrustEvent;
        var isQuiet = mayShow && !isTrust && counts.MarketRedBadgeCount + counts.MarketGreenBadgeCount == 0;
        _videoPanel.Active = isQuiet && ShopUtil.IsFreeDraftVideoReady() && !ApplicationFacade.GetModel<TutorialsModel>().IsTutorialActive();

        var left = isTrust ? ShopUtil.GetSoonestEndingTrustEventTimeRemaining() : isQuiet && !_videoPanel.Active ? ShopUtil.GetFreeGachaTimeRemaining() : 0;
        (_trustSign.Active, _clock.Active) = (isTrust, !isTrust);
        _what.Text = Localization.Get(isTrust ? "market_widget_hearts" : "market_widget_free");
        _timer.SetTime(left * TimeModel.MsToSeconds, ApplicationFacade.GetEventBus<NotificationEventBus>().RefreshNotificationBadges.Invoke);
    }
}
