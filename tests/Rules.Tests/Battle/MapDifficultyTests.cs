using Kelvar.Battle;
using Kelvar.Data;
using Ombrel.Match3Engine;

namespace Kelvar.Rules.Tests.Battle;

public sealed class MapDifficultyTests
{
    private const int Seed = 7;

    private const int Lessons = 3;

    private static readonly string[] TeamOfTheLessons = ["kitwi_marigust", "ramvo_brandywool", "saitu_merrymast", "twifo_fenlight", "foasw_inkripple"];

    private static readonly IReadOnlyList<int> Columns = [.. Enumerable.Range(0, 7)];

    /// <summary>A small sample, which only finds a map that has got out of hand; "./play simulate --battle map" measures.</summary>
    [Fact]
    public void A_player_who_buys_nothing_meets_neither_a_wall_nor_a_walk()
    {
        var regions = new MapDifficulty(new BattleContent(GameContent.Load()), battles: 20, Seed, cores: 4).Measure().ToList();

        Assert.All(regions, region => Assert.True(
            region is { LeastWins: >= 15, MeanWins: >= 55 and <= 99, AlphaAttempts: > 1 and < 8 },
            $"{region.Id} with seed {Seed}: wins {string.Join(' ', region.Wins)}, alpha in {region.AlphaAttempts}"));
    }

    /// <summary>Who has never had to fear for a dragon sees no use in healers and shields when he needs them.</summary>
    [Fact]
    public void The_last_lesson_often_threatens_somebody_and_is_never_lost()
    {
        const int Battles = 100;
        var game = GameContent.Load();
        var simulator = new BattleSimulator(new BattleContent(game), [.. TeamOfTheLessons.Select(static kind => Recruit(kind))], FindFirst(game, Lessons).Last());
        var threatened = 0;
        foreach (var seed in BattleSimulator.DrawSeeds(Seed, Battles))
        {
            var lowest = 1f;
            Assert.True(simulator.Play(seed, battle => battle.Logs!.LogInput.Connect((_, _) =>
                lowest = Math.Min(lowest, battle.BattleSystem.AllPlayerDragons.Min(static dragon => dragon.Stamina / (float)dragon.StaminaMax)))).IsWon);
            threatened += lowest < 0.5f ? 1 : 0;
        }

        Assert.InRange(threatened, Battles / 4, Battles * 3 / 4);
    }

    /// <summary>Whoever falls before he has done anything is only a name.</summary>
    [Fact]
    public void The_first_leaders_use_their_ability_before_a_good_player_fells_them()
    {
        const int Battles = 60;
        var game = GameContent.Load();
        var content = new BattleContent(game);
        var idle = FindFirst(game, 10).Select(battle =>
        {
            var simulator = new BattleSimulator(content, SimulationTeam.CreateUnpaying(game, battle), battle) { IsThoughtful = true };
            var hasCast = false;
            return (battle.Id, Battles: BattleSimulator.DrawSeeds(Seed, Battles).Count(seed =>
            {
                hasCast = false;
                simulator.Play(seed, fight => fight.Logs!.LogLaunchAbility.Connect((caster, _) => hasCast |= caster.Type.IsBossCharacter()));
                return !hasCast;
            }));
        }).ToList();

        Assert.True(idle.TrueForAll(static leader => leader.Battles <= Battles / 5), string.Join(", ", idle));
    }

