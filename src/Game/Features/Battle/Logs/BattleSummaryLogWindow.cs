/*
 * Gives the page number to both panels as the wave: it picks the enemies of that wave, while the
 * allies stay the same list and only their logs change.
 */
using Kelvar.Engine;

namespace Kelvar.Battle;

/// <summary>What both sides have done in each wave.</summary>
public sealed partial class BattleSummaryLogWindow : BattlePagedLogWindow
{
    [Authored] private TeamSummaryLogView _enemiesPanel;
    [Authored] private TeamSummaryLogView _alliesPanel;

    protected override List<string> GetPageTitles()
    {
        List<string> titles = [];
        BattleLogsUtils.AddWavePageTitles(titles, Battle.Model);
        return titles;
    }

    protected override int GetInitialPageIndex() => Battle.BattleSystem.CurrentWave;

    protected override void UpdateViewForPage(int pageIndex)
    {
        // There must be no more titles than waves, or this index runs past the end.
        _enemiesPanel.UpdateViews(Enemies[pageIndex], pageIndex);
        _alliesPanel.UpdateViews(PlayerTeam, pageIndex);
    }
}
