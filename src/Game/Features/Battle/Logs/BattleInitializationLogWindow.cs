/*
 * Puts the player's team on page 0 and the waves after it, both in the titles and in the lookup,
 * so page 3 shows Enemies[2]. The two must keep the same order.
 */
using Kelvar.Engine;

namespace Kelvar.Battle;

/// <summary>The numbers with which the team and each wave begin.</summary>
public sealed partial class BattleInitializationLogWindow : BattlePagedLogWindow
{
    [Authored] private TeamInitializationLogView _dragonsPanel;

    protected override List<string> GetPageTitles()
    {
        List<string> titles = ["Player"];
        BattleLogsUtils.AddWavePageTitles(titles, Battle.Model);
        return titles;
    }

    protected override int GetInitialPageIndex() => PageSelector.CurrentlySelectedPage;

    protected override void UpdateViewForPage(int pageIndex) =>
        _dragonsPanel.UpdateViews(pageIndex == 0 ? PlayerTeam : Enemies[pageIndex - 1], pageIndex);
}