    /// <summary>
    /// Whoever took no advice since the lessons gets as far as the eighth battle by thinking, and loses now and then on the way. The next ones want the
    /// training that the game has proposed by then.
    /// </summary>
    [Fact]
    public void The_battles_after_the_lessons_go_up_like_stairs_for_a_team_that_was_never_trained()
    {
        const int Battles = 60;
        var game = GameContent.Load();
        var content = new BattleContent(game);
        var steps = FindFirst(game, 11).Skip(Lessons).Where(static battle => string.IsNullOrEmpty(battle.TeamRestrictionId)).Select(battle =>
        {
            var simulator = new BattleSimulator(content, CreateTeamAfterTheLessons(), battle) { IsThoughtful = true };
            var seeds = BattleSimulator.DrawSeeds(Seed, Battles);
            var thoughtful = seeds.ConvertAll(seed => simulator.Play(seed));
            return (battle.Id, Moves: thoughtful.Average(static each => each.Moves), Lost: thoughtful.Count(static each => !each.IsWon),
                Careless: seeds.Count(seed => !new CarelessBattle(simulator.CreateModel(), seed).Play()));
        }).ToList();

        var report = string.Join(", ", steps);
        Assert.True(steps.Take(5).All(static step => step is { Moves: > 5 and < 18, Lost: < Battles / 3 }), report);
        Assert.True(steps[0].Lost <= Battles / 20 && steps.Skip(1).Take(4).Average(static step => step.Lost) > Battles / 40, report);
        Assert.True(steps[0].Careless <= Battles / 5 && steps[^1].Careless > Battles / 2, report);
    }

    /// <summary>Nobody remembers battles in which nothing could happen. A defeat binds him who then wins by some thought, or by the training that he was advised.</summary>
    [Theory]
    [InlineData(5, 0.15, 0.45)]
    [InlineData(8, 0.5, 0.8)]
    public void Two_of_the_first_battles_are_lost_now_and_then_by_whoever_looks_at_nothing_and_won_by_thought_or_training(int node, double least, double most)
    {
        const int Battles = 200;
        const int Trained = 6;
        var game = GameContent.Load();
        var content = new BattleContent(game);
        var battle = FindFirst(game, node).Last();

        double ShareOfDefeats(int level, bool isThoughtful)
        {
            var simulator = new BattleSimulator(content, CreateTeamAfterTheLessons(level), battle) { IsThoughtful = isThoughtful };
            return BattleSimulator.DrawSeeds(Seed, Battles).Average(seed => (isThoughtful ? simulator.Play(seed).IsWon : new CarelessBattle(simulator.CreateModel(), seed).Play()) ? 0 : 1.0);
        }

        var (careless, thoughtful, trained, both) = (ShareOfDefeats(1, false), ShareOfDefeats(1, true), ShareOfDefeats(Trained, false), ShareOfDefeats(Trained, true));
        Assert.True(
            careless >= least && careless <= most && thoughtful < careless * 0.4 && trained < careless * 0.6 && both < 0.05,
            $"Lost by the careless {careless:P0}, by the thoughtful {thoughtful:P0}, by the trained {trained:P0}, and by who is both {both:P0}.");
    }

    /// <summary>Those who cast are the most dangerous and fall fast: whoever aims at them loses only half as often.</summary>
    [Theory]
    [InlineData(0, 1, 3)]
    [InlineData(1, 1, 5)]
    [InlineData(3, 2, 5)]
    [InlineData(6, 4, 5)]
    public void It_pays_to_choose_whom_to_hit(int regionsBefore, int regions, int leastDefeats)
    {
        const int Battles = 20;
        var game = GameContent.Load();
        double ShareOfDefeats(bool isThoughtful)
        {
            var difficulty = new MapDifficulty(new BattleContent(game), Battles, Seed, cores: 4, isThoughtful);
            return game.Exploration.SortedNormalRegionDatas.Concat(game.Exploration.SortedVuzezovidRegionDatas).Skip(regionsBefore).Take(regions)
                .SelectMany(region => difficulty.Measure(region).Wins).Average(static wins => 100 - wins);
        }

        var (thoughtful, autoplay) = (ShareOfDefeats(true), ShareOfDefeats(false));
        Assert.True(
            autoplay > leastDefeats && autoplay < 25 && autoplay > 1.6 * thoughtful, $"A thoughtful player loses {thoughtful:0}% of the battles, and autoplay {autoplay:0}%.");
    }

