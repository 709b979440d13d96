using Kelvar.Battle;
using Kelvar.Data;

namespace Kelvar.Rules.Tests.Battle;

public sealed class MapDifficultyTests
{
    private const int Seed = 7;

    /// <summary>A small sample, which only finds a map that has got out of hand; "./play simulate --battle map" measures.</summary>
    [Fact]
    public void A_player_who_buys_nothing_meets_neither_a_wall_nor_a_walk()
    {
        var regions = new MapDifficulty(new BattleContent(GameContent.Load()), battles: 12, Seed, cores: 4).Measure().ToList();

        Assert.All(regions, region => Assert.True(
            region is { LeastWins: >= 15, MeanWins: >= 55 and <= 99, AlphaAttempts: > 1 and < 8 },
            $"{region.Id} with seed {Seed}: wins {string.Join(' ', region.Wins)}, alpha in {region.AlphaAttempts}"));
    }

    [Fact]
    public void The_first_battles_after_the_lessons_want_a_player_who_thinks()
    {
        const int Lessons = 3;
        const int Battles = 40;
        var game = GameContent.Load();
        var battles = game.Exploration.SortedNormalRegionDatas[0].Chapters!.SelectMany(chapter => chapter.Nodes!).Take(10).Skip(Lessons)
            .Select(node => game.Battles.GetBattleByNodeIdAndMode(node.Id, ExplorationMode.Normal)!).ToList();

        int CountWins(bool isThoughtful) => battles.SelectMany(new MapDifficulty(new BattleContent(game), Battles, Seed, cores: 4, isThoughtful).Play).Count(battle => battle.IsWon);

        var (thoughtful, autoplay) = (CountWins(true), CountWins(false));
        Assert.True(thoughtful >= autoplay * 1.4, $"Of {battles.Count * Battles} battles a thoughtful player wins {thoughtful} and autoplay {autoplay}.");
    }

    [Fact]
    public void Every_set_of_quest_battles_can_be_won_at_its_level()
    {
        var game = GameContent.Load();
        var difficulty = new MapDifficulty(new BattleContent(game), battles: 6, Seed, cores: 4);
        var wins = game.TieredQuests.GetTable<TieredQuestBattleData>()
            .Select(set => (set.Id, Share: set.BattleDataList!.SelectMany(difficulty.Play).Average(battle => battle.IsWon ? 100 : 0))).ToList();

        Assert.True(wins.TrueForAll(set => set.Share >= 60), $"Seed {Seed}: {string.Join(", ", wins.Select(set => $"{set.Id} {set.Share:0}%"))}");
    }
}
