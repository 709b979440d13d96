/*
 * Puts the player's notification counts on the five tabs. An update of the counts redraws all the
 * badges through RefreshNotifications, while two navigation events redraw only the roster or the
 * market with an extra amount. No count is kept here: each call reads Counts again and overwrites
 * what the badge showed.
 */
using Kelvar.Data;
using Zodireru.Mvc;

namespace Kelvar;

/// <content>The badges of the tabs. Roster and market keep quiet until the player has come far enough to know them.</content>
public sealed partial class ZazAvadadBottomBar
{
    private static NotificationModel Counts => ApplicationFacade.GetModel<NotificationModel>();

    private static bool HasWonInFirstRegion(int chapterIndex, int nodeIndex) =>
        ApplicationFacade.GetModel<ExplorationModelV2>().HasReachedNode(ExplorationMode.Normal, 1, chapterIndex, nodeIndex, NodeState.BattleWon);

    private static void ShowCapped(CountBadge badge, int count) => badge.Show(count, isRed: true, NotificationModel.GetDisplayedNotificationValue(count));

    private void ConnectBadges()
    {
        _connections.Connect(ApplicationFacade.GetEventBus<NotificationEventBus>().NotificationBadgesUpdated, RefreshNotifications);
        _connections.Connect(NavigationEvents.SetAddedRosterNotificationCount, ShowRosterNotification);
        _connections.Connect(NavigationEvents.SetAddedMarketNotificationCount, ShowMarketNotification);
    }

    private void RefreshNotifications()
    {
        // Zero drops an increment shown earlier, which the counts may contain by now.
        ShowRosterNotification(0);
        ShowMarketNotification(0);
        ShowCapped(_guildTab.Badge, Counts.GuildTabCount);
        ShowCapped(_arenaTab.Badge, Counts.ArenaTabCount);
        _homeTab.Badge.ShowCounts(Counts.HomeRedBadgeCount, Counts.HomeGreenBadgeCount);
    }

    /// <param name="withIncrement">What has flown in and isn't counted yet.</param>
    private void ShowRosterNotification(int withIncrement)
    {
        // An increment replaces the last one: with a red count of 3, an event with 2 shows 5 and a
        // following one with 1 shows 4. Until the battle is won, even an increment shows nothing.
        var (red, green) = HasWonInFirstRegion(chapterIndex: 0, nodeIndex: 3)
            ? (withIncrement + Counts.RosterRedBadgeCount, Counts.RosterGreenBadgeCount)
            : (0, 0);
        _dragonsTab.Badge.ShowCounts(red, green);
    }

    private void ShowMarketNotification(int withIncrement)
    {
        var isLearning = ApplicationFacade.GetModel<TutorialsModel>().IsInBasicTutorial();
        // The basic tutorial mutes only the green count; the red one still shows.
        var (red, green) = HasWonInFirstRegion(chapterIndex: 1, nodeIndex: 0)
            ? (withIncrement + Counts.MarketRedBadgeCount, isLearning ? 0 : Counts.MarketGreenBadgeCount)
            : (0, 0);
        _marketTab.Badge.ShowCounts(red, green);
    }
}