    /// <summary>Who only watches has nothing to look forward to, so the way to each chapter's prize wants the player himself.</summary>
    [Fact]
    public void Autoplay_often_loses_the_last_battles_of_chapters_that_a_thoughtful_player_wins()
    {
        const int Battles = 50;
        var game = GameContent.Load();
        string[] peaks = ["R1C3N5", "R2C1N6", "R2C2N6", "R2C3N6", "R2C4N5"];
        double ShareOfDefeats(bool isThoughtful)
        {
            var difficulty = new MapDifficulty(new BattleContent(game), Battles, Seed, cores: 4, isThoughtful);
            return peaks.SelectMany(peak => difficulty.Play(game.Battles.GetBattleByNodeIdAndMode(peak, ExplorationMode.Normal)!)).Average(static battle => battle.IsWon ? 0 : 100);
        }

        var (thoughtful, autoplay) = (ShareOfDefeats(true), ShareOfDefeats(false));
        Assert.True(autoplay > 20 && thoughtful < 14, $"A thoughtful player loses {thoughtful:0}% of the battles, and autoplay {autoplay:0}%.");
    }

    /// <summary>What is called hard is no chore for autoplay, even for a team that has grown as far as its enemies.</summary>
    [Fact]
    public void It_pays_to_think_in_hard_quests()
    {
        var game = GameContent.Load();
        double ShareOfDefeats(bool isThoughtful)
        {
            var difficulty = new MapDifficulty(new BattleContent(game), battles: 30, Seed, cores: 4, isThoughtful);
            return game.TieredQuests.GetTable<TieredQuestBattleData>().Where(static set => set.Difficulty == TieredQuestBattleDifficulty.Hard)
                .SelectMany(static set => set.BattleDataList!.DistinctBy(static battle => battle.Enemies![0].Level)).SelectMany(difficulty.Play).Average(static battle => battle.IsWon ? 0 : 100);
        }

        var (thoughtful, autoplay) = (ShareOfDefeats(true), ShareOfDefeats(false));
        Assert.True(autoplay > 10 && autoplay > 2 * thoughtful, $"A thoughtful player loses {thoughtful:0}% of the battles, and autoplay {autoplay:0}%.");
    }

    /// <summary>These are played by teams that have grown as far as the battles that they are given.</summary>
    [Theory]
    [InlineData("medium", 3, 17, 25, 49, 67)]
    [InlineData("fifth", 8, 45, 52, 66, 80)]
    [InlineData("sixth", 8, 45, 52, 66, 80)]
    public void It_pays_to_think_in_medium_quests_and_in_the_last_battles_of_events(string tier, int leastDefeats, params int[] levels)
    {
        const int Battles = 30;
        var game = GameContent.Load();
        var content = new BattleContent(game);
        List<PlayerDragonData?> TeamFor(BattleData battle, int level) => SimulationTeam.CreateUnpaying(game, battle, level - battle.Enemies!.Min(static enemy => enemy.Level));

        var given =
            from line in game.TieredQuests.GetTable<TieredQuestData>()
            where line.QuestType != TieredQuestType.Resources
            from level in levels
            from state in QuestRules.CreateLine(game.TieredQuests, line, withVip: true, new(Seed), battle => PowerOf(game, TeamFor(battle, level))).TierStates
            where state.TierId == tier
            from completion in state.CompletionStates
            let battle = game.FindQuestBattles(completion.BattleGuid)!.BattleDataList![completion.BattleIndex]
            select (Battle: battle, Team: TeamFor(battle, level));
        var fights = given.ToList();
        double ShareOfDefeats(bool isThoughtful) => fights.Average(fight =>
            100 - (100 * BattleForecast.Foresee(new BattleSimulator(content, fight.Team, fight.Battle) { IsThoughtful = isThoughtful }, Battles)));

        var (thoughtful, autoplay) = (ShareOfDefeats(true), ShareOfDefeats(false));
        Assert.True(
            autoplay > leastDefeats && autoplay < 25 && autoplay > 2 * thoughtful, $"A thoughtful player loses {thoughtful:0}% of the battles, and autoplay {autoplay:0}%.");
    }

