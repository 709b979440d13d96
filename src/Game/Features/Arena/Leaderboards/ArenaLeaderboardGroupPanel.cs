using Social;

namespace Kelvar;

/// <summary>One row of a leaderboard. Ranks count from 1.</summary>
public sealed record ArenaLeaderboardPlayerEntryData(PlayerInfo PlayerInfo, long Score, long Rank);

/// <summary>The rows of a leaderboard, each of which opens its player's profile.</summary>
public sealed partial class ArenaLeaderboardGroupPanel : ScrollableGroupPanel<ArenaLeaderboardPlayerEntryPanel, ArenaLeaderboardPlayerEntryData>
{
    private int _ownRow = -1;

    public static void ShowProfile(PlayerInfo player) => SocialManager.Instance.GetEventBus<PlayerProfileEventBus>().ShowPlayerPublicProfileView.Invoke(player, true);

    public void Show(IEnumerable<ArenaLeaderboardEntryData> entries)
    {
        SetCallback(static row => ShowProfile(row.PlayerInfo));
        var rows = entries.Select(static entry => new ArenaLeaderboardPlayerEntryData(PlayerInfo.GetPlayer(entry.Id), entry.Score, entry.Rank)).ToList();
        _ownRow = rows.FindIndex(static row => AccountUtil.GetIsPlayer(row.PlayerInfo.AccountId));
        Fill(rows);
    }

    public void ScrollToPlayer() => ScrollTo(Math.Max(_ownRow, 0));
}
