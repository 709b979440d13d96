namespace Kelvar.Data;

/// <summary>The arena's trophy road, its season rewards and its bots.</summary>
[EcsDatabase("Arena", "BIN_ARENA")]
public sealed class ArenaDatabase : EcsDatabase<ArenaDatabase>
{
    private PathOfGloryData? Path => FirstOfEach<PathOfGloryData>().FirstOrDefault();

    public BotArenaTeamData? GetBotArenaTeamDataById(string? botId) => FindByName<BotArenaTeamData>(botId);

    public List<string> GetAllBotIds() => [.. FirstOfEach<BotArenaTeamData>().Select(bot => bot.Id ?? "")];

    /// <summary>The steps of the road, the highest first.</summary>
    public List<ArenaStandingData>? GetStandings() => Path?.StandingData;

    public List<ArenaLeaderboardData>? GetLeaderboardRewardData() => Path?.LeaderboardData;

    public List<ArenaSeasonRewardData>? GetSeasonRewardData() => Path?.SeasonRewardData;

    /// <summary>The league step that a player with so many trophies stands on.</summary>
    public ArenaStandingData? GetStandingDataByTrophyCount(int count) =>
        Highest(count, GetStandings()?.Where(step => step.Standing != ArenaStanding.None)) ?? GetStandings()?.FirstOrDefault();

    public ArenaStanding GetStandingByTrophyCount(int count) => GetStandingDataByTrophyCount(count)?.Standing ?? ArenaStanding.None;

    /// <summary>The step reached with so many trophies, steps that only give a reward included.</summary>
    public ArenaStandingData? GetPathOfGloryDataByTrophyCount(int count) => Highest(count, GetStandings()) ?? GetStandings()?.FirstOrDefault();

    /// <summary>The steps between two numbers of trophies and a little beyond, in ascending order.</summary>
    public List<ArenaStandingData> GetNextPathOfGloryDataByTrophyCount(int floor, int ceiling)
    {
        var end = ceiling + GetTrophyBufferBetweenStandings();
        return [.. (GetStandings() ?? []).Where(step => step.TrophyCount >= floor && step.TrophyCount <= end).Reverse()];
    }

    /// <summary>The width of the top step.</summary>
    public int GetTrophyBufferBetweenStandings() =>
        GetStandings() is [var first, var second, ..] ? first.TrophyCount - second.TrophyCount : 0;

    /// <summary>The first step of the league that a standing belongs to.</summary>
    public static ArenaStanding GetLowestTierForStanding(ArenaStanding standing) => standing switch
    {
        ArenaStanding.Champion => ArenaStanding.Champion,
        >= ArenaStanding.Challenger1 and <= ArenaStanding.Challenger2 => ArenaStanding.Challenger1,
        >= ArenaStanding.Copper1 and <= ArenaStanding.Crystal3 => standing - ((int)standing % 3),
        _ => ArenaStanding.Wood1,
    };

    /// <summary>The standing that counts for a season: nobody falls out of the best league they reached in it.</summary>
    public ArenaStandingData? GetArenaStandingDataForSeason(int currentTrophies, int seasonHighScore)
    {
        var floor = GetLowestTierForStanding(GetStandingByTrophyCount(seasonHighScore));
        var current = GetStandingByTrophyCount(currentTrophies);
        return GetStandings()?.Find(step => step.Standing == (current > floor ? current : floor));
    }

    /// <summary>The row of the leaderboard rewards that covers a rank.</summary>
    public ArenaLeaderboardData? GetLeaderboardDataForRank(int rank) => GetLeaderboardRewardData()?.Find(row => row.Rank >= rank);

    private static ArenaStandingData? Highest(int trophies, IEnumerable<ArenaStandingData>? steps) =>
        steps?.FirstOrDefault(step => step.TrophyCount <= trophies);
}