    /// <summary>A player gets the last that suits him, so of two with the same power the first would never come.</summary>
    [Fact]
    public void Each_strength_of_quest_battles_has_more_power_than_the_one_before()
    {
        var passedOver =
            from set in GameContent.Load().TieredQuests.GetTable<TieredQuestBattleData>()
            let strengths = set.BattleDataList!.DistinctBy(static battle => battle.Enemies![0].Level).Skip(1).ToList()
            from pair in strengths.Zip(strengths.Skip(1))
            where pair.First.PowerRating >= pair.Second.PowerRating
            select $"{set.Id}: level {pair.First.Enemies![0].Level}";

        Assert.Empty(passedOver);
    }

    /// <summary>Newcomers match whatever they see first. They may lose now and then, but not meet a wall before they have learned to look where they match.</summary>
    [Fact]
    public void Whoever_makes_any_move_gets_through_the_first_battles()
    {
        const int Battles = 60;
        const int FirstBattles = 8;
        var game = GameContent.Load();
        var content = new BattleContent(game);
        foreach (var battle in FindFirst(game, FirstBattles))
        {
            var simulator = new BattleSimulator(content, SimulationTeam.CreateUnpaying(game, battle), battle);
            var wins = BattleSimulator.DrawSeeds(Seed, Battles).Count(seed => new CarelessBattle(simulator.CreateModel(), seed).Play());
            Assert.True(wins >= Battles * 0.4, $"{battle.Id} is won {wins} times of {Battles}.");
        }
    }

    /// <summary>Otherwise luck decides, and nobody learns to look at colours, at who is about to cast, and at whom his gems hit.</summary>
    [Fact]
    public void From_the_fourth_battle_on_thinking_wins_nearly_always_and_any_move_often_loses()
    {
        const int Battles = 100;
        var game = GameContent.Load();
        var content = new BattleContent(game);
        var wins = FindFirst(game, 11).Skip(Lessons).Select(battle =>
        {
            var simulator = new BattleSimulator(content, SimulationTeam.CreateUnpaying(game, battle), battle) { IsThoughtful = true };
            var seeds = BattleSimulator.DrawSeeds(Seed, Battles);
            return (battle.Id, Thoughtful: seeds.Count(seed => simulator.Play(seed).IsWon), Careless: seeds.Count(seed => new CarelessBattle(simulator.CreateModel(), seed).Play()));
        }).ToList();

        Assert.True(wins.TrueForAll(static battle => battle is { Thoughtful: >= Battles * 92 / 100, Careless: <= Battles * 75 / 100 }), string.Join(", ", wins));
    }

    /// <summary>Who reads the same power on both sides expects to win four of five times. Whoever makes a battle harder or easier tells its power anew.</summary>
    [Fact]
    public void In_the_first_regions_a_team_with_the_power_of_its_enemies_mostly_wins()
    {
        const int Battles = 100;
        var game = GameContent.Load();
        var content = new BattleContent(game);
        var untrue = string.Join(", ",
            from battle in FindFirst(game, 40).Skip(Lessons + 1)
            where battle.Bosses![0].Type != CharacterType.Alpha && string.IsNullOrEmpty(battle.TeamRestrictionId)
            let simulator = new BattleSimulator(content, CreateTeamOfPower(game, battle.PowerRating), battle) { IsCasual = true }
            let wins = BattleForecast.Foresee(simulator, Battles)
            where wins is < 0.6 or > 0.97
            select $"{battle.Id} with a power of {battle.PowerRating:N0} is won {wins:P0} of the time");

        Assert.True(untrue.Length == 0, untrue);
    }

