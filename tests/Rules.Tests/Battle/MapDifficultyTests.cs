using Kelvar.Battle;
using Kelvar.Data;
using Ombrel.Match3Engine;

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
        const int Battles = 40;
        var game = GameContent.Load();
        var battles = FindFirstAfterLessons(game);

        int CountWins(bool isThoughtful) => battles.SelectMany(new MapDifficulty(new BattleContent(game), Battles, Seed, cores: 4, isThoughtful).Play).Count(battle => battle.IsWon);

        var (thoughtful, autoplay, all) = (CountWins(true), CountWins(false), battles.Count * Battles);
        Assert.True(thoughtful > all * 0.85 && autoplay < all * 0.75, $"Of {all} battles a thoughtful player wins {thoughtful} and autoplay {autoplay}.");
    }

    /// <summary>Whoever is struck for three turns and finds nothing below an enemy thinks that the game cheats.</summary>
    [Fact]
    public void The_first_battles_after_the_lessons_hardly_ever_leave_three_turns_without_a_move_that_hits()
    {
        const int Battles = 50;
        var game = GameContent.Load();
        var content = new BattleContent(game);
        var waits = FindFirstAfterLessons(game).ConvertAll(battle =>
        {
            var simulator = new BattleSimulator(content, SimulationTeam.CreateUnpaying(game, battle), battle);
            var played = Enumerable.Range(Seed, Battles).Select(seed => new WatchedBattle(simulator.CreateModel(), seed)).ToList();
            played.ForEach(static each => each.Play());
            return (battle.Id, Count: played.Count(static each => each.LongestWait > 2));
        });

        Assert.True(waits.TrueForAll(static battle => battle.Count <= Battles / 10), $"Of {Battles} battles each: {string.Join(", ", waits)}");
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

    private static List<BattleData> FindFirstAfterLessons(GameContent game)
    {
        const int Lessons = 3;
        return [.. game.Exploration.SortedNormalRegionDatas[0].Chapters!.SelectMany(static chapter => chapter.Nodes!).Take(11).Skip(Lessons)
            .Select(node => game.Battles.GetBattleByNodeIdAndMode(node.Id, ExplorationMode.Normal)!)];
    }

    private sealed class WatchedBattle(BattleModel model, int seed) : SimulatorBattleManager(model, seed, isThoughtful: true)
    {
        private int _wait;

        /// <summary>The most turns in a row in which no move had a tile below an enemy.</summary>
        public int LongestWait { get; private set; }

        public void Play()
        {
            StartBattle();
            StartSimulation();
        }

        protected override TileSwap? ChooseMove()
        {
            using var taps = GridController.GetAllTileTaps(Board);
            using var swaps = GridController.GetAllTileSwaps(Board);
            _wait = taps.Concat(swaps).Any(CanHit) ? 0 : _wait + 1;
            LongestWait = Math.Max(LongestWait, _wait);
            return base.ChooseMove();
        }

        private bool CanHit(TileSwap move)
        {
            var hits = false;
            MatchPredictor.Predict(Board, move, tile => hits |= BattleSystem.FindTargets(tile.Coordinates.x, tauntTarget: null).Length > 0);
            return hits;
        }
    }
}
