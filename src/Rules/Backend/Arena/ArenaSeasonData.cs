using Kelvar.Data.OnlineOptions;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>A season of the arena. Times are Unix milliseconds.</summary>
public sealed class ArenaSeasonData
{
    [SfcParameter("seasonStart")] public long SeasonStart { get; set; }
    [SfcParameter("seasonEnd")] public long SeasonEnd { get; set; }

    /// <summary>From here to the end no battles are fought.</summary>
    [SfcParameter("seasonDownTime")] public long SeasonDownTime { get; set; }

    [SfcParameter("leaderboardId")] public int LeaderboardId { get; set; }
    [SfcParameter("topPlayers")] public List<ArenaLeaderboardEntryData> TopPlayers { get; set; } = [];

    /// <summary>From here on no new battle begins, so that those under way can end in time.</summary>
    public long GetGameDowntime(ArenaConfig? rules) => SeasonDownTime - ((rules?.EndBattleDelayAtSeasonEnd ?? 0) * TimeSpan.MillisecondsPerMinute);
}

public sealed class ArenaLeaderboardEntryData
{
    [SfcParameter("entityId")] public long Id { get; set; }
    [SfcParameter("leaderboardScore")] public long Score { get; set; }

    /// <summary>Counts from 1.</summary>
    [SfcParameter("leaderboardRank")] public long Rank { get; set; }
}