    /// <summary>To raise a second team takes weeks, in which he would stand still.</summary>
    [Fact]
    public void Whoever_has_raised_only_his_rarest_dragons_gets_past_battles_that_keep_them_out()
    {
        const int Battles = 20;
        const int HardlyRaised = 15;
        var game = GameContent.Load();
        var content = new BattleContent(game);
        foreach (var battle in FindFirst(game, int.MaxValue))
        {
            var rule = game.Battles.GetTeamRestrictionDataByName(battle.TeamRestrictionId);
            var team = SimulationTeam.CreateUnpaying(game, battle);
            var modest = team.Where((_, place) => rule.GetSlot(place).TeamRestrictionSlotType is TeamRestrictionSlotType.MaxRarity or TeamRestrictionSlotType.SpecificRarity).ToList();
            foreach (var dragon in modest)
            {
                dragon!.Level = HardlyRaised;
                dragon.Tier = game.GetTierForLevel(game.Dragons.GetDragonById(dragon.Id)!, HardlyRaised);
            }

            var simulator = new BattleSimulator(content, team, battle);
            var wins = modest.Count == 0 ? Battles : BattleSimulator.DrawSeeds(Seed, Battles).Count(seed => simulator.Play(seed).IsWon);
            Assert.True(wins >= Battles / 2, $"{battle.Id} is won {wins} times of {Battles}.");
        }
    }

    /// <summary>Whoever takes the finest match he sees wants somebody to feel it, no healthy dragon to fall by a single blow, and an end before he tires.</summary>
    [Fact]
    public void In_the_first_regions_gems_find_an_enemy_blows_leave_a_dragon_time_to_answer_and_battles_end_soon()
    {
        const int Battles = 30;
        var game = GameContent.Load();
        var content = new BattleContent(game);
        foreach (var battle in FindFirst(game, 40).Where(static battle => battle.Bosses![0].Type != CharacterType.Alpha))
        {
            var simulator = new BattleSimulator(content, SimulationTeam.CreateUnpaying(game, battle), battle);
            var played = BattleSimulator.DrawSeeds(Seed, Battles).Select(seed => new WatchedBattle(simulator.CreateModel(), seed)).ToList();
            played.ForEach(static each => each.Play());

            var moves = played.Sum(static each => each.Moves);
            var lost = played.Sum(static each => each.LostMoves) / (float)moves;
            var fatal = played.Count(static each => each.HeaviestBlow >= 0.85f);
            Assert.True(
                moves < Battles * 27 && lost < 0.06f && fatal == 0,
                $"{battle.Id}: {lost:P0} of {moves / Battles} moves each hit nobody, and in {fatal} of them a blow takes nearly a whole dragon.");
        }
    }

    /// <summary>
    /// Nothing warns of a critical hit, nor of a barrage that finds the same dragon again, and who has just begun would take one that nearly fells a healthy
    /// dragon for a cheat.
    /// </summary>
    [Fact]
    public void In_the_first_battles_even_a_critical_hit_leaves_a_healthy_dragon_more_than_a_third_of_its_health()
    {
        const int Battles = 60;
        var game = GameContent.Load();
        var content = new BattleContent(game);
        foreach (var battle in FindFirst(game, 15))
        {
            var simulator = new BattleSimulator(content, SimulationTeam.CreateUnpaying(game, battle), battle);
            var played = BattleSimulator.DrawSeeds(Seed, Battles).Select(seed => new WatchedBattle(simulator.CreateModel(), seed)).ToList();
            played.ForEach(static each => each.Play());
            var (hit, attack) = (played.Max(static each => each.HeaviestBlow), played.Max(static each => each.HeaviestAttack));
            Assert.True(hit < 0.57f && attack < 0.7f, $"{battle.Id}: a hit takes {hit:P0} of a dragon, and all hits of an enemy in one turn {attack:P0}.");
        }
    }

