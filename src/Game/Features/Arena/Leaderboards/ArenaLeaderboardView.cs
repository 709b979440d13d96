/*
 * Shows up to 200 players of the season and a countdown to the next refresh of the list. Both are
 * filled on entering, on regaining focus and whenever SeasonUpdated is raised, until leaving or
 * destruction ends the connection.
 */
using System.Collections;
using Kelvar.Core;
using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>The best players of the season. It opens where the player stands, or at the top if he isn't among them.</summary>
public sealed partial class ArenaLeaderboardView : NavigationView
{
    private const int MostRows = 200;

    private readonly BusConnections _connections = new();

    [Authored] private TimerComponent _refreshTimer;
    [Authored] private ArenaLeaderboardGroupPanel _group;

    public override IEnumerator OnEnterView()
    {
        _connections.Connect(ApplicationFacade.GetEventBus<ArenaEventBus>().SeasonUpdated, Refresh);
        // OnGainFocus isn't an iterator, so its body runs right here and the rows are in place
        // before the scrolling, which needs the player's row. Regaining focus later fills them
        // again without scrolling to him.
        var entered = OnGainFocus();
        _group.ScrollToPlayer();
        return entered;
    }

    public override IEnumerator OnGainFocus()
    {
        ArenaUtil.SetBars(ZazAvadadTopBar.Layout.AllBasic, ButtonLayout.SimpleCloseButton);
        Refresh();
        return End();
    }

    public override IEnumerator OnLeaveView()
    {
        _connections.Dispose();
        _group.Clear();
        return End();
    }

    public void OnRewardButtonPressed() => ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<ArenaLeaderboardRewardsPopupHandler>(out _);

    protected override void OnDestroyed() => _connections.Dispose();

    private void Refresh()
    {
        FillLeaderboard();
        SetupRefreshTime();
    }

    private void FillLeaderboard() => _group.Show(ArenaUtil.GetLeaderboardToShow(MostRows).Take(MostRows));

    private void SetupRefreshTime()
    {
        var arena = ApplicationFacade.GetModel<ArenaModel>();
        // Outside an active season the countdown gets 0 in place of a refresh time.
        ArenaUtil.CountDown(_refreshTimer, "global_arena_leaderboard_refresh", arena.GetSeasonState() == ArenaSeasonState.Active ? arena.NextLeaderboardRefresh : 0, TimerComponent.JustGo);
    }
}
