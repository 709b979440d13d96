/*
 * Pins how the arena database finds a league, a road step or a reward row from a number. The
 * constructor adds the empty database to a content, and each test then fills the road through
 * AddRoad before it asks.
 */
using Kelvar.Data;

namespace Kelvar.Rules.Tests.Data;

public class ArenaDatabaseTests
{
    private readonly ArenaDatabase _arena = new();

    public ArenaDatabaseTests() => new GameContent().Add(_arena);

    [Fact]
    public void Steps_of_the_road_without_a_league_only_give_rewards()
    {
        AddRoad((ArenaStanding.Gold1, 1000), (ArenaStanding.Silver1, 500), (ArenaStanding.None, 300), (ArenaStanding.Wood1, 0));

        Assert.Equal(ArenaStanding.Silver1, _arena.GetStandingByTrophyCount(700));
        // 400 trophies lie on the step at 300, which has no league, so the standing comes from the
        // step at 0, while the road data is still that of 300.
        Assert.Equal(ArenaStanding.Wood1, _arena.GetStandingByTrophyCount(400));
        Assert.Equal(300, _arena.GetPathOfGloryDataByTrophyCount(400)!.TrophyCount);
        Assert.Equal([0, 300, 500], _arena.GetNextPathOfGloryDataByTrophyCount(0, 200).Select(step => step.TrophyCount));
    }

    /// <summary>
    /// A best of 750 reaches Gold, whose lowest step starts at 500, so 150 trophies are lifted to
    /// Gold1 instead of Bronze1. A best of 50 lifts nothing, and 750 trophies earn Gold3 by
    /// themselves.
    /// </summary>
    [Theory]
    [InlineData(150, 750, ArenaStanding.Gold1)]
    [InlineData(150, 50, ArenaStanding.Bronze1)]
    [InlineData(750, 750, ArenaStanding.Gold3)]
    public void Nobody_falls_out_of_the_best_league_of_the_season(int trophies, int best, ArenaStanding standing)
    {
        AddRoad((ArenaStanding.Gold3, 700), (ArenaStanding.Gold1, 500), (ArenaStanding.Bronze1, 100), (ArenaStanding.Wood3, 40), (ArenaStanding.Wood1, 0));
        Assert.Equal(standing, _arena.GetArenaStandingDataForSeason(trophies, best)!.Standing);
    }

    /// <summary>
    /// A row covers the ranks after the previous row up to its own: rank 5 lies past 3 and gets the
    /// row of 10. Beyond the last row there is none.
    /// </summary>
    [Theory]
    [InlineData(1, 1)]
    [InlineData(5, 10)]
    [InlineData(50, 50)]
    [InlineData(60, null)]
    public void A_rank_gets_the_reward_of_its_row(int rank, int? row)
    {
        AddRoad((ArenaStanding.Wood1, 0));
        _arena.GetTable<PathOfGloryData>()[0].LeaderboardData = [new() { Rank = 1 }, new() { Rank = 3 }, new() { Rank = 10 }, new() { Rank = 50 }];
        Assert.Equal(row, _arena.GetLeaderboardDataForRank(rank)?.Rank);
    }

    private void AddRoad(params (ArenaStanding Standing, int Trophies)[] steps) =>
        _arena.CreateEntity().AddComponent<PathOfGloryData>()!.StandingData =
            [.. steps.Select(step => new ArenaStandingData { Standing = step.Standing, TrophyCount = step.Trophies })];
}