    /// <summary>
    /// Whoever has hardly lost a dragon yet takes a blow against half his team for bad luck, and learns nothing from it. Small ones leave him time to aim at
    /// whoever casts.
    /// </summary>
    [Fact]
    public void In_the_first_battles_hardly_a_turn_takes_more_than_a_quarter_of_the_team()
    {
        const int Battles = 100;
        var game = GameContent.Load();
        var content = new BattleContent(game);
        foreach (var battle in FindFirst(game, 12))
        {
            var simulator = new BattleSimulator(content, SimulationTeam.CreateUnpaying(game, battle), battle) { IsCasual = true };
            var worst = BattleSimulator.DrawSeeds(Seed, Battles).Select(seed =>
            {
                var (health, most) = (1f, 0f);
                simulator.Play(seed, fight => fight.Logs!.LogInput.Connect((_, _) =>
                {
                    var left = fight.BattleSystem.AllPlayerDragons.Sum(static dragon => dragon.Stamina) / (float)fight.BattleSystem.AllPlayerDragons.Sum(static dragon => dragon.StaminaMax);
                    (health, most) = (left, Math.Max(most, health - left));
                }));
                return most;
            }).Order().ToList();

            var (usual, rare) = (worst[Battles / 2], worst[Battles * 9 / 10]);
            Assert.True(usual < 0.28f && rare < 0.32f, $"{battle.Id}: the worst turn takes {usual:P0} of the team, and {rare:P0} in one battle of ten.");
        }
    }

    /// <summary>Whoever loses a healthy dragon between two of his moves could have done nothing about it.</summary>
    [Fact]
    public void In_the_first_three_regions_hardly_a_healthy_dragon_falls_within_one_turn()
    {
        const int Battles = 100;
        var game = GameContent.Load();
        var content = new BattleContent(game);
        var battles = game.Exploration.SortedNormalRegionDatas.Take(3).SelectMany(static region => region.Chapters!).SelectMany(static chapter => chapter.Nodes!)
            .Select(node => game.Battles.GetBattleByNodeIdAndMode(node.Id, ExplorationMode.Normal)!).Where(static battle => battle.Bosses![0].Type != CharacterType.Alpha).ToList();
        var sudden = 0;
        foreach (var battle in battles)
        {
            var simulator = new BattleSimulator(content, SimulationTeam.CreateUnpaying(game, battle), battle);
            var played = BattleSimulator.DrawSeeds(Seed, Battles).Select(seed => new WatchedBattle(simulator.CreateModel(), seed)).ToList();
            played.AsParallel().WithDegreeOfParallelism(4).ForAll(static each => each.Play());

            var falls = played.Count(static each => each.HasSuddenFall);
            Assert.True(falls <= 6, $"{battle.Id}: a healthy dragon falls within a turn in {falls} of {Battles} battles.");
            sudden += falls;
        }

        Assert.True(sudden < battles.Count * Battles * 0.015, $"In {sudden} of {battles.Count * Battles} battles a healthy dragon falls within a turn.");
    }

