/*
 * Fills the log windows from the running battle and its BattleLogManager whenever they are
 * enabled. In a paged window, opening and both arrows go through Select, which asks the subclass
 * for its titles, settles the page and lets UpdateViewForPage fill the tables. TeamLogView gets
 * rows of a title and a function, and makes one text of the titles and one for each dragon. Titles
 * and values meet only by their line, so both must come from the same rows.
 */
using System.Globalization;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar.Battle;

/// <summary>A window of tables, with a page for each wave.</summary>
public abstract partial class BattlePagedLogWindow : Component
{
    [Authored] private Label _pageTitleLabel;

    protected static BattleManager Battle => ApplicationFacade.GetManager<BattleManager>();

    protected int CurrentlySelectedPage { get; private set; }

    public void OnPrevious() => Select(CurrentlySelectedPage - 1);

    public void OnNext() => Select(CurrentlySelectedPage + 1);

    protected abstract List<string> GetPageTitles();

    protected abstract int GetInitialPageIndex();

    protected abstract void UpdateViewForPage(int pageIndex);

    protected override void OnEnabled() => Select(GetInitialPageIndex());

    private void Select(int page)
    {
        var titles = GetPageTitles();
        // Stops at either end instead of going round: with 3 titles, page 3 becomes 2 and -1
        // becomes 0. There must be at least one title, because Math.Clamp throws when the upper
        // bound is below the lower.
        CurrentlySelectedPage = Math.Clamp(page, 0, titles.Count - 1);
        _pageTitleLabel.Text = titles[CurrentlySelectedPage];
        UpdateViewForPage(CurrentlySelectedPage);
    }
}

/// <summary>The numbers with which the team and each wave begin.</summary>
public sealed partial class BattleInitializationLogWindow : BattlePagedLogWindow
{
    [Authored] private TeamLogView _dragonsPanel;

    protected override List<string> GetPageTitles() => ["Player", .. BattleLogsUtils.GetWavePageTitles(Battle.Model)];

    /// <summary>
    /// Reopens on the page that was last seen, which is 0 the first time.
    /// </summary>
    protected override int GetInitialPageIndex() => CurrentlySelectedPage;

    /// <summary>
    /// Page 0 is the team, so the waves are shifted by one: page 2 shows wave data 1.
    /// </summary>
    protected override void UpdateViewForPage(int pageIndex) => _dragonsPanel.UpdateViews(
        pageIndex == 0 ? Battle.BattleSystem.AllPlayerDragons.ConvertAll(static dragon => dragon.Data) : Battle.Model.GetWaveData(pageIndex - 1).Dragons,
        [.. BattleInitializationLog.Rows, ("Power Rating", static dragon => dragon.GetPowerRating())]);
}

/// <summary>What both sides have done in each wave.</summary>
public sealed partial class BattleSummaryLogWindow : BattlePagedLogWindow
{
    [Authored] private TeamLogView _enemiesPanel;
    [Authored] private TeamLogView _alliesPanel;

    protected override List<string> GetPageTitles() => [.. BattleLogsUtils.GetWavePageTitles(Battle.Model)];

    protected override int GetInitialPageIndex() => Battle.BattleSystem.CurrentWave;

    protected override void UpdateViewForPage(int pageIndex)
    {
        // Pages and summaries share their index here, with no page for the team before them.
        // BattleSummary is null unless logs were enabled when the battle began.
        var wave = ApplicationFacade.GetManager<BattleLogManager>().BattleSummary!.Summaries[pageIndex];
        _enemiesPanel.UpdateViews(wave.EnemiesStats, BattleDragonLogs.Rows);
        _alliesPanel.UpdateViews(wave.AlliesStats, BattleDragonLogs.Rows);
    }
}

/// <summary>The battle line by line.</summary>
public sealed partial class BattleCombatLogWindow : Component
{
    [Authored] private RectTransform _scrollViewContent;
    [Authored] private Label _itemPrefab;

    /// <summary>
    /// Index of the first line without a label. It is kept while the window is closed, so no line
    /// is added twice.
    /// </summary>
    private int _shown;

    protected override void OnEnabled()
    {
        for (var lines = ApplicationFacade.GetManager<BattleLogManager>().CombatLog!.Logs; _shown < lines.Count; _shown++)
        {
            _itemPrefab.Instantiate(_scrollViewContent).Text = lines[_shown];
        }
    }
}

/// <summary>A table with a column for each dragon.</summary>
public sealed partial class TeamLogView : Component
{
    [Authored] private Label _titles;
    [Authored] private List<Label> _logsViews = [];

    public void UpdateViews<T>(List<T> dragons, (string Title, Func<T, object?> Value)[] rows)
    {
        _titles.Text = string.Join('\n', rows.Select(static row => row.Title));
        foreach (var (index, column) in _logsViews.Index())
        {
            // Labels beyond the last dragon are emptied, or they would keep the text of the page
            // before: 2 dragons in 3 columns leave the third blank. An empty value becomes "-",
            // which keeps its line level with its title.
            column.Text = index < dragons.Count
                ? string.Join('\n', rows.Select(row => Shorten(Convert.ToString(row.Value(dragons[index]), CultureInfo.InvariantCulture))))
                : "";
        }
    }

    /// <summary>The first part of an id is enough to tell the dragons apart.</summary>
    private static string Shorten(string? value) => string.IsNullOrEmpty(value) ? "-" : value.Split('_')[0];
}
