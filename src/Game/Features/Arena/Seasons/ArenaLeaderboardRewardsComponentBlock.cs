/*
 * Builds the list of season rewards in a scroll view. Show adds a row for each rank bracket, then
 * a splitter, then the league rows, and keeps every row in a list beside the container. That list
 * gives the scroll position, so ResetState empties both together.
 */
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The rewards of a season, by rank and then by standing, opened at the first row that applies to the player.</summary>
public sealed partial class ArenaLeaderboardRewardsComponentBlock : ComponentBlockBase
{
    private readonly List<ArenaSeasonRewardPanel> _rows = [];

    [Authored] private ArenaSeasonRewardPanel _rowTemplate;
    [Authored] private GameObject _splitterTemplate;
    [Authored] private RectTransform _container;
    [Authored] private ScrollView _scroll;

    public void Show(List<ArenaLeaderboardData> rankRewards, List<ArenaSeasonRewardData> leagueRewards)
    {
        Show();
        foreach (var (index, ranks) in rankRewards.Index())
        {
            AddRow().Initialize(ranks, index == 0 ? 0 : rankRewards[index - 1].Rank);
        }

        _splitterTemplate.Instantiate(_container, active: leagueRewards.Count > 0);
        foreach (var league in leagueRewards.Skip(1).Reverse().Where(static league => !string.IsNullOrEmpty(league.RewardGuid)))
        {
            AddRow().Initialize(league);
        }

        _container.RebuildLayout();
        // 1 is the top. With 7 rows and the fourth highlighted it is 1 - 3/6 = 0.5; no highlighted
        // row counts as the first, and a single row divides by 1, not 0.
        _scroll.VerticalNormalizedPosition = 1 - ((float)Math.Max(_rows.FindIndex(static row => row.Highlighted), 0) / Math.Max(_rows.Count - 1, 1));
    }

    public override void ResetState()
    {
        _rows.Clear();
        _container.DestroyChildren();
    }

    private ArenaSeasonRewardPanel AddRow()
    {
        _rows.Add(_rowTemplate.Instantiate(_container));
        return _rows[^1];
    }
}