    /// <summary>Nobody who stands elsewhere may catch the gems from right below an enemy, or it would look as if they had missed.</summary>
    [Fact]
    public void A_gem_hits_whoever_is_seen_above_it()
    {
        foreach (var formation in new BattleContent(GameContent.Load()).Formations)
        {
            var places = formation.Positions!;
            Assert.All(places, place => Assert.False(
                Columns.Where(column => Math.Abs(column - place.Middle) <= 0.5).All(column => places.Exists(
                    other => other.Row < place.Row && Math.Abs(other.Middle - place.Middle) > 1 && other.Column - 1 < column && other.Column + other.Size > column)),
                $"{formation.Guid}: somebody else catches all gems for {place.Size} {place.Row} {place.Column}."));
        }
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

    private static IEnumerable<BattleData> FindFirst(GameContent game, int count) =>
        game.Exploration.SortedNormalRegionDatas.SelectMany(static region => region.Chapters!).SelectMany(static chapter => chapter.Nodes!).Take(count)
            .Select(node => game.Battles.GetBattleByNodeIdAndMode(node.Id, ExplorationMode.Normal)!);

    private static PlayerDragonData Recruit(string kind, int level = 1) => new() { Uid = kind, Id = kind, Level = level, Tier = 1, AbilityRank = 1 };

    /// <summary>The last lesson teaches one of them. The others are on the given level.</summary>
    private static List<PlayerDragonData?> CreateTeamAfterTheLessons(int level = 1)
    {
        const int Taught = 8;
        return [.. TeamOfTheLessons.SkipLast(1).Select(kind => Recruit(kind, level)), Recruit(TeamOfTheLessons[^1], Math.Max(level, Taught))];
    }

    /// <summary>One of each colour, of which some have learned far more than others.</summary>
    private static List<PlayerDragonData?> CreateTeamOfPower(GameContent game, int power)
    {
        (string Kind, float Share)[] members =
            [("kitsw_violetwhirl", 1.3f), ("foafo_kelpkin", 1.1f), ("sairamvo_woolsail", 1f), ("kittu_skyribbon", 0.8f), ("vanwi_sunweather", 0.6f)];
        return Enumerable.Range(1, 50).Select(level => members.Select(member =>
        {
            var kind = game.Dragons.GetDragonById(member.Kind)!;
            var reached = Math.Clamp((int)(level * member.Share), 1, kind.MaxLevel);
            return new PlayerDragonData { Uid = member.Kind, Id = member.Kind, Level = reached, Tier = game.GetTierForLevel(kind, reached), AbilityRank = 1 + (reached / 8) };
        }).ToList<PlayerDragonData?>()).MinBy(team => Math.Abs(power - PowerOf(game, team)))!;
    }

    private static int PowerOf(GameContent game, IEnumerable<PlayerDragonData?> team) => team.OfType<PlayerDragonData>()
        .Sum(dragon => game.Dragons.GetDragonById(dragon.Id)!.GetPowerRating(dragon.Level, dragon.Tier, dragon.AbilityRank));

    private sealed class CarelessBattle(BattleModel model, int seed) : SimulatorBattleManager(model, seed)
    {
        private readonly System.Random _whim = new(seed);

        public bool Play()
        {
            StartBattle();
            StartSimulation();
            return InstanceData.CurrentState == BattleGameState.Won;
        }

        protected override TileSwap? ChooseMove()
        {
            using var moves = GridController.GetAllTileTaps(Board);
            using var swaps = GridController.GetAllTileSwaps(Board);
            moves.AddRange(swaps);
            return moves.Count == 0 ? null : moves[_whim.Next(moves.Count)];
        }
    }

    private sealed class WatchedBattle : SimulatorBattleManager
    {
        private readonly HashSet<BattleDragonModel> _healthy = [];

        private readonly Dictionary<(BattleDragonModel?, BattleDragonModel), float> _attacks = [];

        public WatchedBattle(BattleModel model, int seed)
            : base(model, seed)
        {
            Logs!.LogDamage.Connect(Watch);
            Logs.LogInput.Connect((_, _) =>
            {
                _attacks.Clear();
                _healthy.Clear();
                _healthy.UnionWith(BattleSystem.ActivePlayerDragons.Where(static dragon => dragon.Stamina > dragon.StaminaMax * 0.8f));
            });
            Logs.LogExhaust.Connect((dragon, _) => HasSuddenFall |= _healthy.Contains(dragon));
        }

        /// <summary>Whether a dragon went from good health to nothing between two moves of the player.</summary>
        public bool HasSuddenFall { get; private set; }

        /// <summary>The largest share of a healthy dragon that one blow took.</summary>
        public float HeaviestBlow { get; private set; }

        /// <summary>The largest share of a healthy dragon that one enemy took within a turn.</summary>
        public float HeaviestAttack { get; private set; }

        public void Play()
        {
            StartBattle();
            StartSimulation();
        }

        private void Watch(DamageLogParameters blow)
        {
            if (blow.Target.IsPlayer)
            {
                var share = blow.Damage / (float)blow.Target.StaminaMax;
                var attack = _attacks.GetValueOrDefault((blow.Attacker, blow.Target)) + share;
                _attacks[(blow.Attacker, blow.Target)] = attack;
                HeaviestBlow = Math.Max(HeaviestBlow, share);
                HeaviestAttack = Math.Max(HeaviestAttack, attack);
            }
        }
    }
}
