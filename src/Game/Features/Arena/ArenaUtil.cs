using Zodireru.Mvc;

namespace Kelvar;

/// <summary>What everyone who shows the arena asks about it.</summary>
public static class ArenaUtil
{
    /// <summary>The best of the season before, until the player has entered the new one.</summary>
    public static List<ArenaLeaderboardEntryData> GetCorrectLeaderboard()
    {
        var arena = ApplicationFacade.GetModel<ArenaModel>();
        var looksBack = arena.GetSeasonState() is ArenaSeasonState.Invalid or ArenaSeasonState.Unclaimed
            && ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp < arena.SeasonData.SeasonDownTime;
        return (looksBack ? arena.PreviousSeasonData : arena.SeasonData).TopPlayers;
    }
}
