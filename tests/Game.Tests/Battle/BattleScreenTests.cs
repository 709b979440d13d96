/*
 * Plays battles on a stage whose time the tests advance by hand, and checks what the screen shows
 * and says against what the battle model has decided. A test builds a Fight from a plan of waves
 * and team, waits with Rest, acts through taps, moves, strikes or direct calls on an event bus,
 * lets time run with Pass, Until or Stage.Run, and then looks views up by type or by path. One
 * _tourist per test case carries the stage, while models, buses and the player are reached through
 * static members, so a test changes them before it starts the fight that reads them. Listeners
 * have to be connected before the act whose words or events they collect. The model decides a turn
 * at once and the views follow later, which is why many tests look in between and others wait
 * first.
 */
using System.Numerics;
using Kelvar.Battle;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Game.Tests.Core;
using Kelvar.Game.Tests.Exploration;
using Kelvar.Match3;
using Kelvar.Navigation;
using Ombrel.Match3Engine;
using OmbrelNet.Localization;
using SkiaSharp;
using Zodireru.Mvc;
using Random = Ombrel.Match3Engine.Random;

namespace Kelvar.Game.Tests.Battles;

/// <summary>
/// xUnit makes a new instance of this class for each case of a test, so the constructor and Dispose
/// frame every single case, and no field carries anything from one case to the next.
/// </summary>
public sealed class BattleScreenTests : IDisposable
{
    /// <summary>
    /// Bounds the loop in Play. A battle that isn't decided after 40 acts is left unfinished, which
    /// also tests leaving in the middle of a turn.
    /// </summary>
    private const int MostActs = 40;
    /// <summary>
    /// Time that has to pass before a remark counts as read. SkipTurns and RefuseSwap let it pass
    /// first, so that an earlier remark doesn't hold back the one that a test waits for.
    /// </summary>
    private const float TimeToRead = 1.5f;

    /// <summary>The sign that it explains comes down first.</summary>
    private const float SecondsUntilWord = 0.7f;

    /// <summary>
    /// Shared by all tests and helpers of one case. It gives access to the stage, the hands, the
    /// views and the waiting, and Dispose ends it.
    /// </summary>
    private readonly Tourist _tourist = new("veteran");

    /// <summary>
    /// Arrive has to come first, because the lines after it write to the static player and to an
    /// event bus of the application.
    /// </summary>
    public BattleScreenTests()
    {
        _tourist.Arrive();
        // Builds a dictionary with each name of DragonSpecies set to true, so that no rule popup
        // stands in front of an alpha battle. The test about a new great dragon replaces it with
        // an empty one to get the popup back.
        Tourist.Player.SetAlphaRulesSeen(Enum.GetNames<DragonSpecies>().ToDictionary(species => species, _ => true));

        // No server has heard of these battles, so their ends are kept from the controller.
        ApplicationFacade.GetEventBus<BattleEventBus>().TeamDefeated.Clear();
    }

    /// <summary>
    /// xUnit calls this after each case, also when an assertion has failed, so the next case can
    /// arrive anew.
    /// </summary>
    public void Dispose() => _tourist.Dispose();

    /// <summary>BATTLES_ON_SCREEN="first seed, count" plays others, and more.</summary>
    [Fact]
    public void The_screen_shows_what_the_battle_has_decided_and_leaves_nothing_behind()
    {
        // Two parts separated by a comma are needed: "10, 3" plays the seeds 10, 11 and 12. If the
        // variable isn't set or has another number of parts, the seeds 1 to 6 are played. Parts
        // that are no numbers make int.Parse throw.
        var (first, count) = Environment.GetEnvironmentVariable("BATTLES_ON_SCREEN")?.Split(',') is [var from, var many]
            ? (int.Parse(from), int.Parse(many))
            : (1, 6);
        var battles = new RandomBattle(Fight.Content);
        var differences = new List<string>();
        // Holds the smallest number of objects counted after a battle so far. It starts at the
        // largest int, so that the first battle has nothing to be measured against and passes.
        var objectsAtHome = int.MaxValue;
        for (var seed = first; seed < first + count; seed++)
        {
            var plan = battles.CreateModel(seed);
            // Odd and even seeds take turns between the values 1 and 0, so two seeds in a row
            // already cover both kinds of environment.
            plan.Data.RawData!.EnvironmentType = (BattleEnvironmentType)(seed % 2);
            // Walks through the first five names of the enum: the seeds 1 to 6 take the names at
            // 1, 2, 3, 4, 0 and 1. The place is set on the plan before the Fight is built from it.
            plan.SetupInfo.EnvironmentId = Enum.GetNames<EnvironmentId>()[seed % 5].ToLowerInvariant();
            // The same seed feeds the battle and the player's choices, so a difference can be
            // played again by its seed, which stands in front of each message.
            differences.AddRange(Play(new Fight(_tourist, plan, seed), new Random(seed)).Select(difference => $"seed {seed}: {difference}"));

            // Play has left the battle by now. Whatever scene, view or pause still exists here was
            // left behind by it.
            Assert.DoesNotContain(_tourist.Stage.Stage.Scenes, scene => scene.Name.StartsWith("battle_", StringComparison.Ordinal));
            Assert.Empty(_tourist.FindAll<BattleView>());
            Assert.False(ApplicationFacade.GetModel<ApplicationModel>().BattlePaused);
            // Allows up to 49 objects more than the smallest count so far. With 1000 at best, 1049
            // passes and 1050 fails, so a small leak shows up once it has added up over several
            // battles.
            Assert.True(_tourist.FindAll<Transform>().Count - 50 < objectsAtHome, "Objects pile up from battle to battle.");
            // Keeps the minimum and not the last count, as a slow growth would otherwise move the
            // limit along with it.
            objectsAtHome = Math.Min(objectsAtHome, _tourist.FindAll<Transform>().Count);
        }

        // What the game has logged during all battles counts as a difference too. Distinct reduces
        // a message that came many times to one line.
        differences.AddRange(_tourist.Game.Warnings.Concat(_tourist.Game.TakeErrors()).Distinct());
        // Collects everything first and fails once, so that one run reports the differences of all
        // seeds and not just the first.
        Assert.True(differences.Count == 0, string.Join('\n', differences));
    }

    /// <summary>
    /// The map position alone doesn't decide: the last two cases stand at the same chapter and node
    /// and differ in the battle type, and the quest gets the plain landscape of the region.
    /// </summary>
    [Fact]
    public void A_battle_stands_where_its_node_lies_on_the_map_and_any_other_in_the_landscape_of_its_region()
    {
        var (state, setup) = (ApplicationFacade.GetModel<ExplorationModelV2>().ExplorationState!, ApplicationFacade.GetModel<BattleModel>().SetupInfo);
        state.CurrentRegionNumber = 1;
        Assert.Equal("forest", FindPlace(BattleType.Exploration, chapter: 1, node: 1));
        Assert.Equal("forest_fold", FindPlace(BattleType.Exploration, chapter: 1, node: 2));
        Assert.Equal("forest_crooked_tower", FindPlace(BattleType.Exploration, chapter: 3, node: 1));
        Assert.Equal("forest", FindPlace(BattleType.TieredQuest, chapter: 3, node: 1));

        // Takes chapter and node counted from 1 and stores them counted from 0, so (3, 1) becomes
        // the indices 2 and 0.
        string FindPlace(BattleType type, int chapter, int node)
        {
            (setup.Type, state.CurrentChapterIndex, state.CurrentNodeIndex) = (type, chapter - 1, node - 1);
            // The type and the position are already written at this point, because the picture is
            // read right after Instantiate, without a step of the stage in between.
            var scene = Templates.Get("battle_forest_ground_01").Instantiate();
            var art = scene.GetComponentInChildren<BattleLandscape>()!.GetComponent<Picture>()!.Art!;
            // Removes the scene before the next case makes its own. The art is kept in a local
            // variable, so its name can still be read afterwards.
            scene.Destroy();
            // The art is named by a path, of which the last part is compared, such as "forest".
            return Path.GetFileName(art.Name);
        }
    }

    /// <summary>
    /// A null sky stands for a scene without any HourSky. One without art would put a null into the
    /// list and fail, because an empty list is expected then.
    /// </summary>
    [Theory]
    [InlineData(BattleModel.DifficultyGraphicSetting.Day, null)]
    [InlineData(BattleModel.DifficultyGraphicSetting.Dusk, "battle/skies/dusk/forest")]
    [InlineData(BattleModel.DifficultyGraphicSetting.Night, "battle/skies/night/forest")]
    public void A_battle_takes_place_at_noon_unless_it_is_always_late_there(BattleModel.DifficultyGraphicSetting setting, string? sky)
    {
        ApplicationFacade.GetModel<BattleModel>().SetupInfo.Type = BattleType.TieredQuest;
        var scene = Templates.Get("battle_forest_ground_01").Instantiate();
        scene.GetComponentInChildren<BattleSceneView>()!.SetLighting(setting);
        // Gives the stage a moment after the lighting was set before the skies are collected.
        _tourist.Pass(0.1f);
        // ToArray reads the names while the scene still exists. Without it the query would run
        // after Destroy, inside the assertion.
        var skies = scene.GetComponentsInChildren<HourSky>().Select(static hour => hour.GetComponent<Picture>()!.Art?.Name).ToArray();
        scene.Destroy();
        Assert.Equal(sky is null ? [] : [sky], skies);
    }

    /// <summary>A landscape finds its skies by its name alone.</summary>
    [Fact]
    public void Every_sky_belongs_to_a_landscape()
    {
        // Lists the skies that exist as sprites, so a newly added one is tested without a change
        // here.
        var skies = Sprites.Names.Where(static name => name.StartsWith("battle/skies/", StringComparison.Ordinal)).ToList();
        // Assert.All passes on an empty list, so this line keeps the test from succeeding when the
        // prefix matches nothing.
        Assert.NotEmpty(skies);
        // The last part of the path has to name a sprite in one of two folders:
        // "battle/skies/dusk/forest" asks for "battle/scenes/forest" or "roster/prebattle/forest".
        // The sky's own name is the message on failure.
        Assert.All(skies, static sky => Assert.True(Sprites.Exists($"battle/scenes/{Path.GetFileName(sky)}") || Sprites.Exists($"roster/prebattle/{Path.GetFileName(sky)}"), sky));
    }

    /// <summary>
    /// Fights the same leader twice, once on the map and once in a quest. The hat has to appear for
    /// one of two enemies in the first battle and for none in the second.
    /// </summary>
    [Fact]
    public void The_leader_of_a_battle_on_the_map_wears_what_people_wear_there_and_nobody_else_does()
    {
        var regions = ExplorationDatabase.Get().GetAllRegions();
        // Checks every region of the database, while the battles below are fought in the first
        // one. A region whose hat can't be found or loaded yields null here.
        Assert.DoesNotContain(regions, static region => AssetDatabase.RegionAssets.GetLeadersHat(region.LoadingImageName!)?.LoadSync() is null);

        ApplicationFacade.GetModel<ExplorationModelV2>().ExplorationState!.CurrentRegionNumber = 1;
        Assert.Equal(["", "battle/hats/wreath"], FindHats(BattleType.Exploration));
        Assert.Equal(["", ""], FindHats(BattleType.TieredQuest));

        // Gives the names of the hats of both enemies, with an empty text for a bare head. Sorting
        // puts the empty text first, so the result doesn't depend on where the leader stands.
        string[] FindHats(BattleType type)
        {
            var leader = BattleDatabase.Get().GetBattleByNodeIdAndMode(regions[0].Chapters![0].Nodes![0].Id, regions[0].Mode)!.Bosses![0];
            // One wave of two enemies: the leader of the first battle on the map, and an ordinary
            // one beside him who has to stay without a hat.
            var fight = new Fight(_tourist, Fight.Plan(type, Fight.Waves([2], leader, Fight.Enemy("kitvo_poppytail", 5))));
            var hats = fight.Enemies.Select(static enemy => ((BattleDragon)enemy.DragonInstance!).GetComponentInChildren<Puppet>(includeInactive: true)!.Hat?.Name ?? "");
            // The query above runs here, while the puppets still exist. If it ran after Leave, it
            // would look for them in a battle that is over.
            string[] sorted = [.. hats.Order()];
            // Ends this battle before the next call starts another one on the same stage.
            fight.Leave();
            return sorted;
        }
    }

    /// <summary>
    /// Follows the hint through its states: nothing for a while after the player has tried a swap,
    /// then the best swap, then another one, and the best again after a cast.
    /// </summary>
    [Fact]
    public void A_swap_without_a_match_comes_back_and_an_idle_player_is_shown_the_best_one()
    {
        var fight = Begin();
        var board = fight.Battle.Board;
        // Taken once and used until the end of the test. This holds because a refused swap changes
        // no gem, and the cast further down comes from a dragon without effects on the board.
        using var good = GridController.GetAllTileSwaps(board);
        // Goes through all horizontal pairs of the 7 by 5 board: 6 starting columns in 5 rows make
        // 30, and i = 29 gives the pair (5, 4) and (6, 4). The first pair that makes no match is
        // taken.
        var bad = Enumerable.Range(0, 30).Select(i => new TileSwap(new CellCoord(i % 6, i / 6), new CellCoord((i % 6) + 1, i / 6)))
            .First(swap => !board.Modules.Resolver.SwapCreatesMatch(board.TileGrid, swap));

        // Eight idle seconds go by first. That no hint comes for nine seconds after the swap shows
        // that trying a move starts the wait again.
        _tourist.Pass(8);
        fight.Move(bad);
        fight.Rest();

        // A refused swap is no command of the battle, and the gems have to be back where the model
        // has them.
        Assert.Empty(fight.Battle.Commands);
        Assert.Empty(CompareTiles(fight));
        var hint = Assert.Single(_tourist.FindAll<BoardHint>());
        for (var second = 0; second < 9; second++)
        {
            // He has just tried for himself.
            Assert.Empty(hint.HintTiles);
            _tourist.Pass(1);
        }

        _tourist.Until(() => hint.HintTiles.Count == 2);
        // Copies the tiles, because the hint's own collection is read again after it has changed.
        var best = hint.HintTiles.ToList();
        AssertBest();

        // A cast may leave nobody above the next one.
        _tourist.Until(() => hint.HintTiles.Count == 2 && !hint.HintTiles.SequenceEqual(best), "another hint");
        // Chooses a dragon whose ability leaves the board alone, so that the same swap is the best
        // one before and after the cast.
        var caster = fight.Team.Find(static dragon => !dragon.Ability.HasBoardEffects())!;
        fight.Charge(caster);
        _tourist.Tap($"slot{caster.TeamPosition}/card");
        fight.Rest();
        _tourist.Until(() => hint.HintTiles.Count == 2);
        Assert.Equal(best, hint.HintTiles);
        // Plays the swap that is shown, which proves that it can be made. The cast and this move
        // are the two commands counted below.
        fight.Move(AssertBest());
        Assert.Equal(2, fight.Battle.Commands.Count);

        // Turns the two tiles that are lit back into a swap and compares it with all possible
        // ones. It returns the swap so that the caller can play it.
        TileSwap AssertBest()
        {
            // A hint consists of tile views, and the model knows cells, so each tile is found
            // through the view that belongs to its Uid.
            var cells = board.TileGrid.Where(tile => hint.HintTiles.Contains(fight.View.Grid.TileViews[tile.Uid])).Select(tile => tile.Coordinates).ToList();
            var shown = new TileSwap(cells[0], cells[1]);
            // If any swap is of use, the one that is shown must be of use. If none is, the shown
            // one can't be either, so the two sides have to agree.
            Assert.Equal(good.Exists(IsOfUse), IsOfUse(shown));
            // Compares like with like: among swaps of the same usefulness and length, the shown
            // one must reach the highest judgement. A longer match with a lower judgement is
            // therefore no rival.
            var rivals = good.Where(swap => IsOfUse(swap) == IsOfUse(shown)
                && MatchPredictor.GetMatchLength(board, swap) == MatchPredictor.GetMatchLength(board, shown));
            Assert.Equal(rivals.Max(swap => ThoughtfulPlayer.Judge(fight.Battle, swap)), ThoughtfulPlayer.Judge(fight.Battle, shown), tolerance: 0.01f);
            return shown;
        }

        // A swap is of use when it matches more than three gems, or when it hits somebody.
        bool IsOfUse(TileSwap swap) => MatchPredictor.GetMatchLength(board, swap) > 3 || ThoughtfulPlayer.HitsAnybody(fight.Battle, swap);
    }

    /// <summary>
    /// The model alone is searched for a board on which the long matches hit nobody while a short
    /// one does, and only that board is then played on the screen.
    /// </summary>
    [Fact]
    public void An_idle_player_is_shown_a_match_of_four_before_those_of_three_also_where_it_hits_nobody()
    {
        // A local function rather than a variable, so that every trial and the fight itself get a
        // plan of their own.
        BattleModel Plan() => Fight.Plan(BattleType.Exploration, Fight.Waves([1], null, Fight.Enemy("kitvo_poppytail", 60)));
        // Starts one battle after another without a screen until the board fits. First throws when
        // none of the 1000 seeds does, for example after a change of the rules that fill the
        // board.
        var seed = Enumerable.Range(1, 1000).First(seed =>
        {
            var battle = new BattleManager(Plan(), seed);
            battle.StartBattle();
            using var swaps = GridController.GetAllTileSwaps(battle.Board);
            // The pattern asks for at least one match longer than three and names the list. None
            // of these may hit anybody, and some other swap must, or else both rules would choose
            // the same hint.
            return swaps.FindAll(swap => MatchPredictor.GetMatchLength(battle.Board, swap) > 3) is [_, ..] great && !great.Exists(swap => ThoughtfulPlayer.HitsAnybody(battle, swap))
                && swaps.Exists(swap => ThoughtfulPlayer.HitsAnybody(battle, swap));
        });
        // Uses the seed that was found together with an equal plan, so the board on the screen is
        // the one that was examined.
        var fight = new Fight(_tourist, Plan(), seed);
        fight.Rest();
        var hint = Assert.Single(_tourist.FindAll<BoardHint>());
        _tourist.Until(() => hint.HintTiles.Count == 2);

        var cells = hint.HintTiles.Select(fight.View.Grid.GetCell).ToList();
        Assert.True(MatchPredictor.GetMatchLength(fight.Battle.Board, new TileSwap(cells[0], cells[1])) > 3);
    }

    /// <summary>
    /// The board is chosen so that no swap hits anybody. A special gem below the enemy is then the
    /// one thing that does, and it must be pointed out.
    /// </summary>
    [Fact]
    public void An_idle_player_is_shown_a_special_gem_that_hits_somebody_before_matches_that_do_not()
    {
        BattleModel Plan() => Fight.Plan(BattleType.Exploration, Fight.Waves([1], null, Fight.Enemy("kitvo_poppytail", 60)), "forest", "foatu_brinebell");
        var seed = Enumerable.Range(1, 100).First(seed =>
        {
            var battle = new BattleManager(Plan(), seed);
            battle.StartBattle();
            using var swaps = GridController.GetAllTileSwaps(battle.Board);
            // With a swap that hits somebody the hint could rightly show that one, and the test
            // would say nothing about special gems.
            return !swaps.Exists(swap => ThoughtfulPlayer.HitsAnybody(battle, swap));
        });
        var fight = new Fight(_tourist, Plan(), seed);
        fight.Rest();
        var rules = fight.Battle.BattleSystem;
        // Walks the 35 cells row by row and takes the first one that has an enemy above its column
        // and a gem in the colour of the only dragon in the team. i = 9 is the cell (2, 1).
        var (x, y) = Enumerable.Range(0, 35).Select(i => (i % 7, i / 7)).First(cell =>
            rules.FindTargets(cell.Item1, null).Length > 0 && fight.Battle.Board.TileGrid[cell.Item1, cell.Item2]!.TypeIndex == (int)fight.Team[0].ElementColor);
        // Reads the tile after MakeSpecial, from the cell that it returns, because the hint is
        // compared with the view of this very tile.
        var special = fight.Battle.Board.TileGrid[fight.MakeSpecial(x, y, TileType.Column)]!;

        var hint = Assert.Single(_tourist.FindAll<BoardHint>());
        _tourist.Until(() => hint.HintTiles.Count > 0);

        // A gem that is to be tapped is shown alone, whereas a swap lights two tiles.
        Assert.Equal([fight.View.Grid.TileViews[special.Uid]], hint.HintTiles);
    }

    /// <summary>
    /// ThoughtfulPlayer tells two things apart: HitsAnybody and ReachesAnybody. The board that is
    /// searched for has swaps of the second kind and none of the first.
    /// </summary>
    [Fact]
    public void An_idle_player_is_shown_pale_gems_below_an_enemy_before_equally_long_matches_that_hit_nobody()
    {
        BattleModel Plan() => Fight.Plan(BattleType.Exploration, Fight.Waves([1], null, Fight.Enemy("kitvo_poppytail", 60)), "forest", "foatu_brinebell");
        var seed = Enumerable.Range(1, 1000).First(seed =>
        {
            var battle = new BattleManager(Plan(), seed);
            battle.StartBattle();
            using var swaps = GridController.GetAllTileSwaps(battle.Board);
            // All swaps have the same length, so length can't decide. The one with the best
            // judgement must reach nobody, which means that a hint chosen by judgement alone would
            // fail here.
            return swaps.TrueForAll(swap => MatchPredictor.GetMatchLength(battle.Board, swap) == 3 && !ThoughtfulPlayer.HitsAnybody(battle, swap))
                && swaps.Exists(swap => ThoughtfulPlayer.ReachesAnybody(battle, swap))
                && !ThoughtfulPlayer.ReachesAnybody(battle, swaps.MaxBy(swap => ThoughtfulPlayer.Judge(battle, swap)));
        });
        var fight = new Fight(_tourist, Plan(), seed);
        fight.Rest();
        var hint = Assert.Single(_tourist.FindAll<BoardHint>());
        _tourist.Until(() => hint.HintTiles.Count == 2);

        var cells = hint.HintTiles.Select(fight.View.Grid.GetCell).ToList();
        Assert.True(ThoughtfulPlayer.ReachesAnybody(fight.Battle, new TileSwap(cells[0], cells[1])));
    }

    /// <summary>
    /// Both dragons gain from gems of one colour. The first is fully charged, so such gems can
    /// serve the second one alone, and they must still be preferred.
    /// </summary>
    [Fact]
    public void An_idle_player_is_shown_gems_that_charge_only_the_second_dragon_of_their_colour_before_pale_ones()
    {
        BattleModel Plan() => Fight.Plan(BattleType.Exploration, Fight.Waves([1], null, Fight.Enemy("kitvo_poppytail", 60)), "forest", "foatu_brinebell", "saitu_merrymast");
        var seed = Enumerable.Range(1, 5000).First(seed =>
        {
            var battle = new BattleManager(Plan(), seed);
            battle.StartBattle();
            using var swaps = GridController.GetAllTileSwaps(battle.Board);
            // No swap is long and none reaches an enemy, so charging is what is left to decide.
            // The first swap of the list must not charge anybody, or a hint that takes whatever
            // comes first would pass.
            return swaps.TrueForAll(swap => MatchPredictor.GetMatchLength(battle.Board, swap) == 3 && !ThoughtfulPlayer.ReachesAnybody(battle, swap))
                && swaps is [var first, ..] && !Charges(battle, first) && swaps.Exists(swap => Charges(battle, swap));
        });
        var fight = new Fight(_tourist, Plan(), seed);
        fight.Rest();
        // Fills the first dragon after the fight has come to rest and before the hint appears.
        fight.Charge(fight.Team[0]);
        var hint = Assert.Single(_tourist.FindAll<BoardHint>());
        _tourist.Until(() => hint.HintTiles.Count == 2);

        var cells = hint.HintTiles.Select(fight.View.Grid.GetCell).ToList();
        Assert.True(Charges(fight.Battle, new TileSwap(cells[0], cells[1])));

        // Tells whether a swap matches a gem in the colour of the first dragon of the team.
        // Predict reports each gem to the callback, which keeps the flag once it is set.
        static bool Charges(BattleManager battle, TileSwap swap)
        {
            var isTheirs = false;
            MatchPredictor.Predict(battle.Board, swap, tile => isTheirs |= tile.TypeIndex == (int)battle.BattleSystem.AllPlayerDragons[0].ElementColor);
            return isTheirs;
        }
    }

    /// <summary>
    /// Both cases end with the special gem being shown. They differ in the words: a lesson that is
    /// under way keeps them back.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Where_no_match_is_left_the_player_is_shown_what_to_tap_and_told_at_once_unless_a_lesson_speaks(bool isTaught)
    {
        var fight = Begin();
        if (isTaught)
        {
            // Puts the basic lesson into the middle of its course. The assertion below makes sure
            // that this is enough for the game to count as teaching.
            ApplicationFacade.GetModel<TutorialsModel>().UpdateTutorialStates(
                [new TutorialState { TutorialId = TutorialsModel.BasicTutorialId, CurrentStepId = "TapFishery", OverallState = TutorialOverallState.Started }]);
            Assert.True(ApplicationFacade.GetModel<TutorialsModel>().IsInTutorialView());
        }

        var grid = fight.Battle.Board.TileGrid;
        // Repaints the board while walking over it, so the loop runs over a copy.
        foreach (var tile in grid.ToList())
        {
            var (x, y) = (tile.Coordinates.x, tile.Coordinates.y);
            // Colours by (x + 2y) % 5: row 0 is 0 1 2 3 4 0 1 and row 1 is 2 3 4 0 1 2 3. Cells up
            // to two apart in a line differ, so no swap can bring three together. The Uid stays,
            // so the views are still found by it.
            grid[x, y] = new KelvarDefaultTile(tile.Uid, (x + (2 * y)) % 5) { Coordinates = tile.Coordinates };
        }

        // The only thing on this board that can be used, as the colours offer no match.
        var special = grid[fight.MakeSpecial(3, 2, TileType.Row)]!;
        var said = new List<string>();
        fight.Battle.EventBus.ShowNotification.Connect(said.Add);

        // A move in vain in the corner, away from the special gem, after which the player has to
        // be helped at once.
        fight.Move(new TileSwap(new CellCoord(0, 0), new CellCoord(1, 0)));
        fight.Rest();
        _tourist.Pass(0.2f);

        Assert.Equal(isTaught ? [] : ["battle_float_no_match"], said);
        Assert.Equal([fight.View.Grid.TileViews[special.Uid]], Assert.Single(_tourist.FindAll<BoardHint>()).HintTiles);
    }

    /// <summary>
    /// Three battles in a row: without aiming nothing is said, the first aim at an enemy of the
    /// beaten colour brings the advice, and the same aim in the next battle doesn't, because what
    /// was told is remembered beyond a battle.
    /// </summary>
    [Fact]
    public void Who_aims_an_ability_at_the_colour_that_its_gems_beat_is_told_once_that_abilities_mind_no_colours()
    {
        foreach (var (aims, expected) in new[] { (false, 0), (true, 1), (true, 0) })
        {
            // Each round gets its own fight and its own list below, so a count of 0 or 1 belongs
            // to this battle alone.
            var fight = new Fight(_tourist, Fight.Plan(
                BattleType.Exploration, Fight.Waves([2], null, Fight.Enemy("ramfo_mossknoll", 5), Fight.Enemy("foatu_brinebell", 5)), "forest", "ramvo_brandywool"));
            var said = new List<string>();
            fight.Battle.EventBus.ShowNotification.Connect(said.Add);
            fight.Rest();
            fight.Charge(fight.Team[0]);
            if (aims)
            {
                // Selects the enemy that gems of the first dragon are strong against, which is the
                // choice that a player would make for nothing.
                fight.Battle.BattleSystem.OnDragonSelected(fight.Enemies.First(fight.Team[0].IsStrongAgainstDragon));
            }

            // The next tap may use the ability.
            _tourist.Pass(0.1f);
            Assert.Equal(expected, said.Count(static key => key == "battle_advice_any_colour"));
            // Plays on for four turns to see that the advice neither comes late nor comes twice.
            SkipTurns(fight, 4);
            Assert.Equal(expected, said.Count(static key => key == "battle_advice_any_colour"));
            fight.Leave();
        }
    }

    /// <summary>
    /// The number in each round is the total so far. The player taps the words away at once in the
    /// first round, so they come a second time. After the second round he has had time, and the
    /// total stays at 2.
    /// </summary>
    [Fact]
    public void Two_special_gems_side_by_side_are_explained_until_the_player_can_have_read_it()
    {
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([3], null, Fight.Enemy("kitfo_willowstring", 1))));
        fight.Rest();
        fight.MakeSpecial(3, 4, TileType.Row);
        fight.MakeSpecial(4, 4, TileType.Column);

        var said = new List<string>();
        fight.Battle.EventBus.ShowNotification.Connect(said.Add);
        foreach (var (turns, seconds, expected) in new[] { (1, 0, 1), (3, TimeToRead, 2), (3, TimeToRead, 2) })
        {
            SkipTurns(fight, turns);
            _tourist.Pass(seconds);
            // A touch takes the words away. How much time has passed before it decides whether
            // they count as read.
            _tourist.TapAt(new Vector2(0, 900));
            Assert.Equal(expected, said.Count(static key => key == "battle_gem_pair"));
        }

        // Their blow is announced like any other.
        fight.Move(new TileSwap(fight.MakeSpecial(3, 4, TileType.Row), fight.MakeSpecial(4, 4, TileType.Column)));
        // Checked right after the move, without another wait, because the columns are marked when
        // the move is made.
        Assert.NotEmpty(_tourist.FindAll<ColumnLights>()[0].Aimed);
    }

    /// <summary>
    /// One tap before the dragon is charged and two during a turn. The first must not be kept for
    /// later, and the other two must add up to one cast after the turn.
    /// </summary>
    [Fact]
    public void A_card_that_is_tapped_during_a_turn_casts_once_when_the_turn_has_been_seen()
    {
        var fight = Begin();
        var casts = 0;
        fight.Battle.AbilityExecuted += (_, _) => casts++;
        // The dragon isn't charged yet. If this tap were remembered, the charge in the next line
        // would set off a cast.
        _tourist.Tap("slot0/card");
        fight.Charge(fight.Team[0]);
        Assert.Equal(0, casts);

        fight.Move(fight.FindMove());
        _tourist.Tap("slot0/card");
        _tourist.Tap("slot0/card");
        Assert.Equal(0, casts);

        fight.Rest();
        Assert.Equal(1, casts);
    }

    /// <summary>
    /// A move that is made too early isn't lost, but many attempts still make no more than one
    /// move. The rest of the test checks the same for autoplay and for a drag that begins in one
    /// turn and ends in the next.
    /// </summary>
    [Fact]
    public void A_quick_hand_that_moves_while_the_last_gems_come_to_rest_makes_one_move()
    {
        var fight = Begin();
        fight.Move(fight.FindPoorestMove());
        // Tries again in every frame until the battle has accepted a second command. The limit of
        // 400 frames ends the loop if it never does, and the assertions below fail then.
        for (var frames = 0; fight.Battle.Commands.Count == 1 && frames < 400; frames++)
        {
            // Not with the pointer, which the dimmed board doesn't hear while the enemies act.
            var (input, early) = (fight.Battle.InputEventBus, fight.FindMove());
            // Together with the next two calls this is a whole drag: the gem is taken, its
            // neighbour is entered, and the finger rises.
            input.InitializeDragTile.Invoke(early.FromCoord);
            input.EnteredTile.Invoke(early.ToCoord);
            input.ReleasedTile.Invoke();
            _tourist.Stage.Run();
        }

        Assert.NotEmpty(_tourist.FindAll<ColumnLights>()[0].Aimed);
        fight.Rest();
        // The waiting comes before the count, so that an attempt that was kept for later would
        // have become a third command by now.
        Assert.Equal(2, fight.Battle.Commands.Count);

        // Under AUTO it is no wish for later.
        fight.Battle.SetAutoPlayMode(AutoplayMode.Auto);
        // Autoplay is on for this one move. It must be dropped, and the five frames after autoplay
        // has ended show that it wasn't kept.
        fight.Move(fight.FindMove());
        fight.Battle.SetAutoPlayMode(AutoplayMode.Off);
        _tourist.Stage.Run(frames: 5);
        Assert.Equal(2, fight.Battle.Commands.Count);

        // Starts a turn so that the finger below comes down while the gems are still moving. The
        // target is chosen now, when the model has already settled where they will lie.
        fight.Move(fight.FindPoorestMove());
        var (hands, move) = (_tourist.Stage.Hands, fight.FindMove());
        hands.MoveTo(StageSpace.ToStage(fight.View.Grid.GetTilePosition(move.FromCoord)));
        hands.PressButton();
        fight.Rest();
        // The button was held through the whole rest. The drag goes on from there and must still
        // count, which makes four commands: two from before, the poorest move and this one.
        hands.MoveTo(StageSpace.ToStage(fight.View.Grid.GetTilePosition(move.ToCoord)));
        _tourist.Stage.Run();
        hands.ReleaseButton();
        fight.Rest();
        Assert.Equal(4, fight.Battle.Commands.Count);
    }

    /// <summary>
    /// Three cards are tapped during a turn, and after that the hand keeps trying to move. The
    /// order of the first five commands shows that the casts aren't overtaken.
    /// </summary>
    [Fact]
    public void Abilities_that_were_used_during_a_turn_come_before_the_move_that_a_quick_hand_makes_then()
    {
        var fight = Begin();
        var special = fight.Battle.Board.TileGrid[fight.MakeSpecial(0, 4, TileType.Row)]!;
        // Charged before the move, so that the taps on their cards are valid wishes.
        fight.Team.Take(3).ToList().ForEach(fight.Charge);
        fight.Move(fight.FindPoorestMove());
        for (var slot = 0; slot < 3; slot++)
        {
            _tourist.Tap($"slot{slot}/card");
        }

        // Makes an attempt in each frame until the fifth command has come, or gives up after 400
        // frames.
        for (var frames = 0; fight.Battle.Commands.Count < 5 && frames < 400; frames++)
        {
            var (input, early) = (fight.Battle.InputEventBus, fight.FindMove());
            input.InitializeDragTile.Invoke(early.FromCoord);
            input.EnteredTile.Invoke(early.ToCoord);
            // A tap on the special gem in the same frame as an unfinished drag. Either of them
            // would be a move, and neither may come before the three casts.
            input.TileTapped.Invoke(special.Coordinates);
            _tourist.Stage.Run();
        }

        // True stands for anything but a move: first the move that started the turn, then three
        // casts, then the move of the quick hand.
        Assert.Equal([false, true, true, true, false], fight.Battle.Commands.Take(5).Select(static command => command is not BattleCommand.Move));
    }

    /// <summary>
    /// Measures how much game time goes by in one step of 0.05 seconds. It is 0.05 at normal speed
    /// and 0.1 after a tap, so a hurried battle runs twice as fast.
    /// </summary>
    [Fact]
    public void A_tap_hurries_what_the_player_can_only_watch_until_it_is_his_turn_again()
    {
        var fight = Begin();
        fight.Move(fight.FindMove());
        Assert.Equal(0.05, RunFrame(), 3);

        _tourist.TapAt(new(0, 700));
        Assert.Equal(0.1, RunFrame(), 3);

        fight.Rest();
        // It is the player's turn again, and there is nothing to hurry. A tap in the same place
        // must leave the speed alone.
        _tourist.TapAt(new(0, 700));
        Assert.Equal(0.05, RunFrame(), 3);

        // Nor does a tap on another screen hurry what goes on below it.
        fight.Move(fight.FindMove());
        ApplicationFacade.GetManager<KelvarNavigationManager>().AddView<BattleLogsView>();
        _tourist.Until(() => Tourist.Screen is { CurrentView: BattleLogsView, NavigationQueue.Count: 0 });
        // Makes sure that the turn is still running under the other screen. Otherwise the normal
        // speed below would prove nothing.
        Assert.False(fight.Battle.Interactable);
        _tourist.TapAt(new(0, 700));
        Assert.Equal(0.05, RunFrame(), 3);

        // Runs a single step and returns the difference of the battle's own clock, which is what
        // the speed acts on.
        double RunFrame()
        {
            var before = fight.View.GameTime;
            _tourist.Stage.Run(seconds: 0.05f);
            return fight.View.GameTime - before;
        }
    }

    /// <summary>
    /// Two kinds of words with different rules: a remark of the battle waits for the player's turn
    /// and for his touch, and general news wait until he has left the battle.
    /// </summary>
    [Fact]
    public void A_remark_waits_for_the_players_turn_and_goes_at_his_next_touch_and_news_wait_for_the_end()
    {
        var fight = Begin();
        var notes = ApplicationFacade.GetEventBus<FloatingNotificationEventBus>();
        fight.Move(fight.FindPoorestMove());
        // The remark has to come while the board is closed, because the point is that it is kept
        // back.
        _tourist.Until(() => !fight.Battle.Interactable);
        fight.Battle.EventBus.ShowNotification.Invoke("battle_float_aim");
        _tourist.Stage.Run();
        Assert.Empty(_tourist.FindAll<FloatingNotification>());
        fight.Rest();
        _tourist.Until(() => _tourist.FindAll<FloatingNotification>().Count == 1);

        // Four seconds without a touch. The remark doesn't go by itself, and the tap after this is
        // what removes it.
        _tourist.Pass(4);
        Assert.Single(_tourist.FindAll<FloatingNotification>());
        _tourist.TapAt(new(0, 700));
        _tourist.Until(() => _tourist.FindAll<FloatingNotification>().Count == 0);

        notes.Tell("A letter has come.");
        _tourist.Pass(1);
        Assert.Empty(_tourist.FindAll<FloatingNotification>());
        fight.Leave();
        // The text is compared, because other notifications could appear on the way out as well.
        _tourist.Until(() => _tourist.Shows("FloatingNotification", "A letter has come."));
    }

    /// <summary>
    /// Two remarks are raised in the same turn, the advice first. The answer to something the
    /// player did overtakes it, and the advice waits until he has played three more turns.
    /// </summary>
    [Fact]
    public void An_answer_comes_at_once_and_what_is_good_to_know_when_the_player_has_played_for_a_while()
    {
        // Counts as told before the battle starts, which keeps this advice from taking a place
        // among the remarks that are checked.
        BattleRemarks.NoteTold("battle_advice_striped");
        var fight = Begin();
        fight.Move(fight.FindPoorestMove());
        _tourist.Until(() => !fight.Battle.Interactable);
        fight.Battle.EventBus.ShowNotification.Invoke("battle_float_aim");
        fight.Battle.EventBus.ShowNotification.Invoke("battle_float_auto_off");
        fight.Rest();
        _tourist.Until(() => IsTold("battle_float_auto_off"));
        for (var move = 1; move <= 3; move++)
        {
            SkipTurns(fight, 1);
            _tourist.Pass(0.3f);
            // Must be false after the first and second turn and true after the third, so coming
            // too early fails as well as not coming.
            Assert.Equal(move == 3, IsTold("battle_float_aim"));
        }

        bool IsTold(string key) => _tourist.Shows("FloatingNotification", LocalizationManager.GetLocalizedValue(key));
    }

    /// <summary>
    /// The same card is read in four states: not charged, charged for the first time, charged after
    /// an ability was used, and fallen. The advice to tap belongs to the second alone.
    /// </summary>
    [Fact]
    public void A_held_card_tells_that_its_ability_is_ready_until_the_player_has_used_one_or_what_is_left_of_a_fallen_dragon()
    {
        var fight = Begin();
        Assert.DoesNotContain("tap the card", ReadHeldCard());
        fight.Charge(fight.Team[0]);
        Assert.Contains("tap the card", ReadHeldCard());

        _tourist.Tap("slot0/card");
        fight.Rest();
        fight.Charge(fight.Team[0]);
        Assert.DoesNotContain("tap the card", ReadHeldCard());

        // Far more than any health, so the dragon falls whatever it has left.
        fight.Strike(fight.Team[0], int.MaxValue);
        fight.Rest();
        Assert.Contains("its gems hit as before", ReadHeldCard());

        // Holds the card long enough to open the panel, joins all its texts, and closes it again.
        // It waits for the panel to be gone, because the next call expects exactly one.
        string ReadHeldCard()
        {
            _tourist.Tap("slot0/card", seconds: 0.8f);
            var text = string.Join('\n', Assert.Single(_tourist.FindAll<BattleAbilityPreviewPanel>()).GetComponentsInChildren<Label>().Select(label => label.Text));
            _tourist.TapAt(new(0, 200));
            _tourist.Until(() => _tourist.FindAll<BattleAbilityPreviewPanel>().Count == 0, "the card to close by a tap on it");
            return text;
        }
    }

    /// <summary>
    /// The model has decided the whole turn before the screen has shown any of it. A card that is
    /// opened in between must tell the health from before.
    /// </summary>
    [Fact]
    public void A_card_that_is_held_during_a_turn_tells_no_more_than_has_been_seen()
    {
        var fight = Begin();
        // Taken before the turn. ConvertAll keeps the order of the team, and the list is read by
        // TeamPosition below.
        var before = fight.Team.ConvertAll(static dragon => dragon.Stamina);
        // Every enemy strikes at the end of this turn, so that somebody of the team loses health
        // for certain.
        fight.Enemies.ForEach(static enemy => enemy.CurrentAttackCountdown = 1);
        // Goes straight to the battle and not through the hands, so no time passes on the stage
        // and the views still show the old state.
        fight.Battle.ExecuteSwap(fight.FindPoorestMove());
        // Finds a dragon that is already hurt in the model. Its card is the one where the old and
        // the new number differ.
        var slot = fight.Team.FindIndex(dragon => dragon.Stamina < before[dragon.TeamPosition]);
        _tourist.Tap($"slot{slot}/card", seconds: 0.5f);

        var card = Assert.Single(_tourist.FindAll<BattleAbilityPreviewPanel>()).GetComponentsInChildren<Label>().Select(static label => label.Text).ToList();
        Assert.Contains(Numbers.OutOf(before[slot], fight.Team[slot].StaminaMax), card);
        Assert.DoesNotContain(card, static text => text.Contains("after your next move", StringComparison.Ordinal));
    }

    /// <summary>
    /// Follows a lock from its beginning to its end: the card stops shining, counts 2 and then 1,
    /// explains itself when tapped, and shines again.
    /// </summary>
    [Fact]
    public void A_charged_dragon_whose_ability_is_blocked_does_not_shine_and_tells_when_it_is_free_again()
    {
        var blocker = Fight.Enemy("ramfo_mossknoll", 5, CharacterType.BossHard);
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([1], null, blocker), "forest", "kitsw_violetwhirl"));
        fight.Rest();
        fight.Charge(fight.Team[0]);
        Assert.NotEmpty(_tourist.FindAll("slot0/ready"));

        // Charges the enemy once and lets turns pass until its ability has locked the dragon. Rest
        // runs after each turn and before the condition is looked at again.
        for (fight.Charge(fight.Enemies[0]); fight.Team[0].TurnsLocked == 0; fight.Rest())
        {
            fight.Battle.SkipTurn();
        }

        for (var moves = 2; moves > 0; moves--)
        {
            Assert.Equal($"{moves}", _tourist.Read("slot0/lock"));
            Assert.Empty(_tourist.FindAll("slot0/ready"));
            _tourist.Tap("slot0/card");
            // The remark has one wording for several moves and another for the last, so moves = 2
            // asks for "for 2 more moves" and moves = 1 for "for one more move".
            Assert.Contains(moves > 1 ? $"for {moves} more moves" : "for one more move", Assert.Single(_tourist.FindAll<FloatingNotification>()).GetComponentInChildren<Label>()!.Text);
            // The charge is still full, which shows that the tap has neither cast the ability nor
            // used it up.
            Assert.True(fight.Team[0].Spirit == fight.Team[0].SpiritMax);
            fight.Battle.SkipTurn();
            fight.Rest();
        }

        Assert.Empty(_tourist.FindAll("slot0/lock"));
        Assert.NotEmpty(_tourist.FindAll("slot0/ready"));
    }

    /// <summary>
    /// Three battles: in the first autoplay stops for each window that the player opens, in the
    /// second it waits until he could object, and in the third he does object.
    /// </summary>
    [Fact]
    public void Autoplay_rests_while_the_player_pauses_or_reads_and_goes_on_in_the_next_battle_once_the_player_could_object()
    {
        var fight = Begin();
        _tourist.Tap("autoplay");
        _tourist.Until(() => fight.Battle.Commands.Count > 0);
        // Pause and wheel open at a tap, while the card has to be held for 0.8 seconds.
        foreach (var (opener, seconds) in new[] { ("pause", 0), ("BattleView/wheel", 0), ("slot0/card", 0.8f) })
        {
            _tourist.Tap(opener, seconds);
            _tourist.Until(() => Tourist.Screen.CurrentPopup != null || Tourist.Screen.IsToolTipDisplayed());
            // The count is taken after the window has opened, because a turn that was under way
            // may still have added to it.
            var made = fight.Battle.Commands.Count;
            _tourist.Pass(10);
            Assert.Equal(made, fight.Battle.Commands.Count);

            _tourist.Back();
            _tourist.Until(() => fight.Battle.Commands.Count > made);
        }

        // The battle is ended from the player's side while autoplay is still on, so the choice
        // goes over to the next battle.
        fight.Battle.PlayerDisconnect();
        fight.Leave();
        var next = Begin();
        _tourist.Until(() => _tourist.FindAll("stillOn").Count > 0, "the word that autoplay is still on");
        // Reading a card stops the time in which the player may object. After it is closed, two
        // more seconds still bring no move, though eight have passed in all.
        _tourist.Tap("slot0/card", seconds: 0.8f);
        _tourist.Pass(6);
        Assert.True(Tourist.Screen.IsToolTipDisplayed());
        _tourist.Back();
        _tourist.Pass(2);
        Assert.Empty(next.Battle.Commands);
        _tourist.Until(() => next.Battle.Commands.Count > 0);
        Assert.Empty(_tourist.FindAll("stillOn"));
        next.Leave();

        var own = Begin();
        _tourist.Until(() => _tourist.FindAll("stillOn").Count > 0);
        _tourist.Pass(0.3f);
        // The height of the question is noted before the tap, because the tap takes the question
        // away.
        var sky = _tourist.FindAll("stillOn")[0].Transform.AnchoredPosition.Y;
        _tourist.Tap("stillOn");
        _tourist.Until(() => _tourist.FindAll<FloatingNotification>().Count > 0);
        Assert.True(_tourist.FindAll<FloatingNotification>()[0].Transform.AnchoredPosition.Y > sky, "The answer goes out of the way of the question that it takes away.");
        _tourist.Pass(6);
        // Six seconds after the objection nothing has been played, so autoplay is off and not just
        // put off.
        Assert.Empty(own.Battle.Commands);
        Assert.Empty(_tourist.Game.Warnings);
    }

    /// <summary>
    /// Autoplay is kept out of the battles up to chapter 2, node 5, and out of quests while the
    /// player stands there. The choice that was saved before takes effect at node 6.
    /// </summary>
    [Fact]
    public void Autoplay_leaves_the_first_battles_of_the_map_to_the_player_and_keeps_his_choice_for_later()
    {
        var said = new List<string>();
        ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().ShowNotification.Connect(notice => said.Add(notice.Text));
        // Saved before any battle begins, like a choice from an earlier time. It must not start
        // autoplay where the button isn't offered yet.
        AutoplayPreferences.SaveAutoPlayMode(AutoplayMode.Auto, BattleType.Exploration);
        var tenth = BeginAt(chapter: 2, node: 5);
        Assert.Empty(_tourist.FindAll("autoplay"));
        tenth.Battle.PlayerDisconnect();
        // Tries to bring autoplay back by the way that the game uses after an interruption. The
        // six seconds that follow show that nothing is played.
        tenth.Battle.RestoreAutoplay();
        _tourist.Pass(6);
        Assert.Empty(tenth.Battle.Commands);
        Assert.Empty(said);
        tenth.Leave();

        var quest = new Fight(_tourist, Fight.Plan(BattleType.TieredQuest, Fight.Waves([1], null, Fight.Enemy("kitvo_poppytail", 60))));
        quest.Rest();
        Assert.Empty(_tourist.FindAll("autoplay"));
        _tourist.Pass(6);
        Assert.Empty(quest.Battle.Commands);
        quest.Leave();

        var eleventh = BeginAt(chapter: 2, node: 6);
        _tourist.Until(() => eleventh.Battle.Commands.Count > 0, "autoplay to go on with the choice of before");
        // Switches autoplay off again, so that the last part of the test begins without it.
        _tourist.Tap("autoplay");
        eleventh.Leave();

        // Whoever had never used it hears of it when it opens, and only once.
        BeginAt(chapter: 1, node: 1).Leave();
        // Drops what was said up to here. The two battles after this start at the same node, and
        // the announcement may come in one of them only.
        said.Clear();
        BeginAt(chapter: 2, node: 6).Leave();
        BeginAt(chapter: 2, node: 6).Leave();
        Assert.Single(said, text => text.Contains("AUTO can play for you"));

        // Puts the player at a node that is counted from 1, by replacing the whole state of the
        // map, and begins a battle there.
        Fight BeginAt(int chapter, int node)
        {
            var place = new ExplorationModeState { CurrentRegionNumber = 1, CurrentChapterIndex = chapter - 1, CurrentNodeIndex = node - 1 };
            ApplicationFacade.GetModel<ExplorationModelV2>().SetCurrentExplorationState(new ExplorationState { ExplorationModeStates = [place] });
            return Begin();
        }
    }

    /// <summary>
    /// After a defeat the player pays to go on. Autoplay was on when he lost, and it has to
    /// announce itself again and leave him time before it plays.
    /// </summary>
    [Fact]
    public void Autoplay_that_has_lost_gives_the_player_time_to_take_over_when_he_pays_to_go_on()
    {
        var fight = Begin();
        _tourist.Tap("autoplay");
        // Each dragon takes exactly what health it has, so the whole team falls at once.
        fight.Team.ForEach(dragon => fight.Strike(dragon, dragon.Stamina));
        _tourist.Until(() => fight.Battle.InstanceData.IsOver && fight.Battle.IsAtRest);
        fight.Battle.EventBus.ContinuePurchased.Invoke();
        // Counted after the purchase. The moves of the lost part stay in the list and must not be
        // mistaken for new ones.
        var made = fight.Battle.Commands.Count;

        _tourist.Until(() => fight.Battle.Interactable);
        _tourist.Pass(2);
        Assert.Equal(made, fight.Battle.Commands.Count);
        Assert.NotEmpty(_tourist.FindAll("stillOn"));
        _tourist.Until(() => fight.Battle.Commands.Count > made);
    }

    /// <summary>
    /// The bag adds up loot of one kind, but keeps rare loot apart, and it must do so without
    /// writing the sum into the items that were dropped.
    /// </summary>
    [Fact]
    public void The_bag_joins_like_loot_without_changing_what_was_dropped()
    {
        LootItem Coins(int amount, bool isRare = false) => new() { IsRare = isRare, ResourcePair = new() { Type = ResourceType.Fish, Amount = amount } };
        var fight = Begin();
        var first = Coins(10);
        // Two common items of 10 and 5 and a rare one of 7, all of the same resource. Joined, they
        // make two entries, 15 and 7.
        fight.Battle.Model.SetRandomLoot([new DragonLootList { Loots = [first, Coins(5), Coins(7, isRare: true)] }]);
        LootBagContent? bag = null;
        // The bag is asked over the event bus, so the listener has to stand before the request is
        // sent. It stays null if no answer comes.
        fight.Battle.EventBus.RespondLootBagContent.Connect(content => bag = content);

        fight.Strike(fight.Enemies[0], int.MaxValue);
        _tourist.Pass(3);
        fight.Battle.EventBus.RequestLootBagContent.Invoke();

        Assert.Equal([7, 15], bag!.Contents.Select(item => (int)item.ResourcePair!.Amount));
        // The first item was the one that the others could have been added to. It must still hold
        // 10 and not 15.
        Assert.Equal(10, first.ResourcePair!.Amount);
    }

    /// <summary>
    /// Of 14 fish 9 came from the bag. A player who has finished the lessons sees 5 and "9 from the
    /// bag", one who is still learning sees the 14 undivided. The texts are sorted as words, so
    /// "14" stands before "8".
    /// </summary>
    [Theory]
    [InlineData(TutorialOverallState.Done, new[] { "5", "8", "9 from the bag" })]
    [InlineData(TutorialOverallState.Started, new[] { "14", "8" })]
    public void The_victory_shows_what_was_in_the_bag_apart_from_other_rewards_once_the_player_has_seen_a_bag(TutorialOverallState lessons, string[] rewards)
    {
        ApplicationFacade.GetModel<TutorialsModel>().UpdateTutorialStates([new() { TutorialId = TutorialsModel.BasicTutorialId, CurrentStepId = "TapFishery", OverallState = lessons }]);
        var fight = Begin();
        fight.Battle.Model.SetRandomLoot([new DragonLootList { Loots = [new LootItem { ResourcePair = new() { Type = ResourceType.Fish, Amount = 9 } }] }]);
        // The enemy has to fall and its loot has to reach the bag before the victory, or nothing
        // could be set apart.
        fight.Strike(fight.Enemies[0], int.MaxValue);
        _tourist.Pass(3);
        fight.Battle.Model.RewardsGained = new RewardPayload { RawResourcesGiven = new() { [(int)ResourceType.Fish] = 14, [(int)ResourceType.Coin] = 8 } };
        fight.Battle.EventBus.GameOverSequenceReady.Invoke(true);
        _tourist.Until(() => _tourist.FindAll<VictoryReward>().Count == rewards.Length);
        _tourist.Pass(1);

        Assert.Equal(rewards, _tourist.FindAll<VictoryReward>().Select(static tile =>
            tile.GetComponentsInChildren<Label>().Single(static label => label.GameObject.Name == "amount").Text + (tile.Sack.Active ? " from the bag" : "")).Order());
    }

    /// <summary>
    /// One blow goes through a shield into the health. The bars must show this in two steps, the
    /// shield first.
    /// </summary>
    [Fact]
    public void A_blow_is_seen_to_break_the_shield_before_it_takes_health()
    {
        var fight = Begin();
        var enemy = fight.Enemies[0];
        var plate = fight.View.Ui.Enemies.GetEnemyUi(enemy.DragonInstance)!;
        // Reads how full a bar is from the right anchor of its picture, which runs from 0 to 1.
        float Seen(string bar) => plate.GetComponentsInChildren<Picture>().Single(picture => picture.GameObject.Name == bar).Transform.AnchorMax.X;
        // A shield of half the full health. The blow below is as large as the full health, so it
        // breaks the shield and takes about half of the health too.
        fight.Battle.PlayAction(enemy.SetShield(enemy, enemy.StaminaMax / 2)!);
        _tourist.Pass(2);
        var (health, shield) = (Seen("healthFill"), Seen("shieldFill"));

        fight.Strike(enemy, enemy.StaminaMax);
        _tourist.Until(() => Seen("shieldFill") < shield);
        // Looked at in the first moment in which the shield's bar has shrunk. The health's bar
        // must not have moved yet.
        Assert.Equal(health, Seen("healthFill"));

        _tourist.Until(() => Seen("healthFill") < health);
    }

    /// <summary>
    /// The bar follows the health closely, glows when little is left, and stays visible down to the
    /// last point.
    /// </summary>
    [Fact]
    public void The_bar_of_an_enemy_tells_how_much_is_left_down_to_the_last_blow()
    {
        var fight = Begin();
        var enemy = fight.Enemies[0];
        foreach (var (share, burns) in new[] { (0.3f, false), (0.15f, true) })
        {
            // Strikes just so hard that the given share remains. With 1000 points at most and a
            // share of 0.3, the blow leaves 300.
            fight.Strike(enemy, enemy.Stamina - (int)(share * enemy.StaminaMax));
            _tourist.Pass(2);
            Assert.Equal(share, Find("healthFill")!.Transform.AnchorMax.X, 0.01f);
            Assert.Equal(burns, Find("lastGlow") != null);
        }

        fight.Strike(enemy, enemy.Stamina - 1);
        _tourist.Pass(2);
        // One single point is left. A bar true to scale would be invisible, so it must keep a
        // width between a tenth and 0.15.
        Assert.InRange(Find("healthFill")!.Transform.AnchorMax.X, 0.1f, 0.15f);

        // Looks among the active pictures of the plate and returns null if there is none of that
        // name, which is how the missing glow at 0.3 is recognised.
        Picture? Find(string part) =>
            fight.View.Ui.Enemies.GetEnemyUi(enemy.DragonInstance)!.GetComponentsInChildren<Picture>().Find(picture => picture.GameObject.Name == part);
    }

    /// <summary>
    /// Two abilities are cast, one that makes the enemy burn and one that strengthens. The first is
    /// checked at the bar, the second at the numbers of a later blow.
    /// </summary>
    [Fact]
    public void A_burning_enemy_shows_how_much_of_its_health_the_fire_will_take_and_the_blows_of_a_strengthened_dragon_wear_its_sign()
    {
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([1], null, Fight.Enemy("kitvo_poppytail", 60)), "forest", "foasw_inkripple", "twifo_fenlight"));
        fight.Rest();
        foreach (var slot in new[] { 0, 1 })
        {
            fight.Charge(fight.Team[slot]);
            _tourist.Tap($"slot{slot}/card");
            fight.Rest();
        }

        var enemy = fight.Enemies[0];
        // The share that remains when the fire has done its work. With 500 of 1000 points and a
        // coming loss of 100 it is 0.4, and the doomed part of the bar has to reach from 0.4 to
        // 0.5.
        var rest = (float)(enemy.Stamina - enemy.GetComingLoss()) / enemy.StaminaMax;
        Assert.Equal(enemy.StaminaFillRatio, Find("healthFill").AnchorMax.X, 0.01f);
        Assert.Equal(rest, Find("healthDoomed").AnchorMin.X, 0.01f);
        Assert.Equal(enemy.StaminaFillRatio, Find("healthDoomed").AnchorMax.X, 0.01f);
        // Without any coming loss both ends would be equal, and the comparisons above would pass
        // for an empty part.
        Assert.True(rest < enemy.StaminaFillRatio);

        fight.Battle.SkipTurn();
        _tourist.Until(() => _tourist.FindAll("numbers/text/sign").Count > 0);

        RectTransform Find(string part) => _tourist.FindAll($"plates/{part}").Single().Transform;
    }

    /// <summary>
    /// The part of the health that is at stake appears when enemies are about to strike, and goes
    /// when they have fallen.
    /// </summary>
    [Fact]
    public void A_card_shows_that_its_dragon_may_fall_and_nothing_while_nobody_strikes()
    {
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([2], null, Fight.Enemy("kitvo_poppytail", 60)), "forest", "foasw_inkripple", "twifo_fenlight"));
        // With a countdown of 5 nobody strikes soon, so the card must show nothing at stake
        // although the enemies are there.
        fight.Enemies.ForEach(enemy => enemy.CurrentAttackCountdown = 5);
        fight.Rest();
        Assert.Empty(_tourist.FindAll("slot0/healthAtStake"));

        var dragon = fight.Team[0];
        // Takes four fifths of the health, so that the next blows could fell the dragon.
        fight.Strike(dragon, dragon.StaminaMax * 4 / 5);
        // The skipped turn below brings these countdowns closer to a blow without letting it fall
        // yet.
        fight.Enemies.ForEach(enemy => enemy.CurrentAttackCountdown = 2);
        fight.Battle.SkipTurn();
        fight.Rest();
        Assert.True(dragon.IsThreatened());
        var part = _tourist.FindAll("slot0/healthAtStake").Single().Transform;
        // The part at stake starts at 0 and ends where the health ends: all that is left may be
        // lost.
        Assert.Equal(0, part.AnchorMin.X, 0.01f);
        Assert.Equal(dragon.StaminaFillRatio, part.AnchorMax.X, 0.01f);

        fight.Enemies.ForEach(enemy => fight.Strike(enemy, enemy.Stamina));
        fight.Battle.SkipTurn();
        fight.Rest();
        Assert.Empty(_tourist.FindAll("slot0/healthAtStake"));
    }

    /// <summary>
    /// A dragon heals itself while part of its health is at stake. The shown part must keep its
    /// width until the healing has been seen, although the model already has the new health.
    /// </summary>
    [Fact]
    public void What_a_dragon_gains_is_never_shown_as_if_it_would_be_lost()
    {
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([1], null, Fight.Enemy("twitu_coldspark", 30)), "forest", "foaskyfo_lilybob", "twitu_coldspark"));
        fight.Rest();
        var dragon = fight.Team[0];
        fight.Strike(dragon, dragon.StaminaMax * 6 / 10);
        fight.Charge(dragon);
        var (health, atStake) = (dragon.Stamina, GetWidth());
        Assert.True(atStake > 0);

        // The board may open before all is seen that the battle has decided.
        var widths = new List<float>();
        _tourist.Tap("slot0/card");
        // The model has healed at once, in the same step as the tap, and the screen has yet to
        // follow.
        Assert.True(dragon.Stamina > health);
        // Raised by hand to open the board early, while the healing is still being shown.
        fight.Battle.EventBus.GridReady.Invoke();
        // The condition also collects: it notes the width each time it is asked, until the battle
        // rests and the card shows more health than before.
        _tourist.Until(() =>
        {
            widths.Add(GetWidth());
            return fight.Battle.IsAtRest && fight.View.Ui.Team.Cards[0].Sliders.Health > health;
        });
        Assert.All(widths, width => Assert.Equal(atStake, width, 0.01f));

        float GetWidth() => _tourist.FindAll("slot0/healthAtStake").Single().Transform is var part ? part.AnchorMax.X - part.AnchorMin.X : 0;
    }

    /// <summary>
    /// Two enemies strike the same dragon. First both numbers have to be readable, then both blows
    /// miss and each must say so, with a sign for the reason.
    /// </summary>
    [Fact]
    public void Each_enemy_that_strikes_a_dragon_leaves_a_number_of_his_own_or_is_seen_to_miss_it_and_why()
    {
        // Words about the dark columns would stand among the numbers.
        BattleRemarks.NoteTold("battle_float_dark");
        BattleRemarks.NoteTold("battle_float_dark");
        // Two different kinds of enemy, whose losses can be told apart by their numbers.
        var enemies = Fight.Waves([2], null, Fight.Enemy("kitvo_poppytail", 20), Fight.Enemy("belvo_clangor", 20));
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, enemies, "forest", "saisw_duskpennant"));
        var target = fight.Team[0];
        fight.Rest();
        // Notes the losses that the dragon's own bus reports, in the order in which they arrive.
        // The shown numbers have to have the same order.
        var losses = new List<int>();
        ((BattleDragon)target.DragonInstance!).EventBus.DamageReceived.Connect((damage, _) => losses.Add(damage.Damage));
        Strike();
        Assert.Equal(losses.Select(static loss => Numbers.Write(loss)), ReadNumbers());

        fight.Rest();
        fight.Charge(target);
        // The dragon uses its ability before the second strike. With the draws that are set below,
        // the blows miss it now.
        _tourist.Tap("slot0/card");
        fight.Rest();
        // Entries 1 to 21 are filled with nine tenths of the largest int. Handing them to the
        // battle's random numbers takes chance out of the second strike.
        var highDraws = new int[56];
        Array.Fill(highDraws, (int)(0.9f * int.MaxValue), 1, 21);
        fight.Battle.Rng.ForceState(0, 21, highDraws);
        Strike();
        Assert.Equal(["Missed", "Missed"], ReadNumbers());
        Assert.Equal(2, _tourist.FindAll("numbers/text/sign").Count);

        // Empties the list first, so that waiting for two entries means the two blows of this
        // turn. Every enemy is set to strike at once.
        void Strike()
        {
            losses.Clear();
            fight.Enemies.ForEach(static enemy => enemy.CurrentAttackCountdown = 1);
            fight.Battle.SkipTurn();
            _tourist.Until(() => losses.Count == 2, "both attacks");
        }

        List<string> ReadNumbers() => _tourist.FindAll("numbers/text").ConvertAll(static text => text.GetComponent<Label>()!.Text);
    }

    /// <summary>
    /// The enemy first strengthens itself, and the player's dragon then takes that strength over.
    /// The text behind the sign on its card must give the value that the model holds.
    /// </summary>
    [Fact]
    public void The_card_of_a_thief_tells_how_strong_its_loot_makes_it()
    {
        var owner = Fight.Enemy("twifo_fenlight", 200, CharacterType.BossHard);
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([1], null, owner), "forest", "kitsw_violetwhirl"));
        fight.Rest();
        fight.Charge(fight.Enemies[0]);
        // Casts for the enemy directly and plays the result, so the test doesn't have to wait for
        // its turn.
        fight.Battle.PlayAction(fight.Battle.BattleSystem.CastAbility(fight.Enemies[0], isPlayer: false, out _)!);
        fight.Rest();
        fight.Charge(fight.Team[0]);
        _tourist.Tap("slot0/card");
        fight.Rest();

        _tourist.Tap("slot0/iconsTouch");
        _tourist.Pass(0.4f);

        var strength = fight.Team[0].GetBehaviour<AttackModifierDragonBehaviour>()!.Value;
        // The value is a share and is shown in whole percent, so 0.25 is looked for as "25%".
        Assert.Contains($"{strength * 100:0}%", _tourist.Read());
    }

    /// <summary>In stage units, of which a cell has 161.</summary>
    [Theory]
    [InlineData(20, 0, true)]
    [InlineData(40, 0, false)]
    [InlineData(40, -40, false)]
    public void A_finger_may_tremble_on_a_special_tile_and_a_drag_that_is_given_up_fires_none(float there, float back, bool fires)
    {
        var fight = Begin();
        // Makes a bomb and works from its place on the stage. The two offsets are added to this
        // point.
        var place = StageSpace.ToStage(fight.View.Grid.GetTilePosition(fight.MakeSpecial(3, 2, TileType.Bomb)));
        _tourist.Stage.Hands.MoveTo(place);
        _tourist.Stage.Hands.PressButton();
        _tourist.Stage.Hands.MoveTo(place + new Vector2(there, 0));
        // This frame lets the game see the finger at its farthest point. In the last case the
        // finger is back where it began when it rises, and the bomb must still stay.
        _tourist.Stage.Run();
        _tourist.Stage.Hands.MoveTo(place + new Vector2(there + back, 0));
        _tourist.Stage.Hands.ReleaseButton();
        _tourist.Stage.Run();
        // A shift of 20 counts as trembling and fires the bomb. A shift of 40 is a drag that was
        // given up, whether the finger has come back or not.
        Assert.Equal(fires ? 1 : 0, fight.Battle.Commands.Count);
    }

    /// <summary>
    /// The button goes down and isn't released before the window loses the player's attention. The
    /// gem must not stay enlarged.
    /// </summary>
    [Fact]
    public void A_tile_that_is_held_shrinks_again_when_the_player_turns_to_another_window()
    {
        var fight = Begin();
        var art = fight.View.Grid.FindTileView(fight.Battle.Board.TileGrid[new CellCoord(3, 2)]!.Uid)!.GetComponentInChildren<Picture>()!.Transform;
        var size = art.WorldScale.X;
        _tourist.Stage.Hands.MoveTo(StageSpace.ToStage(fight.View.Grid.GetTilePosition(new CellCoord(3, 2))));
        _tourist.Stage.Hands.PressButton();
        // Waits until the gem has grown by more than a tenth, so that there is something to
        // shrink.
        _tourist.Until(() => art.WorldScale.X > size * 1.1f);

        _tourist.Stage.Hands.Turn(toThisWindow: false);
        _tourist.Until(() => art.WorldScale.X < size * 1.01f);

        Assert.Empty(fight.Battle.Commands);
    }

    /// <summary>
    /// The one test that undoes what the constructor has marked as read. Autoplay is on as well,
    /// and must not play behind the open explanation.
    /// </summary>
    [Fact]
    public void A_new_great_dragon_waits_until_the_player_has_read_how_it_is_beaten()
    {
        Tourist.Player.SetAlphaRulesSeen(new Dictionary<string, bool>());
        // Written to the saved preferences before the fight, and set back to Off further down in
        // this test.
        AutoplayPreferences.SaveAutoPlayMode(AutoplayMode.Auto, BattleType.Alpha);
        var plan = Fight.Plan(BattleType.Alpha, Fight.Waves([1], Fight.Enemy("spcl_mi_1", 12, CharacterType.Alpha)));
        plan.SetupInfo.AlphaHp = 40_000;
        var fight = new Fight(_tourist, plan);
        _tourist.WaitForPopup<AlphaRulePopupHandler>();
        // Ten seconds are more than autoplay waits elsewhere in these tests, so the popup is what
        // holds it back.
        _tourist.Pass(10);
        Assert.Empty(fight.Battle.Commands);

        // Only now he can see that autoplay is about to begin.
        _tourist.Back();
        // The time to object starts when the popup has closed. After two seconds the notice stands
        // there and nothing has been played.
        _tourist.Pass(2);
        Assert.NotEmpty(_tourist.FindAll("stillOn"));
        Assert.Empty(fight.Battle.Commands);
        _tourist.Until(() => fight.Battle.Commands.Count > 0);
        AutoplayPreferences.SaveAutoPlayMode(AutoplayMode.Off, BattleType.Alpha);

        // Looks up the one colour that is strong against this enemy. Single throws if two colours
        // were, in which case one gem couldn't stand for the rule.
        var stunning = BattleUtil.SpecializationStrengths.Single(color => color.Value == fight.Enemies[0].ElementColor).Key;
        Assert.Equal(AssetDatabase.GetDragonsCardAssets(stunning)!.Gem.LoadSync(), _tourist.FindAll("stunGem")[0].GetComponent<Picture>()!.Art);
    }

    /// <summary>
    /// The dead must have left the field at two moments: when the next wave stands there, and when
    /// the result appears.
    /// </summary>
    [Fact]
    public void The_fallen_are_gone_before_the_next_wave_comes_and_before_the_victory()
    {
        var kind = Tourist.Player.Dragons.First().Value.Id;
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([1, 1], null, Fight.Enemy(kind, 60))));
        fight.Rest();
        var first = (BattleDragon)fight.Enemies[0].DragonInstance!;
        fight.Strike(first.Model, int.MaxValue);
        // Lets the battle look at its enemies without a turn, which brings up the next wave.
        fight.Battle.PlayAction(fight.Battle.BattleSystem.CheckActiveEnemies(out _, out _)!);
        _tourist.Until(() => _tourist.FindAll("VfxWaveBanner").Count > 0, "the banner");
        // While the banner is shown the first enemy is down, but it may still be fading. It has to
        // have vanished when the next one is there.
        Assert.True(first.IsDown);
        _tourist.Until(() => fight.Enemies[0].DragonInstance is BattleDragon next && !next.HasVanished(), "the next wave");
        Assert.True(first.HasVanished());

        fight.Rest();
        var inBag = 0;
        LootItem Fish(bool isRare) => new() { IsRare = isRare, ResourcePair = new() { Type = ResourceType.Fish, Amount = 5 } };
        // Replaces the loot after the first wave, so the two items counted below come from the
        // last enemy.
        fight.Battle.Model.SetRandomLoot([new DragonLootList { Loots = [Fish(isRare: false), Fish(isRare: true)] }]);
        fight.Battle.EventBus.LootReceived.Connect(_ => inBag++);
        var last = Fell();
        fight.Battle.EventBus.GameOverSequenceReady.Invoke(true);
        // The victory is announced at this point, and the screen for it has to wait for the fallen
        // enemy and its loot.
        Assert.Empty(_tourist.FindAll<ResultScreen>());

        _tourist.Until(() => _tourist.FindAll<ResultScreen>().Count > 0);
        Assert.True(last.HasVanished());
        Assert.Equal(2, inBag);

        // Strikes down the first enemy of the present wave and waits until the view knows it. It
        // returns the view, because fight.Enemies may change afterwards.
        BattleDragon Fell()
        {
            var dragon = (BattleDragon)fight.Enemies[0].DragonInstance!;
            fight.Strike(dragon.Model, int.MaxValue);
            _tourist.Until(() => dragon.IsDown);
            return dragon;
        }
    }

    /// <summary>
    /// The leader is still falling when the last of his friends has gone. His hat flies off, so it
    /// can't stay on his head as well.
    /// </summary>
    [Fact]
    public void The_leader_falls_more_slowly_than_his_friends_when_a_battle_is_won_and_loses_his_hat()
    {
        ApplicationFacade.GetModel<ExplorationModelV2>().ExplorationState!.CurrentRegionNumber = 1;
        var leader = BattleDatabase.Get().GetBattleByNodeIdAndMode(ExplorationDatabase.Get().GetAllRegions()[0].Chapters![0].Nodes![0].Id, 0)!.Bosses![0];
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([3], leader, Fight.Enemy("kitvo_poppytail", 5))));
        fight.Rest();
        var enemies = fight.Enemies.ConvertAll(static enemy => (BattleDragon)enemy.DragonInstance!);
        var last = enemies.Single(static enemy => enemy.IsLeader);
        // The battle has to count as won before the enemies fall, because the slow fall belongs to
        // a victory.
        fight.Battle.InstanceData.End(isVictory: true, alphaDamage: 0);
        fight.Enemies.ForEach(enemy => fight.Strike(enemy, int.MaxValue));
        _tourist.Until(() => _tourist.FindAll("VfxLostHat").Count > 0, "the hat in the air");
        Assert.Null(last.GetComponentInChildren<Puppet>()!.Hat);

        // Leaves the leader out, and the next line checks that he is still there in this very
        // moment.
        _tourist.Until(() => enemies.TrueForAll(enemy => enemy == last || enemy.HasVanished()));
        Assert.False(last.HasVanished());
        _tourist.Until(last.HasVanished, "the end of the fall");
    }

    /// <summary>
    /// A special gem is placed in the view alone, so what goes off here is part of the show and
    /// needs no move of the model.
    /// </summary>
    [Fact]
    public void Special_gems_that_are_left_go_off_for_a_victory()
    {
        var fight = Begin();
        var grid = _tourist.FindAll<GridView>().Single();
        var special = grid.TileViews.First();
        // Keeps the gem's colour and changes its type, which makes it one that clears a row.
        special.Value.Initialize(TileType.Row, special.Value.Color, isPale: false);
        fight.Battle.EventBus.GameOverSequenceReady.Invoke(true);

        _tourist.Until(() => _tourist.FindAll<ResultScreen>().Count > 0);
        // Exactly one row is gone: on a board of 7 by 5 cells, 28 of 35 tiles are left.
        Assert.Equal((BattleSystem.GridHeight - 1) * BattleSystem.GridWidth, grid.TileViews.Count);
    }

    /// <summary>
    /// The victory has nothing special to report about itself, and uses the place for the dragon
    /// that the player can win next on the map.
    /// </summary>
    [Fact]
    public void A_victory_without_a_word_of_its_own_tells_whom_the_next_battles_on_the_map_bring()
    {
        var fight = Begin();
        // One point of damage is enough to take a victory without a scratch out of the picture.
        fight.Strike(fight.Team[0], 1);
        fight.Battle.EventBus.GameOverSequenceReady.Invoke(true);
        _tourist.Until(() => _tourist.FindAll<BattleVictoryScreen>().Count > 0);

        Assert.Contains(NextDragon.Find()!.Tell(), _tourist.Read("BattleVictoryScreen"), StringComparison.Ordinal);
    }

    /// <summary>
    /// German is set here, and the longest remark of all dragons is measured against the plate that
    /// has to hold it.
    /// </summary>
    [Fact]
    public void Even_the_longest_words_about_the_next_dragon_stay_on_their_plate_below_a_victory()
    {
        var fight = Begin();
        fight.Strike(fight.Team[0], 1);
        ApplicationFacade.GetManager<LocalizationLoader>().SetLanguage(OmbrelNet.Framework.Language.German);
        // Without any dragon of his own and with this place on the map, the next dragon is known,
        // so the exact sentence can be compared.
        Tourist.Player.ResetOwnedDragons([]);
        MapWalks.Map.SetCurrentExplorationState(new() { CurrentExplorationMode = ExplorationMode.Normal, ExplorationModeStates = [new()], CurrentRegionNumber = 1, CurrentNodeIndex = 4 });
        fight.Battle.EventBus.GameOverSequenceReady.Invoke(true);
        _tourist.Until(() => _tourist.FindAll<BattleVictoryScreen>().Count > 0);
        _tourist.Pass(2);

        var words = _tourist.FindAll("BattleVictoryScreen/remarkText").Single().GetComponentInChildren<Label>()!;
        Assert.Equal("Noch ein Sieg, dann bekommst du den Drachen Farnspiere.", words.Text);
        // Goes through every dragon that can be owned and puts the longest sentence into the
        // label, so a new long name is covered without a change here.
        words.Text = DragonDatabase.Get().AllDragons.Where(static kind => kind.Species.CanBeOwned()).Select(static kind => new NextDragon(kind, 1).Tell()).MaxBy(static text => text.Length)!;
        // Compares the width that the laid out text takes with the width of its label, and reports
        // both on failure.
        Assert.True(words.Layout.Size.X <= words.Transform.Size.X, $"{words.Text} needs {words.Layout.Size.X}, and has {words.Transform.Size.X}.");
        var (plate, screen) = (_tourist.FindAll("BattleVictoryScreen/remark").Single().Transform.WorldRect, _tourist.FindAll<BattleVictoryScreen>().Single().Transform.WorldRect);
        // The plate as a whole must lie inside the screen from left to right, not just the text
        // inside the plate.
        Assert.True(plate.Min.X > screen.Min.X && plate.Max.X < screen.Max.X, $"{plate} in {screen}");
    }

    /// <summary>
    /// Most of the team has fallen when the victory comes, and ten different rewards are given. The
    /// words must fit the first, and the list must show all of the second without scrolling.
    /// </summary>
    [Fact]
    public void A_narrow_victory_is_called_so_and_all_that_it_brings_is_in_sight()
    {
        var fight = Begin();
        // Fells three dragons of the team, which makes the victory a narrow one.
        fight.Team.Take(3).ToList().ForEach(dragon => fight.Strike(dragon, int.MaxValue));
        ResourceType[] won =
        [
            ResourceType.Xp, ResourceType.Egg, ResourceType.Rune, ResourceType.Coin, ResourceType.Fish, ResourceType.ScaleCunningPolished,
            ResourceType.ScaleDefenderPolished, ResourceType.ScaleSavagePolished, ResourceType.ScaleTacticalPolished, ResourceType.ScaleValorousPolished,
        ];
        fight.Battle.Model.RewardsGained = new RewardPayload { RawResourcesGiven = won.ToDictionary(static type => (int)type, static _ => 1250) };
        // Opens the bag before the victory. A window that is left open would cover the result, so
        // it must have closed by itself.
        _tourist.Tap(_tourist.FindAll<LootBagInspector>().Single());
        Assert.True(Tourist.Screen.IsToolTipDisplayed());
        fight.Battle.EventBus.GameOverSequenceReady.Invoke(true);
        _tourist.Until(() => _tourist.FindAll<VictoryReward>().Count == won.Length);
        _tourist.Pass(1);

        Assert.False(Tourist.Screen.IsToolTipDisplayed());
        Assert.Contains("That was close!", _tourist.Read("BattleVictoryScreen"), StringComparison.Ordinal);
        // HasMore is true when rewards lie outside the visible part. For ten of them it must be
        // false.
        Assert.False(_tourist.FindAll<BattleVictoryScreen>().Single().GetComponentInChildren<ScrollView>()!.HasMore);
    }

    /// <summary>
    /// Damage is booked for one dragon, and another one is felled. The test then looks at the team
    /// on the result, first before it walks in and later while it cheers.
    /// </summary>
    [Fact]
    public void After_a_victory_whoever_has_done_most_stands_in_front_and_whoever_has_fallen_looks_on()
    {
        var fight = Begin();
        // Writes the damage to the statistics without a blow. The amount is large enough to put
        // this dragon ahead of the others.
        fight.Battle.BattleSystem.TrackedDataStats.RegisterBasicDamage(1, fight.Team[2], 100_000);
        fight.Strike(fight.Team[1], int.MaxValue);
        fight.Battle.EventBus.GameOverSequenceReady.Invoke(true);
        _tourist.Until(() => _tourist.FindAll<BattleVictoryScreen>().Exists(static screen => screen.GetComponent<Animator>()!.Timeline.GetState().Name == "intro"));
        // While the introduction plays, the waiting dragons must stand outside the stage. Each
        // puppet's rectangle is compared with that of the whole stage around its middle.
        Assert.DoesNotContain(
            _tourist.FindAll<ResultTeam>().Single().GetComponentsInChildren<Puppet>(),
            static waiting => StageSpace.ToStage(waiting.Transform, waiting.Transform.Rect).Overlaps(Rect.FromCorners(StageSpace.Size / -2, StageSpace.Size / 2)));

        // Collects everybody who has leapt at any time, because the dragons needn't all leap in
        // the same frame.
        var cheering = new HashSet<string>();
        _tourist.Until(() =>
        {
            var leaping = _tourist.FindAll<BattleVictoryScreen>().SelectMany(static screen => screen.GetComponentsInChildren<Puppet>())
                .Where(static dragon => dragon.GetComponent<Animator>()!.Timeline.GetState().Name == "level_up")
                .Select(static dragon => dragon.GameObject.Name)
                .ToHashSet();
            cheering.UnionWith(leaping);
            // Ends when nobody leaps any more and at least one has leapt. Without the second part
            // it would end before the cheering begins.
            return leaping.Count == 0 && cheering.Count > 0;
        });
        // One less than the team: the fallen dragon looks on.
        Assert.Equal(fight.Team.Count - 1, cheering.Count);
        Assert.DoesNotContain("third", cheering);
    }

    /// <summary>
    /// Before the battle the trust was 35 and after it 42. The reward has to show the difference,
    /// +7, and not one of the two totals.
    /// </summary>
    [Fact]
    public void A_victory_tells_how_much_trust_was_won_and_not_where_it_stands()
    {
        var fight = Begin();
        var kind = fight.Team[0].DragonId;
        (fight.Battle.Model.RewardsGained, fight.Battle.Model.TrustBefore) =
            (new RewardPayload { RawTrustsGiven = { [kind] = 42 } }, new Dictionary<string, int> { [kind] = 35 });
        fight.Battle.EventBus.GameOverSequenceReady.Invoke(true);

        _tourist.Until(() => _tourist.FindAll<VictoryReward>().Count > 0);
        Assert.Contains(">+7<", Village.VillageGame.Read(_tourist.FindAll<VictoryReward>().Single().GameObject), StringComparison.Ordinal);
        // The reward is a card that can be tapped, and it opens the panel that explains the trust.
        _tourist.Tap(_tourist.FindAll<VictoryReward>().Single().GetComponentInChildren<DragonCardUI>()!);
        _tourist.Until(() => _tourist.FindAll<BattleAbilityPreviewPanel>().Count > 0, "what hearts are good for");
    }

    /// <summary>
    /// The list scrolls down once by itself to show that there is more, and goes back up. A player
    /// who turns the wheel meanwhile keeps control of it.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_victory_shows_once_that_it_has_more_rewards_than_fit_unless_the_player_turns_the_wheel(bool turnsWheel)
    {
        var fight = Begin();
        fight.Battle.Model.RewardsGained = new RewardPayload();
        // Thirteen resources that follow each other in the enum, which is more than the list can
        // show at once.
        foreach (var kind in Enumerable.Range((int)ResourceType.ScaleDefenderStandard, 13))
        {
            fight.Battle.Model.RewardsGained.RawResourcesGiven[kind] = 5;
        }

        fight.Battle.EventBus.GameOverSequenceReady.Invoke(true);
        _tourist.Until(() => _tourist.FindAll<VictoryReward>().Count == 13);
        var list = _tourist.FindAll<BattleVictoryScreen>().Single().GetComponentInChildren<ScrollView>()!;
        // The position is 1 at the top and 0 at the bottom, so this waits until the list has gone
        // all the way down.
        _tourist.Until(() => list.VerticalNormalizedPosition < 0.01f);
        if (turnsWheel)
        {
            _tourist.MoveTo(Inspection.MiddleOf(list.Transform));
            _tourist.Stage.Hands.TurnWheel(new(0, 1));
            _tourist.Pass(2);
        }

        // The comparison with 0.99 is made first and its result is then compared with the flag.
        // Without the wheel the list has to return to the top, and with it the list must not be
        // there.
        _tourist.Until(() => list.VerticalNormalizedPosition > 0.99f != turnsWheel);
    }

    /// <summary>
    /// Three hits on each of five enemies in one moment, and later two hits in a row on one of
    /// them. No number may lie on another or on the combo counter.
    /// </summary>
    [Fact]
    public void Numbers_that_rise_together_do_not_cover_each_other()
    {
        var kind = Tourist.Player.Dragons.First().Value.Id;
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([5], null, Fight.Enemy(kind, 60))));
        fight.Rest();
        // Brings up the combo counter, whose text takes part in the comparison below.
        fight.Battle.EventBus.ComboChanged.Invoke(12, 1);
        foreach (var enemy in fight.Enemies)
        {
            foreach (var type in new[] { DamageType.Strong, DamageType.Weak, DamageType.Basic })
            {
                Hit(enemy, type);
            }
        }

        _tourist.Pass(0.3f);
        AssertReadable(15);

        // The strikes of one ability follow each other before the first number has faded.
        _tourist.Pass(1);
        // By now the numbers from before are gone, so the sum is made of these two hits alone.
        Hit(fight.Enemies[0], DamageType.Basic);
        _tourist.Pass(0.5f);
        Hit(fight.Enemies[0], DamageType.Basic);
        _tourist.Pass(0.1f);
        AssertReadable(2);

        // Raises the event for the number without touching the enemy's health, so all five stay on
        // their feet.
        static void Hit(BattleDragonModel enemy, DamageType type)
        {
            var actor = (BattleDragon)enemy.DragonInstance!;
            actor.EventBus.DisplayDamage.Invoke(new DamageEvent(420, 0, 420, false, null, TileColor.Red, type, DamageOrigin.Basic, false), actor.HitPosition);
        }

        // Adds up all numbers on the screen: 15 hits of 420 make 6,300, whether they are shown one
        // by one or joined. So no hit may be lost in order to make room.
        void AssertReadable(int hits)
        {
            var numbers = _tourist.FindAll("numbers/text").ConvertAll(number => number.GetComponent<Label>()!);
            // The thousands are separated by commas, which have to go before the text can be
            // parsed.
            Assert.Equal(hits * 420, numbers.Sum(number => int.Parse(number.Text.Replace(",", ""))));
            List<Label> words = [.. numbers, .. _tourist.FindAll("combo/comboCount").Select(static count => count.GetComponent<Label>()!)];
            Assert.DoesNotContain(numbers, number => words.Exists(other => other != number && Covers(number, other)));
        }
    }

    /// <summary>In two rows, a number that is pushed off its own enemy would lie on another's head.</summary>
    [Fact]
    public void Each_enemy_has_its_numbers_nearer_than_any_other_when_a_whole_crowd_is_struck()
    {
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([5], null, Fight.Enemy("kitvo_poppytail", 60))));
        fight.Rest();
        var enemies = fight.Enemies.ConvertAll(static enemy => (BattleDragon)enemy.DragonInstance!);
        // Each enemy gets a number of its own, 101 for the first up to 105 for the fifth, so a
        // number tells whose it is.
        foreach (var (index, enemy) in enemies.Index())
        {
            enemy.EventBus.DisplayDamage.Invoke(new DamageEvent(101 + index, 0, 101 + index, false, null, TileColor.Red, DamageType.Basic, DamageOrigin.Basic, false), enemy.HitPosition);
        }

        _tourist.Pass(0.1f);
        var numbers = _tourist.FindAll("numbers/text").ConvertAll(static text => text.GetComponent<Label>()!);
        Assert.Equal(enemies.Select(static (_, index) => 101 + index), numbers.Select(static number => int.Parse(number.Text)).Order());
        // Takes the enemy that stands nearest to each number and compares its index with the
        // number less 101. A number that was pushed over to a neighbour would fail.
        Assert.All(numbers, number => Assert.Equal(int.Parse(number.Text) - 101, enemies.IndexOf(enemies.MinBy(enemy => Vector3.Distance(enemy.HitPosition, number.Transform.Parent!.Position))!)));
    }

    /// <summary>
    /// The shots start in the order 4, 2, 3, yet they have to land from left to right, evenly and
    /// in a short time.
    /// </summary>
    [Fact]
    public void The_gems_of_a_match_land_column_by_column_and_all_of_them_soon()
    {
        var fight = Begin();
        var landings = new List<(int Column, double Time)>();
        foreach (var column in new[] { 4, 2, 3 })
        {
            var shot = fight.View.ProjectilesLayer.SpawnTileProjectile(new TileProjectileData(fight.Battle.Board.TileGrid[column, 0]!, [fight.Team[0]], [fight.Enemies[0]], tauntTarget: null, multiplier: 1))!;
            // Connected once for each shot, with the column caught by the closure. The time is
            // that of the battle's clock.
            shot.EventBus.ProjectileHit.ConnectOnce(() => landings.Add((column, fight.View.GameTime)));
        }

        var start = fight.View.GameTime;
        _tourist.Until(() => landings.Count == 3);
        Assert.Equal([2, 3, 4], landings.Select(static landing => landing.Column));
        // The gap between two landings has to be large enough to be seen and small enough not to
        // delay the turn. The whole volley ends within 0.35 seconds.
        Assert.All(landings.Zip(landings.Skip(1)), static pair => Assert.InRange(pair.Second.Time - pair.First.Time, 0.04, 0.12));
        Assert.InRange(landings[^1].Time - start, 0.2, 0.35);
    }

    /// <summary>
    /// The healing is raised first and must still appear second. After 0.2 seconds the blow stands
    /// alone, and at 0.5 seconds the healing has joined it.
    /// </summary>
    [Fact]
    public void Healing_is_told_after_the_blows_that_land_at_the_same_time()
    {
        var fight = Begin();
        var dragon = (BattleDragon)fight.Team[0].DragonInstance!;
        dragon.EventBus.DisplayHeal.Invoke(50, dragon.HitPosition);
        fight.Strike(fight.Team[1], 20);
        _tourist.Pass(0.2f);
        Assert.Equal("20", Assert.Single(_tourist.FindAll("numbers/text")).GetComponent<Label>()!.Text);

        _tourist.Pass(0.3f);
        Assert.Contains(_tourist.FindAll("numbers/text"), static text => text.GetComponent<Label>()!.Text == "+50");
    }

    /// <summary>Two kegs that explode at once would fill the cards with ten numbers.</summary>
    [Fact]
    public void What_one_enemy_does_to_a_dragon_at_once_is_one_number()
    {
        var fight = Begin();
        var target = (BattleDragon)fight.Team[0].DragonInstance!;
        // The first enemy strikes twice and the second once, with 100 each. That gives one number
        // of 200 and one of 100, not three of 100 and not one of 300.
        foreach (var striker in new[] { 0, 0, 1 })
        {
            target.EventBus.DisplayDamage.Invoke(new DamageEvent(100, 0, 100, false, fight.Enemies[striker], TileColor.Red, DamageType.Basic, DamageOrigin.Ability, false), target.HitPosition);
        }

        Assert.Equal(["100", "200"], _tourist.FindAll("numbers/text").Select(static text => text.GetComponent<Label>()!.Text).Order());
    }

    /// <summary>
    /// The bar that trails behind the lost health must have run out before the dragon disappears,
    /// or the blow would look harmless.
    /// </summary>
    [Fact]
    public void Who_falls_from_good_health_is_seen_to_lose_it_all_before_he_is_gone()
    {
        var fight = Begin();
        var enemy = (BattleDragon)fight.Enemies[0].DragonInstance!;
        // Looked up before the blow with inactive pictures included, because the trailing bar is
        // switched off until somebody loses health.
        var lag = fight.View.Ui.Enemies.GetEnemyUi(enemy)!.GetComponentsInChildren<Picture>(includeInactive: true).Single(static part => part.GameObject.Name == "healthLag");
        fight.Strike(fight.Enemies[0], int.MaxValue);
        _tourist.Until(() => lag.GameObject.Active, "the blow");
        _tourist.Pass(0.5f);
        // The dragon's view still exists at this point, and the trailing bar has already gone.
        Assert.True(enemy.IsAlive);
        Assert.False(lag.GameObject.Active);
    }

    /// <summary>
    /// The same two dragons and the same event, once as a cast and once not. The size of the shot
    /// is all that may differ, by more than half.
    /// </summary>
    [Fact]
    public void Damage_that_is_thrown_back_flies_larger_than_what_only_weakens()
    {
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([1], null, Fight.Enemy("kitvo_poppytail", 60)), "forest", "saifo_fernspar"));
        fight.Rest();
        Assert.True(Shoot(isCast: false) > Shoot(isCast: true) * 1.5f);

        // Plays one shot and returns its size. It waits for the end of the shot, so the next call
        // finds a single one again.
        float Shoot(bool isCast)
        {
            fight.Battle.EventBus.PlayAbilityVfx.Invoke(new SingleDragonVfxParameters(fight.Team[0], fight.Enemies[0], null, static _ => { }, static () => { }), isCast);
            _tourist.Until(() => _tourist.FindAll<ProjectileView>().Count == 1, "the shot");
            var size = _tourist.FindAll<ProjectileView>()[0].Transform.LocalScale.X;
            _tourist.Until(() => _tourist.FindAll<ProjectileView>().Count == 0, "its end");
            return size;
        }
    }

    /// <summary>
    /// One special gem sends up shots of several colours, and each enemy must still show a single
    /// number for all of them.
    /// </summary>
    [Fact]
    public void Shots_of_all_colours_that_a_special_gem_sends_up_are_one_number_for_each_enemy()
    {
        var fight = Begin();
        var special = fight.MakeSpecial(3, 2, TileType.Row);
        // A swap of a cell with itself is how a special gem is set off by a tap.
        fight.Move(new TileSwap(special, special));
        _tourist.Until(() => _tourist.FindAll("numbers/text").Count > 0, "the first hit");
        _tourist.Pass(0.3f);
        Assert.Equal(fight.Enemies.Count, _tourist.FindAll("numbers/text").Count);
    }

    /// <summary>Their numbers would lie on each other, and nobody could tell what the move has done.</summary>
    [Fact]
    public void What_gems_of_several_colours_take_from_an_enemy_is_one_number_as_large_as_the_hardest_blow()
    {
        // The number of a single strong blow is measured first. The sum of a weak, a strong and a
        // plain one must then be just as large, though the last blow wasn't the strongest.
        var fight = Begin();
        var size = ReadNumber(DamageType.Strong).Transform.WorldScale.X;
        _tourist.Until(() => _tourist.FindAll("numbers/text").Count == 0, "the number's end");

        var sum = ReadNumber(DamageType.Weak, DamageType.Strong, DamageType.Basic);
        Assert.Equal("300", sum.Text);
        Assert.Equal(size, sum.Transform.WorldScale.X, 0.05f);

        // Lets all given blows fall in the same moment, 100 each, and expects them as one number.
        Label ReadNumber(params DamageType[] types)
        {
            foreach (var type in types)
            {
                fight.Strike(fight.Enemies[0], 100, type);
            }

            _tourist.Pass(0.15f);
            return Assert.Single(_tourist.FindAll("numbers/text")).GetComponent<Label>()!;
        }
    }

    /// <summary>Its matches follow each other so slowly that the number of one has faded before the next strikes.</summary>
    [Fact]
    public void The_last_number_of_a_chain_tells_what_the_whole_move_has_taken()
    {
        var fight = Begin();
        // Marks the beginning of a move, from which on the numbers add up.
        fight.Battle.EventBus.GridAction.Invoke();
        // Each strike returns what the newest number says: 100, then 200, then 300 for the whole
        // move.
        Assert.Equal(["100", "200", "300"], new[] { Strike(), Strike(), Strike() });

        // The enemies have their turn before the battle comes to rest.
        Assert.Equal("100", Strike(DamageOrigin.CounterAttack));

        // The end of the move. The next blow starts again at 100, and so did the counterattack
        // above, which isn't part of the player's move.
        fight.Battle.EventBus.CameToRest.Invoke();
        Assert.Equal("100", Strike());

        // Plays one blow of 100 and reads the last number in the list, as an older one may still
        // be there. It then waits 0.8 seconds, as a slow chain does.
        string Strike(DamageOrigin origin = DamageOrigin.Basic)
        {
            fight.Battle.PlayAction(fight.Enemies[0].ReceiveDamage(new BattleDamageParameters(100, DamageType.Strong, origin, null, true))!);
            _tourist.Pass(0.1f);
            var number = _tourist.FindAll("numbers/text")[^1].GetComponent<Label>()!.Text;
            _tourist.Pass(0.8f);
            return number;
        }
    }

    /// <summary>In a gem's small pale letters it would look as if it had hardly done anything.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void What_a_blast_adds_to_the_number_of_weak_gems_does_not_look_weak(int matches)
    {
        var fight = Begin();
        for (var match = 0; match < matches; match++)
        {
            // The pauses lie between the matches, so a second weak blow joins the number of the
            // first.
            _tourist.Pass(0.4f);
            fight.Strike(fight.Enemies[0], 10, DamageType.Weak);
        }

        _tourist.Pass(0.1f);
        // Tells the number that a blast is about to be added. Without this call the strong blow
        // would be one more hit like the others.
        _tourist.FindAll<DamageTextDisplay>().Single().AddUpBlast();
        fight.Strike(fight.Enemies[0], 900, DamageType.Strong);
        _tourist.Pass(0.1f);

        var sum = Assert.Single(_tourist.FindAll("numbers/text")).GetComponent<Label>()!;
        // One match gives 10 + 900 = 910 and two give 920. The style has to be the plain one and
        // not that of weak blows.
        Assert.Equal(($"9{matches}0", "damagePlain"), (sum.Text, sum.Style));
    }

    /// <summary>The number alone might be what the shield has gained.</summary>
    [Fact]
    public void The_first_blows_that_a_shield_catches_are_said_to_be_blocked()
    {
        // Five blows are caught, and the sentence comes with three of them. A player who has read
        // it that often isn't told again.
        var fight = Begin();
        var told = 0;
        for (var blow = 0; blow < 5; blow++)
        {
            fight.Strike(fight.Enemies[0], 100, DamageType.Shield);
            _tourist.Pass(1);
            // Counts at most one for each blow, whether one label or several show the sentence at
            // this moment.
            told += _tourist.FindAll<Label>().Exists(static label => label.Text == "The shield took the damage") ? 1 : 0;
            _tourist.Pass(3);
        }

        Assert.Equal(3, told);
    }

    /// <summary>
    /// Measures a blow of gems first and then the hit of an ability. The second must be at least a
    /// fifth larger and at most twice as large.
    /// </summary>
    [Fact]
    public void What_an_ability_takes_is_written_larger_than_a_blow_of_gems()
    {
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([1], null, Fight.Enemy("kitvo_poppytail", 60)), "forest", "ramvo_brandywool"));
        fight.Rest();
        fight.Strike(fight.Enemies[0], 100, DamageType.Basic);
        var ofGems = ReadSize();
        _tourist.Until(() => _tourist.FindAll("numbers/text").Count == 0, "the number's end");

        fight.Charge(fight.Team[0]);
        _tourist.Tap("slot0/card");
        Assert.InRange(ReadSize(), ofGems * 1.2f, ofGems * 2);

        // Waits for a number and returns the scale of its parent, which is the part that grows,
        // and not the size of the text itself.
        float ReadSize()
        {
            _tourist.Until(() => _tourist.FindAll("numbers/text").Count > 0, "the hit");
            return _tourist.FindAll("numbers/text").Single().Transform.Parent!.LocalScale.X;
        }
    }

    /// <summary>
    /// Three enemies are hit in one moment by gems that have no dragon. The explanation would stand
    /// there three times, but once is enough.
    /// </summary>
    [Fact]
    public void Words_over_the_enemies_say_once_that_a_colour_is_missing()
    {
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([3], null, Fight.Enemy("kitvo_poppytail", 40)), "forest", "foasw_inkripple"));
        fight.Rest();
        foreach (var enemy in fight.Enemies)
        {
            var actor = (BattleDragon)enemy.DragonInstance!;
            actor.EventBus.DisplayDamage.Invoke(new DamageEvent(2, 0, 2, false, null, TileColor.Red, DamageType.DragonMissing, DamageOrigin.Basic, true), actor.HitPosition);
        }

        _tourist.Pass(0.2f);
        Assert.Single(_tourist.FindAll<Label>(), static label => label.Text == "Colour missing");
    }

    /// <summary>
    /// All enemies are hidden and all are missed. The word comes once, while each of them still
    /// shows the sign that gives the reason.
    /// </summary>
    [Fact]
    public void A_volley_that_misses_hidden_enemies_says_so_once_and_shows_why()
    {
        var fight = Begin();
        foreach (var actor in fight.Enemies.ConvertAll(static enemy => (BattleDragon)enemy.DragonInstance!))
        {
            // Gives the view a sign directly, without an effect in the model, because the numbers
            // take their reason from what is shown.
            actor.Signs = [DragonBehaviourType.Invisibility];
            actor.EventBus.DisplayDamage.Invoke(new DamageEvent(1, 0, 1, false, null, TileColor.Red, DamageType.Missed, DamageOrigin.Basic, false), actor.HitPosition);
        }

        _tourist.Pass(0.2f);
        Assert.Single(_tourist.FindAll<Label>(), static label => label.Text == "Missed");
        Assert.Equal(fight.Enemies.Count, _tourist.FindAll("numbers/text/sign").Count);
    }

    /// <summary>
    /// The same small blow with and without a shield that is large enough to catch it. The sign
    /// must appear in one case and stay away in the other.
    /// </summary>
    [Theory]
    [InlineData(0, 0)]
    [InlineData(100_000, 1)]
    public void The_number_of_a_blow_that_a_shield_has_caught_wears_its_sign(int shield, int signs)
    {
        var fight = Begin();
        if (shield > 0)
        {
            fight.Battle.PlayAction(fight.Enemies[0].SetShield(fight.Enemies[0], shield)!);
        }

        fight.Rest();
        fight.Strike(fight.Enemies[0], 5);
        _tourist.Until(() => _tourist.FindAll("numbers/text").Count > 0);
        Assert.Equal(signs, _tourist.FindAll("numbers/text/sign").Count);
    }

    /// <summary>In a long chain a number grows, and in a crowd there is hardly room for one each.</summary>
    [Theory]
    [InlineData(3, 0.36f)]
    [InlineData(5, 0.1f)]
    public void No_number_with_the_sign_of_a_shield_counts_the_blow_that_has_broken_it(int enemies, float secondsUntilSecond)
    {
        // The size of the crowd and the pause after the first blow come from the two cases, since
        // both influence which blows are joined in one number.
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([enemies], null, Fight.Enemy("kitvo_poppytail", 60))));
        fight.Rest();
        var enemy = fight.Enemies[^1];
        // A shield of 500 catches the first two blows of 200 completely. The third, of 700, breaks
        // it.
        fight.Battle.PlayAction(enemy.SetShield(enemy, 500)!);
        fight.Rest();
        foreach (var (blow, pause) in new[] { (200, secondsUntilSecond), (200, 0.1f), (700, 0.1f) })
        {
            fight.Strike(enemy, blow);
            _tourist.Pass(pause);
        }

        // Drops words such as explanations and keeps texts that consist of digits and commas.
        var numbers = _tourist.FindAll("numbers/text").FindAll(static text => text.GetComponent<Label>()!.Text.All(static sign => sign is ',' or (>= '0' and <= '9')));
        // The third blow may stand alone as 700 or be joined with the two before it as 1,100. Both
        // are right as long as it has no sign.
        Assert.Contains(numbers, static number => number.GetComponent<Label>()!.Text is "700" or "1,100");
        // Where the sign of the shield is visible, the number must be 400, which is what the
        // shield has caught before it broke.
        Assert.All(numbers.Where(static number => number.Transform.Find("sign")!.GameObject.Active), static number => Assert.Equal("400", number.GetComponent<Label>()!.Text));
    }

    /// <summary>
    /// The area that can be tapped exists only while there are signs. Before the cast there is
    /// none, and after it a tap opens the explanation.
    /// </summary>
    [Fact]
    public void The_signs_of_what_is_at_work_on_an_enemy_explain_themselves_when_they_are_tapped()
    {
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([3], null, Fight.Enemy("kitvo_poppytail", 40)), "forest", "foasw_inkripple"));
        fight.Rest();
        Assert.Empty(_tourist.FindAll("iconsTouch"));

        fight.Charge(fight.Team[0]);
        _tourist.Tap("slot0/card");
        fight.Rest();
        _tourist.TapAt(Inspection.MiddleOf(_tourist.FindAll("iconsTouch")[0].Transform));
        _tourist.Until(() => _tourist.FindAll<StatusEffectComponentBlock>().Count > 0);
    }

    /// <summary>Blows of all kinds follow each other. Their numbers rise at different speeds, and some have words below them.</summary>
    [Fact]
    public void The_first_dragon_whose_charge_an_enemy_takes_says_so()
    {
        // All dragons lose charge in the same moment, and the word may appear over one of them
        // alone.
        var fight = Begin();
        var drained = fight.Team.ConvertAll(static dragon => (BattleDragon)dragon.DragonInstance!);

        drained.ForEach(static actor => actor.EventBus.SpiritChanged.Invoke(-20));
        // A gain right after the loss. It must not add a second word or take the first away.
        drained[0].EventBus.SpiritChanged.Invoke(20);

        _tourist.Pass(0.2f);
        Assert.Single(_tourist.FindAll<Label>(), static label => label.Text == "Drained!");
    }

    /// <summary>
    /// Going on after a defeat takes the charge from the dragons, which looks like the work of an
    /// enemy. The word for that must not appear.
    /// </summary>
    [Fact]
    public void Nobody_is_called_drained_when_the_player_pays_to_fight_on()
    {
        var fight = Begin();
        // Somebody needs a charge to lose, or the wait below would never end.
        fight.Charge(fight.Team[0]);
        fight.Team.ForEach(dragon => fight.Strike(dragon, dragon.Stamina));
        fight.Battle.SkipTurn();
        _tourist.Until(() => fight.Battle.InstanceData.IsOver && fight.Battle.IsAtRest);
        var hasLostCharge = false;
        // Notes any loss of charge that the views hear of. This proves that the reason for the
        // word was given, so its absence means something.
        fight.Team.ForEach(dragon => ((BattleDragon)dragon.DragonInstance!).EventBus.SpiritChanged.Connect(difference => hasLostCharge |= difference < 0));

        fight.Battle.EventBus.ContinuePurchased.Invoke();
        _tourist.Until(() => hasLostCharge);
        _tourist.Pass(0.2f);

        Assert.DoesNotContain(_tourist.FindAll<Label>(), static label => label.Text == "Drained!");
    }

    /// <param name="delay">Of each frame. A little later, a number is gone whose words are still there.</param>
    [Theory]
    [InlineData(0)]
    [InlineData(0.001f)]
    public void The_numbers_of_a_long_chain_can_be_read_all_the_time(float delay)
    {
        var fight = Begin();
        // A fixed seed keeps the hits the same in every run, so the limit at the end is
        // comparable.
        var random = new Random(5);
        DamageType[] types = [DamageType.Basic, DamageType.Strong, DamageType.Weak, DamageType.Critical];
        var (frames, covered) = (0, 0);
        // The counter is declared outside, because the message after the loop needs it.
        for (; frames < 200; frames++)
        {
            // Hits fall in every third frame of the first 36 out of 66, which makes 12 in a row,
            // and 30 quiet frames follow in which the numbers may go.
            if (frames % 66 < 36 && frames % 3 == 0)
            {
                var actor = (BattleDragon)random.RandomElement(fight.Enemies).DragonInstance!;
                actor.EventBus.DisplayDamage.Invoke(
                    new DamageEvent(123, 0, 123, false, null, TileColor.Red, random.RandomElement(types), DamageOrigin.Basic, true), actor.HitPosition);
            }

            // The extra step shifts the frames a little against the numbers' own times, so that
            // moments are met which even steps would skip.
            _tourist.Stage.Run(seconds: delay);
            _tourist.Pass(1 / 30f);
            var texts = _tourist.FindAll("numbers/text").ConvertAll(static text => text.GetComponent<Label>()!);
            // Counts a frame once, however many texts overlap in it.
            covered += texts.Exists(text => texts.Exists(other => other != text && Covers(text, other))) ? 1 : 0;
        }

        // Up to four of 200 frames are allowed, since two numbers may pass each other for a
        // moment.
        Assert.True(covered <= 4, $"In {covered} of {frames} frames one text covers another.");
    }

    /// <summary>
    /// Wide numbers over the cards at the edge are followed through 20 frames. Their outline must
    /// stay inside the window during the whole growth.
    /// </summary>
    [Theory]
    [InlineData(888, DamageType.Critical)]
    [InlineData(2884, DamageType.Strong)]
    public void The_window_cuts_no_number_over_the_outermost_cards(int damage, DamageType type)
    {
        var fight = Begin();
        Hit();
        _tourist.Pass(0.1f);
        // The second hit joins the first, which makes the number longer. One number for each card
        // is expected below.
        Hit();
        var widest = 0f;
        for (var frame = 0; frame < 20; frame++)
        {
            var numbers = _tourist.FindAll("numbers/text").ConvertAll(static number => number.GetComponent<Label>()!);
            Assert.Equal(fight.Team.Count, numbers.Count);
            Assert.All(numbers, static number => Assert.True(number.Transform.Parent!.Find("burst")!.GameObject.Active, "Nothing says that a stronger colour has struck."));
            // For each number the distance of its middle from the middle of the stage is added to
            // half its width. The largest value of all frames counts.
            widest = Math.Max(widest, numbers.Max(static number => MathF.Abs(StageSpace.ToStage(number.Transform.Position).X) + GetHalfWidth(number)));
            _tourist.Pass(0.02f);
        }

        const float outline = 8;
        Assert.InRange(widest, 0, (StageSpace.Size.X / 2) - outline);

        void Hit()
        {
            foreach (var actor in fight.Team.ConvertAll(static dragon => (BattleDragon)dragon.DragonInstance!))
            {
                actor.EventBus.DisplayDamage.Invoke(new DamageEvent(damage, 0, damage, false, null, TileColor.Red, type, DamageOrigin.Basic, false), actor.HitPosition);
            }
        }

        // Both the text and its parent are scaled while the number grows, so the width has to be
        // multiplied by both.
        static float GetHalfWidth(Label number) => number.PreferredWidth * number.Transform.LocalScale.X * number.Transform.Parent!.LocalScale.X / 2;
    }

    /// <summary>
    /// Follows one warning from its absence to its end: it appears when the leader's ability is the
    /// next thing to come, stays readable while hits fall around it, and goes with him.
    /// </summary>
    [Fact]
    public void A_leader_who_is_about_to_strike_everybody_is_announced()
    {
        // One leader and two companions of the same kind. All three are charged, and the warning
        // may still appear only once.
        var enemies = Fight.Waves([3], Fight.Enemy("tilsw_thatchwitch", 60, CharacterType.BossHard), Fight.Enemy("tilsw_thatchwitch", 60, CharacterType.Elite));
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, enemies));
        var leader = fight.Enemies.Find(static enemy => enemy.Type.IsBossCharacter())!;
        fight.Rest();
        fight.Enemies.ForEach(fight.Charge);
        Assert.Empty(FindWarnings());

        fight.Play(moves: 1);
        // The model is asked first, so that the words are expected in exactly the turn before the
        // ability.
        Assert.Equal(new EnemyTurn(1, IsAbility: true), leader.ForeseeTurn());
        _tourist.Until(() => FindWarnings().Count > 0, "the words, which wait for the numbers of the blow to go");
        _tourist.Pass(0.3f);
        var words = Assert.Single(FindWarnings());
        // The words must fit between the middle and 576 units to either side, which includes half
        // their own width.
        Assert.InRange(MathF.Abs(StageSpace.ToStage(words.Transform.Position).X) + (words.PreferredWidth / 2), 0, 576);

        // An ability may strike somebody while they can be read.
        for (var hit = 0; hit < 4; hit++)
        {
            var struck = (BattleDragon)fight.Enemies[hit % 3].DragonInstance!;
            // Puts the number right where the warning stands, which is the worst place for it. The
            // four hits go to the enemies 0, 1, 2 and 0.
            struck.EventBus.DisplayDamage.Invoke(new DamageEvent(420, 0, 420, false, null, TileColor.Red, DamageType.Strong, DamageOrigin.Basic, false), FindWarnings()[0].Transform.Position);
            _tourist.Pass(0.05f);
            // The lookup by path finds the warning among the numbers as well, so it is taken out
            // before the two are compared.
            var numbers = _tourist.FindAll("numbers/text").ConvertAll(static text => text.GetComponent<Label>()!).Except(FindWarnings()).ToList();
            Assert.NotEmpty(numbers);
            Assert.DoesNotContain(FindWarnings(), warning => numbers.Exists(number => Covers(number, warning)));
        }

        // Whoever falls takes the words along.
        fight.Strike(leader, int.MaxValue);
        _tourist.Until(() => leader.DragonInstance is BattleDragon { IsFalling: true });
        _tourist.Pass(0.4f);
        Assert.Empty(FindWarnings());

        List<Label> FindWarnings() => _tourist.FindAll<Label>().FindAll(static label => label.Text == "Strikes everybody next!");
    }

    /// <summary>
    /// Each enemy is tapped twice in quick succession, from the last to the first. The second tap
    /// belongs to the same gesture and must not take the choice back.
    /// </summary>
    [Fact]
    public void A_tap_on_an_enemy_marks_it_and_no_other()
    {
        var fight = Begin();
        _tourist.Pass(0.3f);
        var plates = fight.View.Ui.Enemies.Plates;
        foreach (var aimedAt in plates.Reverse())
        {
            Tap(aimedAt);
            Assert.Equal([aimedAt], plates.Where(IsMarked));

            // The second half of a double click.
            Tap(aimedAt);
            Assert.Equal([aimedAt], plates.Where(IsMarked));
        }

        // After a second the next tap is a gesture of its own. The first plate was marked last, so
        // tapping it again ends the choice.
        _tourist.Pass(1);
        Tap(plates[0]);
        Assert.DoesNotContain(plates, IsMarked);

        // Aims half the height of the selector above its position, because that position lies at
        // its lower edge.
        void Tap(BattleEnemyUi plate)
        {
            var selector = plate.GetComponentInChildren<BattleDragonSelector>()!.Transform;
            _tourist.TapAt(StageSpace.ToStage(selector.Position) + new Vector2(0, selector.Size.Y / 2));
        }
    }

    /// <summary>An ability takes no turn: who reads that nobody attacks would be hit all the same.</summary>
    [Fact]
    public void The_player_is_told_why_nobody_attacks_when_a_move_has_felled_a_defender_but_not_after_an_ability()
    {
        // Six defenders for fewer places, so that new ones step in when somebody falls.
        var defence = new BattleData
        {
            Waves = [new WaveInfo { EnemyCount = 6 }],
            PvpEnemies = [.. Enumerable.Repeat(new BattlePvpEnemy { DragonId = "kitvo_poppytail", Level = 30 }, 6)],
        };
        var fight = new Fight(_tourist, Fight.Plan(BattleType.PvP, defence, "forest", "ramvo_brandywool", "foavo_coralsnap", "ramsw_plumbramble"));
        var rules = fight.Battle.BattleSystem;
        fight.Rest();
        fight.Charge(fight.Team[0]);
        Prepare();
        // Without reading this the player couldn't know why nobody attacks later, so the card of
        // an enemy has to say it in advance.
        Assert.Contains("If a new enemy steps in", ReadHeldEnemy());
        _tourist.Tap("slot0/card");
        fight.Rest();
        // The ability has felled one, and no word about waiting may come, because a cast takes no
        // turn.
        Assert.Equal((1, false), (CountFallen(), IsToldToWait()));

        // Repeats moves until one of them fells a second defender. The enemies are prepared anew
        // before each, as they may have changed.
        while (CountFallen() == 1)
        {
            Prepare();
            fight.Move(fight.FindMove());
            fight.Rest();
        }

        _tourist.Until(IsToldToWait);

        // Two are about to fall, and all about to strike.
        void Prepare()
        {
            // A copy is walked over, because the strikes inside could change the list. The first
            // enemy is spared, so the field doesn't empty.
            foreach (var (index, enemy) in rules.ActiveEnemyDragons.ToList().Index())
            {
                if (index > 0 && enemy.Stamina > 1)
                {
                    fight.Strike(enemy, enemy.Stamina - 1);
                }

                enemy.CurrentAttackCountdown = 1;
                // Setting the countdown changes the model alone, and this call tells the view of
                // it.
                enemy.DragonInstance!.OnCountdownChanged(1);
            }

            fight.Rest();
            // Works as a switch: without a choice the second enemy is chosen, and with one it is
            // given up.
            rules.OnDragonSelected(rules.FocusedDragon == null ? rules.ActiveEnemyDragons[1] : null);
        }

        // Opens the card of the first enemy, reads all its texts and closes it again, so that
        // later taps don't go to the card.
        string ReadHeldEnemy()
        {
            BattleDragonTooltip.Show((BattleDragon)fight.Enemies[0].DragonInstance!);
            _tourist.Pass(0.3f);
            var text = string.Join('\n', Assert.Single(_tourist.FindAll<BattleAbilityPreviewPanel>()).GetComponentsInChildren<Label>().Select(static label => label.Text));
            _tourist.TapAt(new(0, 200));
            _tourist.Until(() => _tourist.FindAll<BattleAbilityPreviewPanel>().Count == 0);
            return text;
        }

        int CountFallen() => fight.Enemies.Count(static enemy => enemy.Exhausted);

        bool IsToldToWait() => _tourist.FindAll<FloatingNotification>().Exists(static remark => remark.GetComponentInChildren<Label>()!.Text.StartsWith("A new enemy stepped in", StringComparison.Ordinal));
    }

    /// <summary>Where the gem lies now, somebody else stands above it, or nobody.</summary>
    [Fact]
    public void A_gem_that_is_held_shows_whom_its_match_would_hit_and_hides_the_mark_of_abilities()
    {
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([2], null, Fight.Enemy("kitvo_poppytail", 60)), "forest", "ramvo_brandywool"));
        fight.Charge(fight.Team[0]);
        fight.Battle.EventBus.ShowNotification.Invoke(BattleRemarks.ChooseTarget);
        var plates = fight.View.Ui.Enemies.Plates;
        // The mark must be there before the gem is held, or its disappearance couldn't be seen.
        _tourist.Until(() => plates.Any(IsMarked), "the mark");

        using var swaps = GridController.GetAllTileSwaps(fight.Battle.Board);
        // Looks for a gem that belongs to a single swap whose match lies in one column, and not in
        // the gem's own. Only then do the place where it lies and the place that it would hit from
        // differ.
        var (held, column) = swaps.SelectMany(static swap => new[] { swap.FromCoord, swap.ToCoord })
            .Where(cell => swaps.Count(swap => swap.FromCoord == cell || swap.ToCoord == cell) == 1)
            .Select(cell => (Cell: cell, Columns: FindMatchedColumns(swaps.First(swap => swap.FromCoord == cell || swap.ToCoord == cell))))
            .Where(static match => match.Columns is [var only] && only != match.Cell.x)
            .Select(static match => (match.Cell, match.Columns[0])).First();
        var isToTheRight = column > held.x;
        // One enemy is put over the column of the match and the other over the held gem. With a
        // size of 2, the gem in column 2 and the match in column 3, the first covers 3 and 4 and
        // the second 1 and 2.
        var (above, other) = (fight.Enemies[0], fight.Enemies[1]);
        (above.Data.Row, above.Data.Column) = (BattleRow.Bottom, isToTheRight ? column : column + 1 - above.Size);
        (other.Data.Row, other.Data.Column) = (BattleRow.Bottom, isToTheRight ? held.x + 1 - other.Size : held.x);

        var aimed = new List<BattleDragonModel>();
        // Looks at the lights in the very moment in which the gem counts as held. After the
        // release they would be gone.
        fight.Battle.InputEventBus.TileHeld.Connect(_ =>
        {
            aimed.AddRange(_tourist.FindAll<ColumnLights>()[0].Aimed.Select(static enemy => enemy.Model));
            Assert.DoesNotContain(plates, IsMarked);
        });
        Hold(fight, held);
        Assert.Equal([above], aimed);
        // The mark was hidden for as long as the gem was held, and it has to return by itself.
        _tourist.Until(() => plates.Any(IsMarked), "the mark again");

        // Gives each column once in which a gem of the match would lie.
        List<int> FindMatchedColumns(TileSwap swap)
        {
            var columns = new HashSet<int>();
            MatchPredictor.Predict(fight.Battle.Board, swap, tile => columns.Add(tile.Coordinates.x));
            return [.. columns];
        }
    }

    /// <summary>
    /// Three gems are held in turn: a bomb, one that can make a match, and one that can't. The lit
    /// cells must be those of the blast, those of all its possible matches, and none.
    /// </summary>
    [Fact]
    public void A_gem_that_is_held_shows_which_gems_would_go_with_it()
    {
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([2], null, Fight.Enemy("kitvo_poppytail", 60))));
        fight.Rest();
        var bomb = fight.MakeSpecial(3, 2, TileType.Bomb);
        using var swaps = GridController.GetAllTileSwaps(fight.Battle.Board);
        var matching = swaps[0].FromCoord;
        // Excludes the bomb too, because it does something without being part of a swap.
        var idle = Enumerable.Range(0, 35).Select(static i => new CellCoord(i % 7, i / 7)).First(cell => cell != bomb && !swaps.Exists(swap => swap.FromCoord == cell || swap.ToCoord == cell));
        var lit = new List<HashSet<Vector2>>();
        // Adds one set for each held gem. Pictures that are completely transparent count as not
        // lit.
        fight.Battle.InputEventBus.TileHeld.Connect(_ =>
            lit.Add([.. _tourist.FindAll("lights/SweptCell").Where(static cell => cell.GetComponent<Picture>()!.Color.A > 0).Select(static cell => cell.Transform.AnchoredPosition)]));
        Hold(fight, bomb);
        Hold(fight, matching);
        Hold(fight, idle);

        Assert.Equal([Predict(new TileSwap(bomb, bomb)), Predict([.. swaps.Where(swap => swap.FromCoord == matching || swap.ToCoord == matching)]), []], lit);

        // Joins the cells of several moves in one set of places. Sets are compared without regard
        // to order, and a cell that two matches share counts once.
        HashSet<Vector2> Predict(params TileSwap[] moves)
        {
            var places = new HashSet<Vector2>();
            Array.ForEach(moves, move => MatchPredictor.Predict(fight.Battle.Board, move, tile => places.Add(fight.View.Grid.GetPlace(tile.Coordinates))));
            return places;
        }
    }

    /// <summary>An ordinary drag is over before anything can be seen.</summary>
    [Fact]
    public void A_swift_move_marks_whom_it_hits_until_its_shots_land()
    {
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([3], null, Fight.Enemy("kitvo_poppytail", 60))));
        fight.Rest();
        var lights = Assert.Single(_tourist.FindAll<ColumnLights>());
        var move = fight.FindMove();
        var hit = new HashSet<BattleDragonModel>();
        // Worked out before the move, because afterwards the gems lie elsewhere and the prediction
        // would be about another board.
        MatchPredictor.Predict(fight.Battle.Board, move, tile => hit.UnionWith(fight.Battle.BattleSystem.FindTargets(tile.Coordinates)));

        fight.Move(move);
        _tourist.Pass(0.3f);
        // Makes sure that the best move hits somebody at all. Two empty sets would be equal too.
        Assert.NotEmpty(hit);
        Assert.Equal(hit, lights.Aimed.Select(static enemy => enemy.Model).ToHashSet());
        Assert.Contains(_tourist.FindAll("haloRing"), static ring => ring.GetComponentInParent<CanvasGroup>()!.Alpha == 1);

        // The shots have landed by now, and nothing is aimed at any more.
        _tourist.Pass(1);
        Assert.Empty(lights.Aimed);
    }

    /// <summary>
    /// He uses one ability after the other, faster than they are shown. Who hasn't heard that he could choose would take the mark for a choice of his own.
    /// </summary>
    [Fact]
    public void Ready_abilities_mark_whom_they_hit_while_nobody_is_chosen_once_the_player_knows_that_he_could()
    {
        var enemies = Fight.Waves([3], null, Fight.Enemy("kitvo_poppytail", 60));
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, enemies, "forest", "ramvo_brandywool", "foavo_coralsnap", "ramsw_plumbramble"));
        var plates = fight.View.Ui.Enemies.Plates;
        fight.Rest();
        Assert.DoesNotContain(plates, IsMarked);

        fight.Team.ForEach(fight.Charge);
        // All abilities are ready, but the player hasn't been told that he may choose. A mark
        // would look like a choice of his own.
        _tourist.Pass(0.3f);
        Assert.DoesNotContain(plates, IsMarked);

        // Tells him, and from here on the mark is expected.
        fight.Battle.EventBus.ShowNotification.Invoke(BattleRemarks.ChooseTarget);
        _tourist.Until(() => plates.Any(IsMarked), "the mark");
        var marked = Assert.Single(plates, IsMarked);
        // Taps the cards faster than the casts are shown. The mark has to stay at the same enemy
        // until the last tap.
        for (var slot = 0; slot < fight.Team.Count; slot++)
        {
            _tourist.Pass(0.3f);
            Assert.Equal([marked], plates.Where(IsMarked));
            _tourist.Tap($"slot{slot}/card");
        }

        fight.Rest();
        // The promise is checked against the result: the marked enemy is the one that has lost
        // health, and no other.
        Assert.Equal([marked.Dragon.Model], fight.Enemies.Where(enemy => enemy.Stamina < enemy.StaminaMax));
        Assert.DoesNotContain(plates, IsMarked);
    }

    /// <summary>
    /// Plays the effects on each of the 35 cells. In a corner a bomb has two arms, at an edge three
    /// and elsewhere four.
    /// </summary>
    [Fact]
    public void A_special_tile_blasts_towards_all_its_neighbours_and_never_over_the_edge()
    {
        var grid = Begin().View.Grid;
        var (line, bomb) = (_tourist.FindAll<WholeLineTileMfx>()[0], _tourist.FindAll<BombTileMfx>()[0]);
        // Maps the angle of an arm to the step on the board. Rows are counted downwards, so 90
        // degrees, which is up, is a step of -1 in y. The keys rise, as the angles that are read
        // are sorted.
        Dictionary<float, (int X, int Y)> ways = new() { [0] = (1, 0), [90] = (0, -1), [180] = (-1, 0), [270] = (0, 1) };
        foreach (var cell in Enumerable.Range(0, 35).Select(i => new CellCoord(i % 7, i / 7)))
        {
            bomb.PlayEffect(cell, TileColor.Red, () => { });
            line.PlayEffect(cell, vertical: false, TileColor.Green, () => { });
            line.PlayEffect(cell, vertical: true, TileColor.Blue, () => { });

            // Keeps the directions in which a cell exists. For the cell (0, 0) these are 0 and
            // 270.
            var neighbours = ways.Where(way => cell.x + way.Value.X is >= 0 and < 7 && cell.y + way.Value.Y is >= 0 and < 5).ToList();
            Assert.Equal(neighbours.Select(way => way.Key), GetAngles("VfxBombArmRed", cell));
            // A horizontal line has its halves at 0 and 180 degrees, and a vertical one at 90 and
            // 270. The two are told apart by their colours, as they start in the same cell.
            Assert.Equal(neighbours.Where(way => way.Value.Y == 0).Select(way => way.Key), GetAngles("VfxLineHalfGreen", cell));
            Assert.Equal(neighbours.Where(way => way.Value.X == 0).Select(way => way.Key), GetAngles("VfxLineHalfBlue", cell));
        }

        // The board shakes meanwhile.
        IEnumerable<float> GetAngles(string effect, CellCoord cell) => _tourist.FindAll<AnimatedEffectView>()
            .Where(view => view.GameObject.Name == effect && Vector3.Distance(view.Transform.Position, grid.GetTilePosition(cell)) < 0.3f)
            .Select(view => MathF.Round((view.Transform.LocalEulerAngles.Z + 360) % 360)).Order();
    }

    /// <summary>
    /// The callback tells the battle that it may go on. It must not come in the call itself, but
    /// when the explosion has been seen and the view is gone.
    /// </summary>
    [Fact]
    public void The_battle_waits_until_a_destroyed_keg_has_exploded()
    {
        var plan = Fight.Plan(BattleType.Alpha, Fight.Waves([1], Fight.Enemy("spcl_em_1", 12, CharacterType.Alpha)));
        plan.SetupInfo.AlphaHp = 40_000;
        var fight = new Fight(_tourist, plan);
        fight.Rest();
        fight.Charge(fight.Enemies[0]);
        // Gives the enemy up to eight moves to leave a keg. Without one the index below would
        // throw.
        for (var turn = 0; turn < 8 && _tourist.FindAll<BombBoardEffectView>().Count == 0; turn++)
        {
            fight.Play(moves: 1);
        }

        var isOver = false;
        var keg = _tourist.FindAll<BombBoardEffectView>()[0];
        keg.DestroyEffect(() => isOver = true);
        Assert.False(isOver);
        _tourist.Until(() => isOver);
        Assert.False(keg.IsAlive);
    }

    /// <summary>Who sees only numbers takes them for one more blow of the enemies, and lets the next keg go off too.</summary>
    [Fact]
    public void A_keg_that_goes_off_is_seen_before_it_hurts_the_whole_team()
    {
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([1], null, Fight.Enemy("kitvo_poppytail", 1, CharacterType.BossHard))));
        fight.Rest();
        // The enemy is charged once, and turns pass until its keg lies on the board.
        for (fight.Charge(fight.Enemies[0]); _tourist.FindAll<BombBoardEffectView>().Count == 0; fight.Rest())
        {
            fight.Battle.SkipTurn();
        }

        var keg = _tourist.FindAll<BombBoardEffectView>()[0];
        // Lets the countdown run to its last move, so that the next turn sets the keg off.
        for (; keg.MovesLeft > 1; fight.Rest())
        {
            fight.Battle.SkipTurn();
        }

        var hurt = new List<BattleDragonModel>();
        fight.Team.ForEach(member => ((BattleDragon)member.DragonInstance!).EventBus.DisplayDamage.Connect((_, _) => hurt.Add(member)));
        fight.Battle.SkipTurn();
        _tourist.Until(() => keg.IsEnding, "the blast");
        // Blows of this turn that came before the blast are dropped. From here on the list is
        // about the keg alone.
        hurt.Clear();
        _tourist.Pass(0.25f);
        Assert.Empty(hurt);

        _tourist.Pass(0.3f);
        // The numbers come a quarter of a second after the blast at the earliest, and then for the
        // whole team, each dragon once and in the order of the team.
        Assert.Equal(fight.Team, hurt);
    }

    /// <summary>
    /// Two enemies leave different things on the board. Where the thorns come after the keg, they
    /// would be added above it and hide its number.
    /// </summary>
    [Fact]
    public void Thorns_that_grow_on_the_gem_of_a_keg_do_not_cover_its_countdown()
    {
        var enemies = new[] { "kitvo_poppytail", "vanfo_thicketquill" }.Select(static kind => Fight.Enemy(kind, 1, CharacterType.Elite)).ToArray();
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([2], null, enemies)));
        fight.Rest();
        foreach (var kind in new[] { "kitvo_poppytail", "vanfo_thicketquill" })
        {
            fight.Charge(fight.Enemies.Find(enemy => enemy.DragonId == kind)!);
            // Waits up to eight turns until there is one mark more than before, so the keg is
            // there before the thorns' owner is charged.
            for (var (turn, before) = (0, CountMarks()); turn < 8 && CountMarks() == before; turn++)
            {
                fight.Battle.SkipTurn();
                fight.Rest();
            }
        }

        // The order among siblings is taken as the order in which they are drawn, so the last one
        // lies on top.
        var marks = _tourist.FindAll<BoardEffectView>().OrderBy(static mark => mark.Transform.SiblingIndex).ToList();
        Assert.Contains(marks, static mark => mark is ThornsBoardEffectView);
        Assert.IsType<BombBoardEffectView>(marks[^1]);

        int CountMarks() => _tourist.FindAll<BoardEffectView>().Count;
    }

    /// <summary>Once the first has gone off, the other's number would look as if the countdown had risen.</summary>
    [Fact]
    public void Two_kegs_on_one_gem_show_both_countdowns()
    {
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([1], null, Fight.Enemy("kitvo_poppytail", 1, CharacterType.BossHard))));
        fight.Rest();
        for (fight.Charge(fight.Enemies[0]); _tourist.FindAll<BombBoardEffectView>().Count == 0; fight.Rest())
        {
            fight.Battle.SkipTurn();
        }

        // The effect of the first keg is used again for the others, which puts them all on the
        // same gem.
        var effect = _tourist.FindAll<BombBoardEffectView>()[0].Effect;
        LeaveAnother();

        var kegs = _tourist.FindAll<BombBoardEffectView>();
        var numbers = kegs.ConvertAll(static keg => keg.GetComponentInChildren<Label>()!.Transform.Position);
        Assert.Equal(2, numbers.Count);
        // The two numbers must stand side by side, so the distance is measured from left to right
        // alone.
        Assert.True(Math.Abs(numbers[0].X - numbers[1].X) > 0.3f, string.Join(" and ", numbers));

        // No fuse covers them.
        var withFuses = numbers.ConvertAll(Photograph);
        // Switches the fuses off between two pictures of the same place. If the pixels around the
        // numbers stay the same, no fuse was in front of them.
        kegs.ForEach(static keg => keg.GetComponentInChildren<AnimatedEffectView>()!.Picture!.GameObject.Active = false);
        Assert.Equal(numbers.ConvertAll(Photograph), withFuses);

        // The more kegs there are, the smaller would the first be.
        LeaveAnother();
        // With three kegs all numbers must still have one size. Distinct leaves a single value
        // then.
        Assert.Single(MeasureNumbers().Distinct());

        // One that comes after the first has gone off finds only those that stand aside.
        kegs[0].ExpireEffect();
        LeaveAnother();
        Assert.Single(MeasureNumbers().Distinct());

        // Shows the arrival of a keg on the board without changing the battle. The two empty
        // callbacks stand for what would go on afterwards.
        void LeaveAnother()
        {
            fight.Battle.EventBus.PlayAbilityEffectVfxOnBoard.Invoke(new BoardEffectArrival(effect), static () => { }, static () => { });
            _tourist.Pass(0.3f);
        }

        // A keg that is going off may be shrinking, so it is left out of the comparison.
        IEnumerable<float> MeasureNumbers() => _tourist.FindAll<BombBoardEffectView>().Where(static keg => !keg.IsEnding).Select(static keg => keg.GetComponentInChildren<Label>()!.Transform.LocalScale.X);

        // Reads a square of 28 by 28 pixels around a number. The stage has its origin in the
        // middle with y upwards and the picture in the corner with y downwards, so y is turned
        // round.
        List<SKColor> Photograph(Vector3 number)
        {
            const int Reach = 14;
            using var picture = _tourist.Stage.TakePicture((int)StageSpace.Size.X, (int)StageSpace.Size.Y);
            var place = StageSpace.ToStage(number);
            var (x, y) = ((int)((StageSpace.Size.X / 2) + place.X), (int)((StageSpace.Size.Y / 2) - place.Y));
            return [.. from i in Enumerable.Range(-Reach, 2 * Reach) from j in Enumerable.Range(-Reach, 2 * Reach) select picture.GetPixel(x + i, y + j)];
        }
    }

    /// <summary>Kegs and cages are left behind by opponents only.</summary>
    [Theory]
    [InlineData("tilwi_honeyloft", false)]
    [InlineData("kitvo_poppytail", false)]
    [InlineData("belfo_mosschime", true)]
    public void A_cast_shows_on_the_board_only_what_it_leaves_there(string kind, bool isShown)
    {
        // The player's dragon is of the kind from the case. The expected results differ between
        // the player's own casts that leave something on the board and those that don't.
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([1], null, Fight.Enemy("kitvo_poppytail", 60)), "forest", kind));
        fight.Charge(fight.Team[0]);
        var isSeen = false;
        fight.Battle.EventBus.PlayAbilityEffectVfxOnBoard.Connect((_, _, _) => isSeen = true);
        _tourist.Tap("slot0/card");
        fight.Rest();

        // Proves that the cast took place. Otherwise the cases that expect nothing would pass
        // without one.
        Assert.Single(fight.Battle.Commands);
        Assert.Equal(isShown, isSeen);
    }

    /// <summary>
    /// Ice is followed through all that the player learns from it: the lamps and the frost of the
    /// columns, a held gem below it, and a swap with a frozen gem.
    /// </summary>
    [Fact]
    public void Ice_stops_the_shots_below_it_and_says_why_its_gem_cannot_be_moved()
    {
        var plan = Fight.Plan(BattleType.Alpha, Fight.Waves([1], Fight.Enemy("spcl_fr_1", 12, CharacterType.Alpha)));
        plan.SetupInfo.AlphaHp = 40_000;
        var fight = new Fight(_tourist, plan);
        fight.Rest();
        fight.Charge(fight.Enemies[0]);
        for (var turn = 0; turn < 8 && fight.Battle.Board.TileGrid.All(static tile => tile.CanMove); turn++)
        {
            fight.Play(moves: 1);
        }

        var frozen = fight.Battle.Board.TileGrid.First(static tile => !tile.CanMove).Coordinates;
        // One row below the ice, from where shots would have to pass through it.
        var below = new CellCoord(frozen.x, frozen.y + 1);
        Assert.Empty(fight.Battle.BattleSystem.FindTargets(below));
        _tourist.Pass(0.5f);
        // The lamps are compared with the targets of all columns as seen from that row, and not
        // just with those of the frozen one.
        Assert.Equal(Enumerable.Range(0, BattleSystem.GridWidth).Select(column => fight.Battle.BattleSystem.FindTargets(new CellCoord(column, below.y)).Count > 0), FindLitLamps());

        // Somebody stands there all the same, so it isn't dark.
        Assert.Equal(FindLitLamps().ConvertAll(static isLit => !isLit), FindGround("ColumnFrost"));
        Assert.DoesNotContain(true, FindGround("ColumnVeil"));

        // This ice is also explained unasked, maybe at this very moment.
        var said = new HashSet<string>();
        fight.Battle.EventBus.ShowNotification.Connect(text => said.Add(text));
        using var swaps = GridController.GetAllTileSwaps(fight.Battle.Board);
        // Holds a gem in the frozen column, starting right below the ice, that is part of no swap.
        // One that could match would show its match instead.
        Hold(fight, Enumerable.Range(below.y, 4).Select(row => new CellCoord(frozen.x, row)).First(cell => !swaps.Exists(swap => swap.FromCoord == cell || swap.ToCoord == cell)));
        Assert.Contains("battle_mark_ice", said);
        // Tries the swap in both directions, since the frozen gem may be the one that is dragged
        // or the one that is dragged upon.
        foreach (var swap in new[] { new TileSwap(frozen, below), new TileSwap(below, frozen) })
        {
            said.Clear();
            fight.Move(swap);
            Assert.Equal(["battle_mark_avalanche"], said);
            fight.Rest();
        }
    }

    /// <summary>
    /// Darkness and frost are different statements. After a choice the other columns turn dark, and
    /// none of them may take the lighter tone of ice.
    /// </summary>
    [Fact]
    public void Columns_that_hit_others_than_the_chosen_enemy_do_not_look_frozen()
    {
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([2], null, Fight.Enemy("kitvo_poppytail", 60))));
        fight.Rest();
        fight.Battle.BattleSystem.OnDragonSelected(fight.Enemies[0]);
        _tourist.Pass(0.5f);
        var veils = _tourist.FindAll("shaken/veils").Single().GetComponentsInChildren<Picture>();
        // At least one veil has to be visible, or the check of the colour would be about pictures
        // that nobody sees.
        Assert.Contains(veils, static veil => veil.Color.A > 0);
        Assert.All(veils, static veil => Assert.True(veil.Color.R < 0.3f));
    }

    /// <summary>
    /// The list says for each battle in a row whether the words come. What was told before counts:
    /// from nothing they come twice, and after one time they come once more.
    /// </summary>
    [Theory]
    [InlineData(0, new[] { true, true, false })]
    [InlineData(1, new[] { true, false })]
    public void The_first_dark_columns_say_what_they_mean_until_the_player_has_been_told_twice(int timesTold, bool[] battles)
    {
        Enumerable.Repeat("battle_float_aim", timesTold).ToList().ForEach(BattleRemarks.NoteTold);
        foreach (var isSaid in battles)
        {
            var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([1], null, Fight.Enemy("kitvo_poppytail", 60))));
            fight.Rest();
            _tourist.Pass(0.3f);
            // The dark columns themselves are there in every battle. It is the words about them
            // that stop.
            Assert.Contains(true, FindGround("ColumnVeil"));
            var words = _tourist.FindAll<Label>().FindAll(static label => label.Text == "Dark columns hit nobody");
            Assert.Equal(isSaid ? 1 : 0, words.Count);
            // Turns the place of the words into a column: the left edge of the stage becomes 0,
            // and a cell is 161 units wide. The enemy must not stand over that column.
            Assert.All(words, word => Assert.False(fight.Enemies[0].IsOver((int)((StageSpace.ToStage(word.Transform.Position).X + (StageSpace.Size.X / 2)) / 161))));
            fight.Leave();
        }
    }

    /// <summary>
    /// The first wave leaves columns dark and the second stands over them, so words from before
    /// would be wrong from the moment in which it appears.
    /// </summary>
    [Fact]
    public void Words_about_dark_columns_are_gone_when_the_next_enemies_stand_above_them()
    {
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([1, 3], null, Fight.Enemy("kitvo_poppytail", 60))));
        fight.Rest();
        _tourist.Pass(0.3f);
        Assert.Single(FindWords());
        // A value of -1 means that the next wave hasn't appeared, so the wait below can tell this
        // from a count of 0.
        var words = -1;
        // Counts in the moment of the event. A check after it could come too late to see words
        // that vanish a frame later.
        fight.Battle.EventBus.EnemiesAppeared.ConnectOnce(() => words = FindWords().Count);
        fight.Strike(fight.Enemies[0], fight.Enemies[0].StaminaMax * 2);
        fight.Battle.SkipTurn();
        _tourist.Until(() => words >= 0);
        Assert.Equal(0, words);

        List<Label> FindWords() => _tourist.FindAll<Label>().FindAll(static label => label.Text == "Dark columns hit nobody");
    }

    /// <summary>
    /// The words appear over places where nobody stands. They may come while a fallen enemy is
    /// still in sight, but not in front of him while he falls.
    /// </summary>
    [Fact]
    public void Nobody_falls_behind_words_about_dark_columns()
    {
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([3], null, Fight.Enemy("kitvo_poppytail", 60)), "forest", "ramvo_brandywool"));
        fight.Rest();
        var fallen = (BattleDragon)fight.Enemies[1].DragonInstance!;
        // Leaves a single point of health, so that the ability is sure to fell him.
        fight.Strike(fallen.Model, fallen.Model.Stamina - 1);
        fight.Battle.BattleSystem.OnDragonSelected(fallen.Model);
        fight.Charge(fight.Team[0]);
        _tourist.Pass(5);
        Assert.Equal(0, CountWords());

        _tourist.Tap("slot0/card");
        _tourist.Until(() => CountWords() == 1);
        // The words are there, and the view hasn't begun to fall. This fixes the order of the two.
        Assert.False(fallen.IsFalling);

        int CountWords() => _tourist.FindAll<Label>().Count(static label => label.Text == "Dark columns hit nobody");
    }

    /// <summary>
    /// A walk through the explanations of the board in one battle. The list of words is cleared or
    /// read from its end between the steps, and the number of commands shows which touches were
    /// moves.
    /// </summary>
    [Fact]
    public void A_keg_that_is_tapped_and_a_special_tile_that_is_swapped_in_vain_explain_themselves()
    {
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([1], null, Fight.Enemy("kitvo_poppytail", 60, CharacterType.BossHard))));
        fight.Rest();
        var said = new List<string>();
        fight.Battle.EventBus.ShowNotification.Connect(said.Add);
        fight.Charge(fight.Enemies[0]);
        // Plays up to eight moves until the enemy has left a keg.
        for (var turn = 0; turn < 8 && _tourist.FindAll<BombBoardEffectView>().Count == 0; turn++)
        {
            fight.Play(moves: 1);
        }

        // The first that a player meets explains itself.
        Assert.Single(said, "battle_mark_keg");
        said.Clear();
        _tourist.Pass(TimeToRead);

        _tourist.TapAt(StageSpace.ToStage(_tourist.FindAll<BombBoardEffectView>()[0].Transform.Position));
        Assert.Equal(["battle_mark_keg"], said);
        _tourist.Pass(TimeToRead);

        var board = fight.Battle.Board;
        // The same search as in the test about hints: the first horizontal pair of the 7 by 5
        // board that makes no match.
        var bad = Enumerable.Range(0, 30).Select(i => new TileSwap(new CellCoord(i % 6, i / 6), new CellCoord((i % 6) + 1, i / 6)))
            .First(swap => !board.Modules.Resolver.SwapCreatesMatch(board.TileGrid, swap));
        fight.Move(bad);
        fight.Rest();
        Assert.Single(said);

        // The same swap again, now with a bomb as the gem that is dragged. It is still refused,
        // and the advice is now to tap.
        fight.MakeSpecial(bad.FromCoord.x, bad.FromCoord.y, TileType.Bomb);
        fight.Move(bad);
        Assert.Equal("battle_float_tap_special", said[^1]);

        // No tap sets off what sits in a cage.
        fight.Rest();
        // A cage on the board for three turns, built by hand and laid on the bomb in the next
        // line.
        var cage = new AbilityEffectInfo { TargetType = AbilityContextType.Board, Duration = 3 };
        ((IKelvarTile)board.TileGrid[bad.FromCoord]!).AdoptEffect(EffectLogic.FromModel(new EffectModel(new EffectContent(cage), [], "", fight.Enemies[0])));
        said.Clear();
        fight.Move(bad);
        Assert.DoesNotContain("battle_float_tap_special", said);
        // Makes a new bomb in the same cell, as the one from before can't be set off.
        fight.MakeSpecial(bad.FromCoord.x, bad.FromCoord.y, TileType.Bomb);

        fight.Rest();
        var moves = fight.Battle.Commands.Count;
        // A press of half a second asks for an explanation, and the count below shows that it
        // doesn't set the bomb off.
        _tourist.TapAt(StageSpace.ToStage(fight.View.Grid.GetTilePosition(bad.FromCoord)), seconds: 0.5f);
        Assert.Equal("battle_gem_bomb", said[^1]);
        Assert.Equal(moves, fight.Battle.Commands.Count);

        // Who has forgotten AUTO taps and drags in vain.
        fight.Charge(fight.Team[0]);
        fight.Battle.SetAutoPlayMode(AutoplayMode.Auto);
        said.Clear();
        _tourist.TapAt(StageSpace.ToStage(fight.View.Grid.GetTilePosition(bad.FromCoord)));
        fight.Move(bad);
        _tourist.Tap("slot0/card");
        // A tap on a gem, a drag and a tap on a card each get the same answer, and none of them
        // becomes a command.
        Assert.Equal(Enumerable.Repeat("battle_float_auto_still", 3), said);
        Assert.Equal(moves, fight.Battle.Commands.Count);
        fight.Battle.SetAutoPlayMode(AutoplayMode.Off);

        // The text hides neither gems nor enemies.
        var upper = StageSpace.ToStage(fight.View.Grid.GetTilePosition(fight.MakeSpecial(3, 0, TileType.Row)));
        _tourist.TapAt(upper, seconds: 0.5f);
        Assert.Equal("battle_gem_row", said[^1]);
        // Even for a gem in the top row the text must stand above 800 units, which is beyond the
        // enemies.
        Assert.True(StageSpace.ToStage(_tourist.FindAll<FloatingNotification>().Single().Transform.Position).Y > 800);

        // Not everybody is quick.
        _tourist.TapAt(StageSpace.ToStage(fight.View.Grid.GetTilePosition(bad.FromCoord)), seconds: 0.3f);
        // 0.3 seconds are still a tap, in contrast to the half second above, so this press sets
        // off the bomb.
        Assert.Equal(moves + 1, fight.Battle.Commands.Count);
    }

    /// <summary>
    /// While autoplay acts, the model is ahead of the screen. A tap must be answered for the gem
    /// that is seen, not for the one that the model already has in that cell.
    /// </summary>
    [Fact]
    public void Who_lets_his_dragons_play_is_answered_at_any_time_for_what_he_sees_under_his_finger()
    {
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([1], null, Fight.Enemy("kitvo_poppytail", 60, CharacterType.BossHard))));
        fight.Rest();
        for (fight.Charge(fight.Enemies[0]); _tourist.FindAll<BombBoardEffectView>().Count == 0; fight.Rest())
        {
            fight.Battle.SkipTurn();
        }

        var keg = _tourist.FindAll<BombBoardEffectView>()[0];
        // The row gem lies at the top of the keg's column. When it goes off, the gems below it
        // move up by one in the model. The bomb in the corner is the second thing to tap.
        var (above, bomb) = (fight.MakeSpecial(keg.Effect.BoardRecipientCoordinates.x, 0, TileType.Row), fight.MakeSpecial(0, 4, TileType.Bomb));
        fight.Battle.SetAutoPlayMode(AutoplayMode.Auto);
        // Goes to the battle directly and without a frame in between, so the views still lie in
        // their old cells.
        fight.Battle.ExecuteSwap(new TileSwap(above, above));
        var said = new List<string>();
        fight.Battle.EventBus.ShowNotification.Connect(said.Add);

        // The gems have yet to rise, and the battle has them in their new places.
        Assert.NotEqual(keg.Effect.BoardRecipientCoordinates, fight.View.Grid.GetCell(keg));
        _tourist.TapAt(StageSpace.ToStage(keg.Transform.Position));
        _tourist.TapAt(StageSpace.ToStage(fight.View.Grid.GetTilePosition(bomb)));
        Assert.Equal(["battle_mark_keg", "battle_float_auto_still"], said);
    }

    /// <summary>
    /// Two enemies that put cages on the board, with different rules for opening them. A tap must
    /// give the answer that fits the kind.
    /// </summary>
    [Theory]
    [InlineData("spcl_st_1", "battle_mark_thunder")]
    [InlineData("tilwi_honeyloft", "battle_mark_cage")]
    public void A_cage_says_whether_it_opens_by_itself_or_only_together_with_the_other(string enemy, string answer)
    {
        var fight = FaceCage(enemy);
        var said = new List<string>();
        fight.Battle.EventBus.ShowNotification.Connect(said.Add);
        _tourist.TapAt(StageSpace.ToStage(_tourist.FindAll<PrisonBoardEffectView>()[0].Transform.Position));
        Assert.Equal([answer], said);
    }

    /// <summary>
    /// The number on the cage is compared with the moves that the view has left, turn by turn until
    /// the cage opens.
    /// </summary>
    [Theory]
    [InlineData("spcl_st_1")]
    [InlineData("tilwi_honeyloft")]
    public void A_cage_counts_its_moves(string enemy)
    {
        var fight = FaceCage(enemy);
        var cage = _tourist.FindAll<PrisonBoardEffectView>()[0];
        var left = new List<(int Moves, string Shown)>();
        // Ends when the cage is gone or on its way out. Rest runs after each skipped turn, so the
        // number is read when it has settled.
        for (; cage.IsAlive && !cage.IsEnding; fight.Rest())
        {
            left.Add((cage.MovesLeft, Assert.Single(cage.GetComponentsInChildren<Label>()).Text));
            fight.Battle.SkipTurn();
        }

        // A cage that opened at once would leave nothing to compare.
        Assert.True(left.Count > 3);
        Assert.All(left, static seen => Assert.Equal($"{seen.Moves}", seen.Shown));
    }

    /// <summary>
    /// Four ways to hold a gem fast. A special gem beside it could otherwise be moved anywhere, so
    /// the answer has to name what holds the gem and not the special one.
    /// </summary>
    [Theory]
    [InlineData("spcl_fr_1", "battle_mark_avalanche")]
    [InlineData("spcl_th_1", "battle_mark_briar")]
    [InlineData("spcl_st_1", "battle_mark_thunder")]
    [InlineData(null, "battle_mark_decoy")]
    public void A_gem_that_is_held_fast_says_so_even_when_it_should_change_places_with_a_special_one(string? caster, string answer)
    {
        // Without a caster among the enemies the decoy of the player's own dragon does the
        // holding, and some other great dragon stands opposite.
        var plan = Fight.Plan(BattleType.Alpha, Fight.Waves([1], Fight.Enemy(caster ?? "spcl_ti_1", 12, CharacterType.Alpha)), "forest", "twitu_coldspark");
        plan.SetupInfo.AlphaHp = 40_000;
        var fight = new Fight(_tourist, plan);
        fight.Rest();
        var stuck = Hinder(fight, caster is null ? fight.Team[0] : fight.Enemies[0]);
        // The neighbour to the left, or the one to the right when the held gem lies in the first
        // column.
        var special = fight.MakeSpecial(stuck.x == 0 ? 1 : stuck.x - 1, stuck.y, TileType.Bomb);
        // Both directions, and each must give this single answer.
        foreach (var swap in new[] { new TileSwap(stuck, special), new TileSwap(special, stuck) })
        {
            Assert.Equal(answer, Assert.Single(RefuseSwap(fight, swap)));
        }
    }

    /// <summary>
    /// The board is laid by hand so that a swap would complete three of a colour, if one of the
    /// three weren't a decoy.
    /// </summary>
    [Fact]
    public void A_decoy_that_keeps_two_gems_of_its_colour_from_making_a_match_says_so()
    {
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([1], null, Fight.Enemy("foatu_brinebell", 60)), "forest", "twitu_coldspark"));
        fight.Rest();
        var decoy = Hinder(fight, fight.Team[0]);
        var grid = fight.Battle.Board.TileGrid;
        // Points towards the middle, so that two steps stay on the board: from x = 3 to the left
        // down to 1, and from x = 2 to the right up to 4.
        var (color, way) = (grid[decoy]!.TypeIndex, decoy.x > 2 ? -1 : 1);
        // The row is then decoy, gem of its colour, gap. The third gem of the colour lies right
        // above the gap and would close the row.
        var gap = new CellCoord(decoy.x + (2 * way), decoy.y);
        var third = new CellCoord(gap.x, gap.y - 1);
        Lay(new CellCoord(decoy.x + way, decoy.y), color);
        Lay(third, color);
        // Any colour but that of the decoy will do, and the next one modulo 5 is one.
        Lay(gap, (color + 1) % 5);
        // The tiles were replaced in the model, and this tells the views to follow.
        fight.Battle.OutputEventBus.ForceGridState.Invoke(fight.Battle.Board);

        Assert.Equal(["battle_mark_decoy"], RefuseSwap(fight, new TileSwap(third, gap)));

        // Keeps the Uid of the gem that lay there, so that its view is found again, and sets the
        // cell on the new tile.
        void Lay(CellCoord cell, int type) => grid[cell] = new KelvarDefaultTile(grid[cell]!.Uid, type) { Coordinates = cell };
    }

    /// <summary>
    /// A keg and a bomb in one cell. Holding the gem has to list both, and the window that opens
    /// must not keep the player from finishing his move.
    /// </summary>
    [Fact]
    public void A_gem_with_several_things_on_it_explains_them_all_when_it_is_held()
    {
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([1], null, Fight.Enemy("kitvo_poppytail", 60, CharacterType.BossHard))));
        fight.Rest();
        for (fight.Charge(fight.Enemies[0]); _tourist.FindAll<BombBoardEffectView>().Count == 0; fight.Rest())
        {
            fight.Battle.SkipTurn();
        }

        var keg = _tourist.FindAll<BombBoardEffectView>()[0];
        var cell = keg.Effect.BoardRecipientCoordinates;
        // Replaces the tile, and with it goes what lay on it. The next line therefore lays the keg
        // on the new one again.
        fight.MakeSpecial(cell.x, cell.y, TileType.Bomb);
        ((IKelvarTile)fight.Battle.Board.TileGrid[cell]!).AdoptEffect(keg.Effect);
        _tourist.Pass(0.5f);
        Hold(fight, cell);
        // For each line the last text is the explanation. The line of the keg has a second text
        // with its number, and that of the bomb has none.
        Assert.Equal(
            [(LocalizationManager.GetLocalizedValue("battle_mark_keg"), true), (LocalizationManager.GetLocalizedValue("battle_gem_bomb"), false)],
            _tourist.FindAll<BoardSignLine>().Select(static line => line.GetComponentsInChildren<Label>().Select(static label => label.Text).ToList()).Select(static texts => (texts[^1], texts.Count > 1)));

        // Who has only thought about his move goes on with it.
        Assert.True(Tourist.Screen.IsPlayerReading);
        var place = StageSpace.ToStage(fight.View.Grid.GetTilePosition(cell));
        // Without this pause the tap would come right after the hold. It closes the window, and
        // nothing is open in the next check.
        _tourist.Pass(1);
        _tourist.TapAt(place);
        _tourist.Pass(1);
        Assert.False(Tourist.Screen.IsPlayerReading);
        var entered = new List<CellCoord>();
        fight.Battle.InputEventBus.EnteredTile.Connect(entered.Add);
        _tourist.MoveTo(place);
        _tourist.Stage.Hands.PressButton();
        // Long enough to open the window again, this time with the finger still down.
        _tourist.Pass(0.6f);
        Assert.True(Tourist.Screen.IsPlayerReading);
        // To the right from the first column and to the left from all others, so the neighbour
        // exists.
        var way = new Vector2(cell.x == 0 ? 1 : -1, 0);
        _tourist.MoveTo(place + (60 * way));
        _tourist.Pass(0.05f);
        // A whole cell is 161 units. The step of 60 before it starts the drag, and together they
        // must enter the neighbour exactly once.
        _tourist.MoveTo(place + (161 * way));
        _tourist.Pass(0.05f);
        _tourist.Stage.Hands.ReleaseButton();
        Assert.Equal([new CellCoord(cell.x + (int)way.X, cell.y)], entered);
    }

    /// <summary>
    /// A second tap on the chosen enemy ends the choice. The words about it are heard if there is
    /// somebody else to choose, and the mark and the lights have to follow each step.
    /// </summary>
    [Fact]
    public void A_choice_that_a_second_tap_takes_back_is_said_to_be_gone_where_there_is_one()
    {
        var fight = Begin();
        var said = new List<string>();
        fight.Battle.EventBus.ShowNotification.Connect(said.Add);
        fight.Battle.BattleSystem.OnDragonSelected(fight.Enemies[1]);
        Assert.DoesNotContain("battle_float_target_free", said);
        fight.Battle.BattleSystem.OnDragonSelected(fight.Enemies[1]);
        Assert.Contains("battle_float_target_free", said);

        // The mark of a choice stays for as long as the choice does, also while no ability is ready.
        var enemy = (BattleDragon)fight.Enemies[1].DragonInstance!;
        // Goes through the event of the enemy's own view from here on, as a tap does, instead of
        // calling the rules.
        enemy.EventBus.Clicked.Invoke(enemy);
        _tourist.Pass(5);
        Assert.True(fight.View.Ui.Enemies.GetEnemyUi(enemy)!.IsFocused);
        enemy.EventBus.Clicked.Invoke(enemy);
        _tourist.Pass(0.2f);
        Assert.False(fight.View.Ui.Enemies.GetEnemyUi(enemy)!.IsFocused);
        Assert.Null(fight.Battle.BattleSystem.FocusedDragon);

        // Every tap shows which gems hit him, also the one that takes the choice back. After that the dragons choose anew.
        fight.Charge(fight.Team.Find(static dragon => dragon.Ability.BeginsWithOneEnemy())!);
        // With such an ability ready, a mark may come from the game as well as from the player.
        // The choice itself is therefore read from the rules.
        foreach (var chosen in new[] { enemy.Model, null })
        {
            enemy.EventBus.Clicked.Invoke(enemy);
            _tourist.Pass(0.2f);
            Assert.Equal(chosen, fight.Battle.BattleSystem.FocusedDragon);
            // Holds for both rounds: the lights show who hits this enemy after a choice and also
            // after it was taken back.
            Assert.Equal([enemy], _tourist.FindAll<ColumnLights>()[0].Aimed);
        }

        fight.Battle.BattleSystem.OnDragonSelected(enemy.Model);
        said.Clear();
        // Leaves one enemy standing. There is nothing left to choose from, so taking the choice
        // back must pass in silence.
        fight.Strike(fight.Enemies[0], int.MaxValue);
        fight.Strike(fight.Enemies[2], int.MaxValue);
        fight.Battle.BattleSystem.OnDragonSelected(fight.Enemies[1]);
        fight.Battle.BattleSystem.OnDragonSelected(fight.Enemies[1]);
        Assert.DoesNotContain("battle_float_target_free", said);
    }

    /// <summary>Who has only sent the card off would have lost a gem, an ability or a move by the way.</summary>
    [Fact]
    public void A_tap_or_a_drag_beside_an_open_card_only_closes_it()
    {
        // A special gem and a charged dragon are the two things that a stray tap could use up.
        // Both are tapped beside an open card.
        var fight = Begin();
        fight.Charge(fight.Team[0]);
        var gem = StageSpace.ToStage(fight.View.Grid.GetTilePosition(fight.MakeSpecial(0, 4, TileType.Row)));
        var card = StageSpace.ToStage(((BattleDragon)fight.Team[0].DragonInstance!).HitPosition);
        foreach (var place in new[] { gem, card })
        {
            BattleDragonTooltip.Show((BattleDragon)fight.Enemies[0].DragonInstance!);
            _tourist.Pass(1);
            _tourist.TapAt(place);
            Assert.False(Tourist.Screen.IsToolTipDisplayed());
            _tourist.Pass(1);
            // No command and a dragon that is still ready: the tap has closed the card and done
            // nothing else.
            Assert.Equal((0, true), (fight.Battle.Commands.Count, fight.Team[0].AbilityAnimationReady));
        }

        // The same place without an open card, where the tap does cast.
        _tourist.TapAt(card);
        _tourist.Until(() => fight.Battle.Commands.Count > 0);
        fight.Rest();
        _tourist.Tap("slot0/card", seconds: 0.8f);
        _tourist.Pass(0.4f);
        var promised = new List<BattleDragon>();
        // Looks after each frame, because a mark that flashes up during the drag would be gone
        // when the drag is over.
        _tourist.Stage.AfterFrame = () => promised.AddRange(_tourist.FindAll<ColumnLights>()[0].Aimed);
        fight.Move(fight.FindMove());
        // The hook belongs to the stage and would otherwise go on collecting during the next move.
        _tourist.Stage.AfterFrame = null;
        // The one command is the cast from before. The drag has closed the card and made no move.
        Assert.Equal((1, false), (fight.Battle.Commands.Count, Tourist.Screen.IsToolTipDisplayed()));
        Assert.Empty(promised);

        _tourist.Pass(0.4f);
        fight.Move(fight.FindMove());
        Assert.Equal(2, fight.Battle.Commands.Count);
    }

    /// <summary>
    /// The text of the card is made from the shield that the model holds, so the number has to be
    /// the exact one.
    /// </summary>
    [Fact]
    public void The_card_of_a_shielded_enemy_tells_how_much_its_shield_still_catches()
    {
        var fight = Begin();
        fight.Battle.PlayAction(fight.Enemies[0].SetShield(fight.Enemies[0], 321)!);
        fight.Rest();
        BattleDragonTooltip.Show((BattleDragon)fight.Enemies[0].DragonInstance!);
        Assert.Contains("A shield still catches 321 damage.", _tourist.FindAll<Label>().Select(static label => label.Text));
    }

    /// <summary>
    /// In both cases something is at stake. Without wounds it is a small part of the health, and
    /// after 1000 points of damage it is enough for the card to mention it.
    /// </summary>
    [Theory]
    [InlineData(0, false)]
    [InlineData(1000, true)]
    public void A_card_speaks_of_striped_health_only_where_much_of_it_is_at_stake(int wounds, bool isSaid)
    {
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([1], null, Fight.Enemy("kitvo_poppytail", 20)), "forest", "ramvo_brandywool"));
        fight.Rest();
        fight.Enemies[0].CurrentAttackCountdown = 1;
        fight.Strike(fight.Team[0], wounds);
        fight.Rest();
        // Without this check the case that expects silence could pass because no attack was coming
        // at all.
        Assert.True(fight.Team[0].GetHealthAtStake() > 0);
        BattleDragonTooltip.Show((BattleDragon)fight.Team[0].DragonInstance!);

        Assert.Equal(isSaid, _tourist.FindAll<Label>().Exists(static label => label.Text.Contains("striped health", StringComparison.Ordinal)));
    }

    /// <summary>
    /// Press and drag happen within one frame while autoplay is on. The drag brings up an answer,
    /// and the touch that belongs to it must not dismiss it.
    /// </summary>
    [Fact]
    public void An_answer_stays_when_the_drag_that_asks_for_it_is_quicker_than_a_frame()
    {
        var fight = Begin();
        fight.Battle.SetAutoPlayMode(AutoplayMode.Auto);
        _tourist.Pass(0.1f);
        _tourist.MoveTo(StageSpace.ToStage(fight.View.Grid.GetTilePosition(new CellCoord(1, 2))));
        _tourist.Stage.Hands.PressButton();
        _tourist.Stage.Hands.MoveTo(StageSpace.ToStage(fight.View.Grid.GetTilePosition(new CellCoord(2, 2))));
        // The first frame after the press, which sees the press and the drag together.
        _tourist.Stage.Run();

        Assert.False(ApplicationFacade.GetModel<FloatingNotificationModel>().NotificationJobs.Single(static job => job.Parameters.Text.StartsWith("AUTO is still on", StringComparison.Ordinal)).IsLeaving);
    }

    /// <summary>
    /// The rules say for each column whom a gem would hit. The held gem, the lamps, the ground and
    /// the veils are four ways of showing this, and all must agree.
    /// </summary>
    [Fact]
    public void A_gem_that_is_held_shows_whom_it_would_hit()
    {
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([1], null, Fight.Enemy("kitvo_poppytail", 60))));
        fight.Rest();
        // One enemy stands there, so each column has him or nobody. SingleOrDefault turns an empty
        // hit into null.
        var aimed = HoldGems(fight).ConvertAll(static hit => hit.SingleOrDefault());
        Assert.Equal(Enumerable.Range(0, BattleSystem.GridWidth).Select(column => fight.Battle.BattleSystem.FindTargets(column, null).FirstOrDefault()), aimed);
        Assert.Contains(fight.Enemies[0], aimed);

        // The board shows it also at rest.
        Assert.Equal(aimed.ConvertAll(static hit => hit is not null), FindLitLamps());

        // The ground under it is as wide as those columns.
        var ground = _tourist.FindAll("ground/shape").Single().Transform;
        // A column belongs to the ground if its middle lies less than half the ground's width from
        // the ground's middle.
        Assert.Equal(
            aimed.ConvertAll(static hit => hit is not null),
            Enumerable.Range(0, BattleSystem.GridWidth).Select(column =>
                MathF.Abs(StageSpace.ToStage(fight.View.Grid.GetTilePosition(new CellCoord(column, 0)) - ground.Position).X) < ground.Size.X / 2));

        // Gems don't aim at the enemy that was tapped, so the columns that hit it are lit for a moment.
        var lights = Assert.Single(_tourist.FindAll<ColumnLights>());
        fight.Battle.BattleSystem.OnDragonSelected(fight.Enemies[0]);
        Assert.Equal(fight.Enemies, lights.Aimed.Select(static enemy => enemy.Model));
        _tourist.Pass(0.5f);
        var veils = _tourist.FindAll("shaken/veils").Single().GetComponentsInChildren<Picture>(includeInactive: true);
        // The veils are the opposite of the lamps: visible where the column hits nobody.
        Assert.Equal(aimed.ConvertAll(static hit => hit is null), veils.ConvertAll(static veil => veil.GameObject.Active && veil.Color.A > 0));

        _tourist.Until(() => lights.Aimed.Count == 0);

        // A special gem reaches farther than its own column.
        fight.MakeSpecial(aimed.IndexOf(null), 2, TileType.Row);
        Assert.Equal([fight.Enemies[0]], HoldGems(fight)[aimed.IndexOf(null)]);
    }

    /// <summary>
    /// Whole moves are made up of two shots each. The advice comes when both miss and nothing else
    /// explains the move, and it comes once.
    /// </summary>
    [Theory]
    [InlineData(0, new[] { "battle_float_aim" })]
    [InlineData(2, new string[0])]
    public void Whose_whole_move_misses_is_told_once_how_gems_fly_unless_dark_columns_have_said_so_twice(int timesOnColumns, string[] told)
    {
        Enumerable.Repeat("battle_float_dark", timesOnColumns).ToList().ForEach(BattleRemarks.NoteTold);
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([1], null, Fight.Enemy("kitvo_poppytail", 10))));
        var said = new List<string>();
        fight.Battle.EventBus.ShowNotification.Connect(said.Add);
        fight.Rest();
        Shoot(isLastHit: true);
        Assert.Empty(said);

        // Gems at the side were matched for the ability.
        var charged = fight.Team[0];
        // Fills the dragon's charge, as matched gems would. A move that misses but charges
        // somebody may have been meant that way, so it isn't commented.
        charged.ReceiveSpirit(new ManaTrailData(charged), charged.SpiritMax, charged.SpiritMax);
        Shoot(isLastHit: false);
        Assert.Empty(said);

        // The same volley again, with no charge to excuse it.
        Shoot(isLastHit: false);
        Assert.Equal(told, said);

        Shoot(isLastHit: false);
        Assert.Equal(told, said);

        // Sends two shots, of which the first misses. The second hits if isLastHit is set, so one
        // hit is enough to save the move. The end of the turn is raised by hand, as this is where
        // a move is judged.
        void Shoot(bool isLastHit)
        {
            foreach (var targets in (BattleDragonModel[][])[[], isLastHit ? [fight.Enemies[0]] : []])
            {
                fight.View.ProjectilesLayer.SpawnTileProjectile(new TileProjectileData(fight.Battle.Board.TileGrid[0, 2]!, [fight.Team[0]], targets, tauntTarget: null, multiplier: 1));
                _tourist.Pass(2);
            }

            fight.Battle.EventBus.CameToRest.Invoke();
        }
    }

    /// <summary>
    /// The leader stands behind others who catch what is meant for him. Shots of the dragon that
    /// suits him bring the advice, and those of the other don't.
    /// </summary>
    [Fact]
    public void Who_aims_at_a_leader_behind_others_is_told_once_that_they_catch_his_gems()
    {
        BattleRemarks.NoteTold(AimAdvice.PaleGems);
        var battle = Fight.Content.Game.Battles.GetBattleByNodeIdAndMode("R1C1N5", ExplorationMode.Normal)!;
        // Takes the last wave of a real battle with its enemies and leaders, and gives it a team
        // of two known dragons.
        var plan = Fight.Plan(BattleType.Exploration, new BattleData { Id = "fight", Waves = [battle.Waves![^1]], Enemies = battle.Enemies, Bosses = battle.Bosses }, "forest", "lamtu_moonwick", "ramvo_brandywool");
        var fight = new Fight(_tourist, plan);
        var said = new List<string>();
        // Keeps just the keys of this group, because other remarks may come in between and would
        // disturb the comparison.
        fight.Battle.EventBus.ShowNotification.Connect(key => said.AddRange(key.StartsWith("battle_float", StringComparison.Ordinal) ? [key] : []));
        fight.Rest();
        // Places the player in the first region, where the advice for beginners is given.
        ApplicationFacade.GetModel<ExplorationModelV2>().ExplorationState!.CurrentRegionNumber = 1;
        var (blue, red) = (fight.Team[0], fight.Team[1]);
        Shoot(red);
        Assert.Empty(said);

        Shoot(blue);
        Shoot(blue);
        Assert.Equal(["battle_float_in_the_way"], said);

        // Sends a shot from the middle column to whomever the rules name as its targets. Only the
        // attacker differs between the calls.
        void Shoot(BattleDragonModel attacker)
        {
            var tile = fight.Battle.Board.TileGrid[3, 2]!;
            fight.View.ProjectilesLayer.SpawnTileProjectile(new TileProjectileData(tile, [attacker], fight.Battle.BattleSystem.FindTargets(3, null), tauntTarget: null, multiplier: 1));
            _tourist.Pass(1);
        }
    }

    /// <summary>
    /// Two kinds of special gem come up one after the other, and each is explained once. While this
    /// is said, the hand that points at a card has to go.
    /// </summary>
    [Fact]
    public void A_beginner_is_told_once_what_the_first_gem_of_a_special_kind_does()
    {
        ApplicationFacade.GetModel<ExplorationModelV2>().SetCurrentExplorationState(new ExplorationState { ExplorationModeStates = [new() { CurrentRegionNumber = 1 }] });
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([1], null, Fight.Enemy("kitfo_willowstring", 1))));
        fight.Rest();
        var said = new List<string>();
        fight.Battle.EventBus.ShowNotification.Connect(said.Add);
        fight.Charge(fight.Team[0]);
        var card = fight.View.Ui.Team.Cards[0];
        // The first call doesn't show the hand yet, and the second one does. The test about ready
        // cards checks the same.
        card.TryShowTutorialArrow();
        Assert.True(card.TryShowTutorialArrow());
        fight.MakeSpecial(0, 0, TileType.Color);
        SkipTurns(fight, 1);

        // A hand at a card would contradict the words.
        Assert.False(card.ShowsTutorialArrow);

        // The next kind may have gone off before there is time for another lesson.
        fight.MakeSpecial(0, 4, TileType.Bomb);
        // Two turns, so that a second explanation of the bomb would have had time to appear.
        SkipTurns(fight, 2);
        Assert.Equal(["battle_gem_color", "battle_gem_bomb"], said);
    }

    /// <summary>Whoever only looks for a match believes that nobody could have cleared it.</summary>
    [Fact]
    public void A_special_gem_that_clears_a_keg_is_pointed_out_once_after_the_keg_has_explained_itself()
    {
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([1], null, Fight.Enemy("kitvo_poppytail", 60, CharacterType.BossHard))));
        fight.Rest();
        var said = new List<string>();
        fight.Battle.EventBus.ShowNotification.Connect(said.Add);
        for (fight.Charge(fight.Enemies[0]); _tourist.FindAll<BombBoardEffectView>().Count == 0; fight.Rest())
        {
            fight.Battle.SkipTurn();
        }

        _tourist.Pass(TimeToRead);
        var keg = _tourist.FindAll<BombBoardEffectView>()[0].Effect.BoardRecipientCoordinates;
        // The next column, or the first one when the keg lies at the right edge: 6 + 1 modulo 7 is
        // 0.
        var besideKeg = (keg.x + 1) % BattleSystem.GridWidth;
        // A gem that clears its own column doesn't reach the keg beside it, so there is nothing to
        // point out yet.
        fight.MakeSpecial(besideKeg, keg.y, TileType.Column);
        LookForWords();
        Assert.Contains("battle_mark_keg", said);
        Assert.DoesNotContain("battle_gem_keg", said);

        // The same cell with a gem that clears the row. This one reaches the keg.
        fight.MakeSpecial(besideKeg, keg.y, TileType.Row);
        LookForWords();
        Assert.Single(said, "battle_gem_keg");

        // Other advice may come first.
        void LookForWords()
        {
            // Gives the words four chances. Each time an earlier remark may be read and tapped
            // away, and then the battle is told that it rests, which is when a new one may come.
            for (var pause = 0; pause < 4; pause++)
            {
                _tourist.Pass(TimeToRead);
                _tourist.TapAt(new Vector2(0, 900));
                fight.View.Ui.Voices.Rest();
            }
        }
    }

    /// <summary>
    /// Three enemies are ready in the same turn. The casts must follow each other with enough time
    /// to see who does what.
    /// </summary>
    [Fact]
    public void Enemies_use_their_abilities_one_after_the_other()
    {
        var enemies = Fight.Waves([3], null, Fight.Enemy("foatu_brinebell", 5, CharacterType.Elite));
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, enemies));
        fight.Rest();
        fight.Enemies.ForEach(fight.Charge);
        // A charged enemy lets one turn pass before it casts, so this turn goes by before the
        // listener is connected.
        fight.Battle.SkipTurn();
        fight.Rest();
        var casts = new List<double>();
        fight.Battle.EventBus.AbilityLaunched.Connect(_ => casts.Add(fight.View.GameTime));

        fight.Battle.SkipTurn();
        fight.Rest();

        Assert.Equal(3, casts.Count);
        // Compares each cast with the next one by the battle's clock.
        Assert.All(casts.Zip(casts.Skip(1)), static pair => Assert.True(pair.Second - pair.First > 0.8, "Two abilities cannot be told apart."));
    }

    /// <summary>
    /// Both dragons get a new sign, the helpful one first. The harmful one has to be explained
    /// first all the same, and the other follows more than one turn later.
    /// </summary>
    [Fact]
    public void New_signs_are_explained_one_at_a_time_and_what_harms_the_player_first()
    {
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([1], null, Fight.Enemy("kitvo_poppytail", 1)), "forest", "ramvo_brandywool", "foavo_coralsnap"));
        fight.Rest();
        Give(fight.Team[0], DragonBehaviourType.AttackUp);
        Give(fight.Team[1], DragonBehaviourType.DefenseDown);

        var told = new List<(string Word, int Turn)>();
        for (var turn = 0; turn < 8; turn++)
        {
            SkipTurns(fight, 1);
            // Adds only words that weren't seen before, with the turn in which they came up first.
            told.AddRange(FindWords().Except(told.ConvertAll(static word => word.Word)).Select(word => (word, turn)));
        }

        Assert.Equal(["battle_sign_exposed", "battle_sign_stronger"], told.ConvertAll(static word => word.Word));
        Assert.True(told[1].Turn - told[0].Turn > 1);

        IEnumerable<string> FindWords()
        {
            _tourist.Pass(SecondsUntilWord);
            return new[] { "battle_sign_exposed", "battle_sign_stronger" }
                .Where(key => _tourist.FindAll<Label>().Exists(label => label.Text == LocalizationManager.GetLocalizedValue(key)));
        }

        // Builds an effect with a single behaviour that lasts nine moves, longer than the eight
        // turns of the test, and lets the dragon gain it.
        void Give(BattleDragonModel dragon, DragonBehaviourType type)
        {
            var effect = BattleUtil.CreateEffectLogic(
                type.ToString(),
                fight.Enemies[0],
                new EffectParameters(AbilityContextType.Dragon, TriggerType.AbilityCast, 9, TrackExpire: true),
                [new DragonBehaviourParameters(type, DragonTargetType.EffectTarget, TriggerType.AbilityCast)],
                []);
            fight.Battle.PlayAction(dragon.GainEffect(effect, out _)!);
        }
    }

    /// <summary>
    /// The last number is how many lines the card shows for two behaviours. Two that don't touch
    /// each other give two lines. Where one keeps the other from working, there is one.
    /// </summary>
    [Theory]
    [InlineData(DragonBehaviourType.AttackUp, DragonBehaviourType.DefenseDown, 2)]
    [InlineData(DragonBehaviourType.HealOverTime, DragonBehaviourType.PreventHealing, 1)]
    [InlineData(DragonBehaviourType.SpiritUpOverTime, DragonBehaviourType.SpiritBlock, 1)]
    [InlineData(DragonBehaviourType.SpiritSpeedDown, DragonBehaviourType.SpiritBlock, 1)]
    public void Nothing_is_told_of_a_dragon_that_something_else_keeps_from_happening(DragonBehaviourType first, DragonBehaviourType second, int lines)
    {
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([1], null, Fight.Enemy("kitvo_poppytail", 1)), "forest", "ramvo_brandywool"));
        fight.Rest();
        foreach (var type in new[] { first, second })
        {
            var effect = BattleUtil.CreateEffectLogic(
                type.ToString(),
                fight.Team[0],
                new EffectParameters(AbilityContextType.Dragon, TriggerType.AbilityCast, 3, TrackExpire: true),
                [new DragonBehaviourParameters(type, DragonTargetType.EffectTarget, TriggerType.AbilityCast)],
                []);
            fight.Battle.PlayAction(fight.Enemies[0].GainEffect(effect, out _)!);
            fight.Rest();
        }

        BattleDragonTooltip.Show((BattleDragon)fight.Enemies[0].DragonInstance!);
        _tourist.Pass(0.3f);
        Assert.Equal(lines, _tourist.FindAll<StatusEffectComponentBlock>().Count);
    }

    /// <summary>
    /// The colour tells what is good for the player. A stronger attack is good on his own dragon
    /// and bad on an enemy, and a weaker one the other way round.
    /// </summary>
    [Theory]
    [InlineData(DragonBehaviourType.AttackUp, "status/holder_good", "status/holder_bad")]
    [InlineData(DragonBehaviourType.AttackDown, "status/holder_bad", "status/holder_good")]
    public void A_sign_tells_by_its_colour_whether_it_is_good_for_the_player_whoever_wears_it(DragonBehaviourType type, string own, string enemys)
    {
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([1], null, Fight.Enemy("kitvo_poppytail", 1)), "forest", "ramvo_brandywool"));
        fight.Rest();
        // Both get an effect of the same type from the same caster, so the wearer is all that
        // differs.
        foreach (var dragon in new[] { fight.Team[0], fight.Enemies[0] })
        {
            var effect = BattleUtil.CreateEffectLogic(
                type.ToString(),
                fight.Enemies[0],
                new EffectParameters(AbilityContextType.Dragon, TriggerType.AbilityCast, 3, TrackExpire: true),
                [new DragonBehaviourParameters(type, DragonTargetType.EffectTarget, TriggerType.AbilityCast)],
                []);
            fight.Battle.PlayAction(dragon.GainEffect(effect, out _)!);
        }

        fight.Rest();
        Assert.Equal([own], FindHolders(fight.View.Ui.Team.Cards[0]));
        Assert.Equal([enemys], FindHolders(fight.View.Ui.Enemies.Plates[0]));

        static IEnumerable<string> FindHolders(BattleCharacterUI dragon) =>
            dragon.Icons.GetComponentsInChildren<Picture>().FindAll(static picture => picture.GameObject.Name == "holder").Select(static holder => holder.Art!.Name);
    }

    /// <summary>
    /// All enemies are about to cast at the team. The decoy changes what they can do, and the
    /// plates must have changed when it is seen and not a turn later.
    /// </summary>
    [Fact]
    public void Plates_foretell_no_ability_as_soon_as_a_decoy_has_been_seen_to_come()
    {
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([3], null, Fight.Enemy("foatu_brinebell", 5, CharacterType.Elite)), "forest", "twitu_coldspark"));
        fight.Rest();
        fight.Enemies.ForEach(fight.Charge);
        fight.Charge(fight.Team[0]);
        fight.Rest();
        Assert.All(fight.View.Ui.Enemies.Plates, static plate => Assert.True(plate.Turn.IsAbility));

        var foretold = new List<bool>();
        // Called just before the battle comes to rest, so the plates are read before they would be
        // brought up to date anyway.
        fight.BeforeRest(() => foretold.AddRange(fight.View.Ui.Enemies.Plates.Select(static plate => plate.Turn.IsAbility)));
        _tourist.Tap("slot0/card");
        fight.Rest();

        Assert.Equal([false, false, false], foretold);
    }

    /// <summary>
    /// An enemy that can wake others is worth striking first. The advice is therefore given while
    /// everybody still stands, and not repeated in eight more turns.
    /// </summary>
    [Fact]
    public void Whoever_can_wake_beaten_enemies_is_pointed_out_once_before_anybody_has_fallen()
    {
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([2], null, Fight.Enemy("foasw_inkripple", 1), Fight.Enemy("lamwi_candlemere", 1, CharacterType.Elite)), "forest", "skywi_custard"));
        var said = new List<string>();
        fight.Battle.EventBus.ShowNotification.Connect(said.Add);
        fight.Rest();
        _tourist.Pass(TimeToRead);
        Assert.Equal(["battle_advice_revives"], said);

        for (var turn = 0; turn < 8; turn++)
        {
            fight.Battle.SkipTurn();
            fight.Rest();
            _tourist.Pass(TimeToRead);
        }

        Assert.Single(said, "battle_advice_revives");
    }

    /// <summary>
    /// Two things happen at once that both deserve words: a dragon falls and a first keg appears.
    /// The keg mustn't go unexplained.
    /// </summary>
    [Fact]
    public void What_lies_on_a_gem_for_the_first_time_is_explained_although_a_dragon_has_just_fallen()
    {
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([1], null, Fight.Enemy("kitvo_poppytail", 1, CharacterType.BossHard))));
        fight.Rest();
        var said = new List<string>();
        fight.Battle.EventBus.ShowNotification.Connect(said.Add);
        fight.Charge(fight.Enemies[0]);
        // Fells one dragon before each turn until the keg is there. The last one is spared, so the
        // battle isn't lost.
        foreach (var dragon in fight.Team.SkipLast(1))
        {
            fight.Battle.PlayAction(dragon.ReceiveDamage(new BattleDamageParameters(dragon.Stamina, DamageType.Strong, DamageOrigin.Basic, fight.Enemies[0]))!);
            fight.Battle.SkipTurn();
            fight.Rest();
            if (_tourist.FindAll<BombBoardEffectView>().Count > 0)
            {
                break;
            }
        }

        _tourist.Pass(TimeToRead);
        Assert.Contains("battle_mark_keg", said);

        // Who only watches can still ask.
        fight.Battle.SetAutoPlayMode(AutoplayMode.Auto);
        // Waits for a moment in which the board is closed to the player. Holding the keg has to be
        // answered even then.
        _tourist.Until(() => !fight.Battle.Interactable);
        said.Clear();
        _tourist.TapAt(StageSpace.ToStage(_tourist.FindAll<BombBoardEffectView>()[0].Transform.Position), seconds: 0.5f);
        Assert.Contains("battle_mark_keg", said);
    }

    /// <summary>
    /// The same gem is held before and after an enemy has got ready to strike back. First it
    /// explains what it does, and then it warns.
    /// </summary>
    [Fact]
    public void Whoever_strikes_back_is_hit_by_no_move_that_is_advised_and_special_gems_warn_of_him()
    {
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([3], null, Fight.Enemy("kitvo_poppytail", 60))));
        fight.Rest();
        var cell = fight.MakeSpecial(3, 2, TileType.Row);
        var said = new List<string>();
        fight.Battle.EventBus.ShowNotification.Connect(said.Add);
        Hold(fight, cell);
        Assert.Equal("battle_gem_row", said[^1]);

        // An effect with the counterattack alone, for nine moves, so that it still works when the
        // hint comes.
        var counter = BattleUtil.CreateEffectLogic(
            "counter",
            fight.Enemies[0],
            new EffectParameters(AbilityContextType.Dragon, TriggerType.AbilityCast, 9, TrackExpire: true),
            [new DragonBehaviourParameters(DragonBehaviourType.CounterAttack, DragonTargetType.EffectTarget, TriggerType.AbilityCast)],
            []);
        fight.Battle.PlayAction(fight.Enemies[0].GainEffect(counter, out _)!);
        fight.Rest();
        Hold(fight, cell);
        Assert.Equal("battle_gem_backfires", said[^1]);

        var hint = Assert.Single(_tourist.FindAll<BoardHint>());
        _tourist.Until(() => hint.HintTiles.Count > 0);
        var cells = hint.HintTiles.Select(fight.View.Grid.GetCell).ToList();
        // A hint may be one gem or two. With one, the first and the last are the same cell, which
        // is the swap that sets off a special gem.
        Assert.False(ThoughtfulPlayer.Backfires(fight.Battle, new TileSwap(cells[0], cells[^1])));
    }

    /// <summary>
    /// Goes through the cases one by one: a fall that is explained, a remark that comes too soon
    /// after it, the same blow later on, and one for which everything has been said.
    /// </summary>
    [Fact]
    public void The_battle_tells_why_a_dragon_has_fallen_or_nearly_so_and_points_at_the_culprit()
    {
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([2], null, Fight.Enemy("foasw_inkripple", 1)), "forest", "skywi_custard", "ramtu_frostfleece", "kitvo_poppytail"));
        fight.Rest();
        var timesPointedOut = 0;
        fight.Enemies[0].DragonInstance!.EventBus.PointedOut.Connect(() => timesPointedOut++);
        SkipTurns(fight, 2);
        Strike(fight.Team[0], DamageOrigin.Basic);
        AssertTold("Purple enemies hit yellow dragons hard!");

        // There is time to play before the next remark, and what has been said isn't said again.
        Strike(fight.Team[1], DamageOrigin.Ability, left: fight.Team[1].StaminaMax / 5);
        AssertTold(null);
        // Heals the dragon completely, so that the next blow brings it close to its end a second
        // time.
        fight.Battle.PlayAction(fight.Team[1].ReceiveHeal(null, fight.Team[1].StaminaMax)!);
        SkipTurns(fight, 1);
        Strike(fight.Team[1], DamageOrigin.Ability, left: fight.Team[1].StaminaMax / 5);
        AssertTold("its ability hurts!");
        Assert.True(timesPointedOut >= 2);
        SkipTurns(fight, 2);
        Strike(fight.Team[1], DamageOrigin.Ability);
        AssertTold(null);

        // Strikes so hard that the given amount of health remains. With 0 left the dragon falls.
        void Strike(BattleDragonModel dragon, DamageOrigin origin, int left = 0)
        {
            var damage = new BattleDamageParameters(dragon.Stamina - left, DamageType.Strong, origin, fight.Enemies[0]);
            fight.Battle.PlayAction(dragon.ReceiveDamage(damage)!);
            fight.Battle.SkipTurn();
            fight.Rest();
        }

        void AssertTold(string? part)
        {
            _tourist.Pass(0.5f);
            var blow = _tourist.FindAll<FloatingNotification>().ConvertAll(static note => note.GetComponentInChildren<Label>()!.Text).Find(static text => text.Contains("enemies hit", StringComparison.Ordinal) || text.Contains("ability hurts", StringComparison.Ordinal));
            // With null both sides become the word "none" when no such remark is there, so one
            // assertion covers words and silence.
            Assert.Contains(part ?? "none", blow ?? "none", StringComparison.Ordinal);
        }
    }

    /// <summary>A boost whose sign has given way to a newer one would seem to be over.</summary>
    [Fact]
    public void The_one_sign_of_a_card_is_what_harms_the_dragon_or_else_what_helps_it_most_and_ends_first()
    {
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([1], null, Fight.Enemy("kitvo_poppytail", 1)), "forest", "ramvo_brandywool"));
        fight.Rest();
        var bus = ((BattleDragon)fight.Team[0].DragonInstance!).EventBus;
        var card = _tourist.FindAll<BattleDragonUi>().Single().Icons;
        // The signs come in one after the other, and after each the test asks which one the card
        // shows. What harms stands before what helps, and a newer sign doesn't drive out an older
        // one of the same rank.
        Add(fight.Enemies[0], DragonBehaviourType.AttackUp, 3);
        AssertSign(DragonBehaviourType.AttackUp);
        card.Introduce();
        Assert.Single(FindWords("battle_sign_stronger"));
        _tourist.Pass(2);
        Add(fight.Team[0], DragonBehaviourType.DefenseUp, 4);
        Add(fight.Team[0], DragonBehaviourType.Immunity, 1);
        AssertSign(DragonBehaviourType.AttackUp);
        Add(fight.Enemies[0], DragonBehaviourType.AttackDown, 5);
        AssertSign(DragonBehaviourType.AttackDown);
        Add(fight.Enemies[0], DragonBehaviourType.Lockdown, 1);
        AssertSign(DragonBehaviourType.AttackDown);
        // All five are still known to the card, though it shows one.
        Assert.Equal(5, card.Types.Count);
        card.Introduce();
        Assert.Single(FindWords("battle_sign_blocked"));
        _tourist.Pass(3);
        card.Clear();
        Add(fight.Enemies[0], DragonBehaviourType.AttackUp, 3);
        foreach (var (battle, isNamed) in new[] { (0, false), (1, true), (2, true), (3, false) })
        {
            // Adds nothing in the first round and one in the later ones, which makes them count as
            // other battles. The word comes in two of those and then no more.
            EnginePreferences.Set("Battles", HeavyBlows.NumberOfBattle + Math.Min(battle, 1));
            card.Introduce();
            Assert.Equal(isNamed, FindWords("battle_sign_stronger").Count > 0);
            _tourist.Pass(4);
        }

        List<Label> FindWords(string key)
        {
            _tourist.Pass(SecondsUntilWord);
            return _tourist.FindAll<Label>().FindAll(label => label.Text == LocalizationManager.GetLocalizedValue(key));
        }

        void Add(BattleDragonModel caster, DragonBehaviourType type, int moves)
        {
            var effect = BattleUtil.CreateEffectLogic(
                type.ToString(),
                caster,
                new EffectParameters(AbilityContextType.Dragon, TriggerType.AbilityCast, moves, TrackExpire: true),
                [new DragonBehaviourParameters(type, DragonTargetType.EffectTarget, TriggerType.AbilityCast)],
                [new EffectBehaviourParameters(EffectBehaviourType.Diminish, TriggerType.NewTurnTick)]);
            // Tells the view alone about the new behaviour. The dragon in the model doesn't have
            // it, so nothing runs out during the test.
            bus.EffectAdded.Invoke(effect.GetBehaviours(filterLocked: false).OfType<DragonBehaviourLogic>().Single());
        }

        void AssertSign(DragonBehaviourType type)
        {
            // Single makes sure that there is one icon, and its picture is compared with the icon
            // that belongs to the type.
            var icon = card.GetComponentsInChildren<BattleEffectIcon>().Single();
            Assert.Same(AssetDatabase.GetBattleEffectIcon(type)!.IconSprite.LoadSync(), icon.GetComponentsInChildren<Picture>().Single(static picture => picture.GameObject.Name == "glyph").Art);
        }
    }

    /// <summary>
    /// Two questions that a beginner has: what is wrong with a gem in a dark column, and why does a
    /// tap on an enemy do nothing?
    /// </summary>
    [Fact]
    public void A_gem_in_a_dark_column_says_that_it_is_not_locked_and_an_enemy_that_is_tapped_in_vain_what_hits_it()
    {
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([1], null, Fight.Enemy("kitvo_poppytail", 60))));
        fight.Rest();
        _tourist.Pass(TimeToRead);
        var said = new List<string>();
        fight.Battle.EventBus.ShowNotification.Connect(said.Add);
        var dark = Enumerable.Range(0, BattleSystem.GridWidth).First(column => !fight.Battle.BattleSystem.IsAnybodyOver(column));
        var place = StageSpace.ToStage(fight.View.Grid.GetTilePosition(new CellCoord(dark, 2)));
        // A short tap and a long press get the same answer, since the gem has nothing else to say.
        _tourist.TapAt(place);
        _tourist.TapAt(place, seconds: 0.5f);
        Assert.Equal(["battle_gem_dark", "battle_gem_dark"], said);

        said.Clear();
        fight.Battle.BattleSystem.OnDragonSelected(fight.Enemies[0]);
        Assert.Equal(["battle_float_how_to_hit"], said);

        // From now on the lit columns say it.
        fight.Battle.BattleSystem.OnDragonSelected(null);
        // The same choice a second time. The words were given, and the lights are left to answer.
        fight.Battle.BattleSystem.OnDragonSelected(fight.Enemies[0]);
        Assert.Single(said, "battle_float_how_to_hit");

        // Now the tap has chosen whom the ability hits.
        fight.Battle.BattleSystem.OnDragonSelected(null);
        // With an ability ready that starts with one enemy, a choice has a purpose, so it needs no
        // advice.
        fight.Charge(fight.Team.First(static dragon => dragon.Ability.BeginsWithOneEnemy()));
        said.Clear();
        fight.Battle.BattleSystem.OnDragonSelected(fight.Enemies[0]);
        Assert.Empty(said);
    }

    /// <summary>
    /// One enemy is put in front of the other, and a trail leads past the first. Touching it
    /// explains it and lights the enemy in the back.
    /// </summary>
    [Fact]
    public void A_trail_that_is_held_or_tapped_says_what_it_means()
    {
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([2], null, Fight.Enemy("kitvo_poppytail", 60))));
        fight.Rest();
        (fight.Enemies[0].Data.Row, fight.Enemies[1].Data.Row) = (BattleRow.Bottom, BattleRow.Top);
        _tourist.Pass(TimeToRead);
        var said = new List<string>();
        fight.Battle.EventBus.ShowNotification.Connect(said.Add);
        var trail = _tourist.FindAll<ColumnTrail>().First(static trail => trail.Opacity == 1);
        // Aims 60 units above the trail's own position, away from the gems below it.
        _tourist.TapAt(StageSpace.ToStage(trail.Transform.Position) + new Vector2(0, 60), seconds: 0.5f);
        Assert.Equal(["battle_trail"], said);
        Assert.Equal([fight.Enemies[1]], _tourist.FindAll<ColumnLights>().Single().Aimed.Select(static enemy => enemy.Model));

        // Whoever taps that enemy sees from which column gems reach him. They lie right below the one in front.
        fight.Battle.BattleSystem.OnDragonSelected(fight.Enemies[1]);
        Assert.Single(_tourist.FindAll<AimBeam>());

        // A remark about somebody else doesn't take that answer away.
        fight.Battle.EventBus.SpokenOf.Invoke(fight.Enemies[0]);
        // The remark was about the enemy in front. The beam and the lights still belong to the one
        // in the back, until somebody else is chosen.
        Assert.Single(_tourist.FindAll<AimBeam>());
        Assert.Equal([fight.Enemies[1]], _tourist.FindAll<ColumnLights>().Single().Aimed.Select(static enemy => enemy.Model));
        fight.Battle.BattleSystem.OnDragonSelected(fight.Enemies[0]);
        Assert.Empty(_tourist.FindAll<AimBeam>());
    }

    /// <summary>
    /// Each kind of gem is tapped while it could hit and while it couldn't. Which reason is given
    /// depends on the team: a colour that is resisted, one without a dragon, or one whose dragon
    /// has fallen.
    /// </summary>
    [Fact]
    public void A_plain_gem_that_is_tapped_says_why_it_hits_weakly_or_that_it_still_hits()
    {
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([1], null, Fight.Enemy("foatu_brinebell", 60)), "forest", "ramvo_brandywool", "foafo_kelpkin", "kitwi_marigust"));
        var said = new List<string>();
        fight.Battle.EventBus.ShowNotification.Connect(said.Add);
        fight.Rest();
        // These gems hit as they should, so there is nothing to explain.
        Tap(TileColor.Green);
        Assert.Empty(said);

        Tap(TileColor.Red);
        Tap(TileColor.Purple);
        TapInTheDark(TileColor.Purple, TileColor.Blue);
        Assert.Equal(["battle_gem_resisted", "battle_gem_without_dragon", "battle_gem_without_dragon"], said);

        said.Clear();
        // Twice the full health is sure to fell them. Their gems go on hitting, which is what the
        // next answers are about.
        fight.Strike(fight.Team[0], fight.Team[0].StaminaMax * 2);
        fight.Strike(fight.Team[1], fight.Team[1].StaminaMax * 2);
        fight.Rest();
        Tap(TileColor.Red);
        Tap(TileColor.Green);
        TapInTheDark(TileColor.Red, TileColor.Green);
        Assert.Equal(["battle_gem_resisted", "battle_gem_of_worn_out", "battle_gem_dark_in_vain"], said);

        said.Clear();
        _tourist.Tap("slot1/card");
        Assert.Equal(["battle_preview_worn_out"], said);

        // Takes the first gem of a colour whose shots would reach somebody.
        void Tap(TileColor color) => TapAt(fight.Battle.Board.TileGrid.First(tile => tile.TypeIndex == (int)color && fight.Battle.BattleSystem.FindTargets(tile.Coordinates).Count > 0));

        // Takes the first gem of one of these colours in a column with nobody above it. Several
        // colours may be given, because one alone might not lie there.
        void TapInTheDark(params TileColor[] colors) =>
            TapAt(fight.Battle.Board.TileGrid.First(tile => colors.Contains((TileColor)tile.TypeIndex) && !fight.Battle.BattleSystem.IsAnybodyOver(tile.Coordinates.x)));

        void TapAt(BaseTile gem)
        {
            _tourist.TapAt(StageSpace.ToStage(fight.View.Grid.GetTilePosition(gem.Coordinates)));
            _tourist.Pass(TimeToRead);
        }
    }

    /// <summary>
    /// The order and the pauses tell the cases apart. After five seconds the first tap no longer
    /// belongs to the second. The third follows after one, so two neighbours in a row bring the
    /// advice, and the fourth doesn't repeat it.
    /// </summary>
    [Fact]
    public void Who_taps_a_gem_and_then_its_neighbour_is_told_to_drag_it()
    {
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([1], null, Fight.Enemy("foatu_brinebell", 60)), "forest", "ramvo_brandywool"));
        var said = new List<string>();
        fight.Battle.EventBus.ShowNotification.Connect(said.Add);
        fight.Rest();
        using var moves = GridController.GetAllTileSwaps(fight.Battle.Board);
        const float later = 5;
        foreach (var (cell, seconds, expected) in new[] { (moves[0].ToCoord, later, 0), (moves[0].FromCoord, 1, 0), (moves[0].ToCoord, 1, 1), (moves[0].ToCoord, 1, 1) })
        {
            _tourist.TapAt(StageSpace.ToStage(fight.View.Grid.GetTilePosition(cell)));
            _tourist.Pass(seconds);
            Assert.Equal(expected, said.Count(static key => key == "battle_gem_drag"));
        }
    }

    /// <summary>
    /// The first dragon falls where the player isn't taken for a beginner, and nothing is said.
    /// After he is placed at the start of the map, the next fall is explained and the one after
    /// that isn't.
    /// </summary>
    [Fact]
    public void The_first_of_the_players_dragons_to_fall_is_said_to_leave_its_gems_to_a_beginner()
    {
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([1], null, Fight.Enemy("kitvo_poppytail", 60))));
        var said = new List<string>();
        ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().ShowNotification.Connect(notice => said.Add(notice.Text));
        fight.Rest();
        Fell(0);
        Assert.Empty(said);

        ApplicationFacade.GetModel<ExplorationModelV2>().SetCurrentExplorationState(new ExplorationState { ExplorationModeStates = [new() { CurrentRegionNumber = 1 }] });
        Fell(1);
        Fell(2);
        Assert.Equal(["Bobbin rests, but blue gems hit as before!"], said);

        // Fells one member and sets the enemy to strike at once, so a turn with a blow lies
        // between two falls.
        void Fell(int member)
        {
            fight.Strike(fight.Team[member], fight.Team[member].StaminaMax * 2);
            fight.Enemies[0].CurrentAttackCountdown = 1;
            SkipTurns(fight, 1);
            _tourist.Pass(TimeToRead);
        }
    }

    /// <summary>Shots from between two enemies hit both, and Firm Stand draws all shots to whoever casts it.</summary>
    [Fact]
    public void Gems_that_are_held_show_both_neighbours_above_them_and_whoever_draws_all_shots_to_itself()
    {
        var friend = Fight.Enemy("kitvo_poppytail", 60);
        var enemies = Fight.Waves([4], null, Fight.Enemy("foatu_brinebell", 60, CharacterType.Elite), friend, friend, friend);
        enemies.Waves![0].ConfigurationOverrideId = "two by two";
        // Both settings change how the enemies stand and how large they are, so that a column lies
        // below two of them.
        enemies.Enemies!.ForEach(static enemy => enemy.AdjustmentId = "lasting 5");
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, enemies));
        fight.Rest();
        var aimed = HoldGems(fight);
        // For each column the shown targets must be those that the rules give, in the same order.
        Assert.Equal(Enumerable.Range(0, BattleSystem.GridWidth).Select(column => fight.Battle.BattleSystem.FindTargets(column, null)), aimed);
        Assert.Contains(aimed, static shared => shared.Length == 2);

        var decoy = fight.Enemies.Find(static enemy => enemy.DragonId == "foatu_brinebell")!;
        // Charges the enemy before each move until it draws the shots to itself, for at most eight
        // moves.
        for (var turn = 0; turn < 8 && !decoy.HasEffectWithBehaviour<TauntDragonBehaviour>(); turn++)
        {
            fight.Charge(decoy);
            fight.Play(moves: 1);
        }

        // From now on each column that hits anybody hits the one that draws the shots.
        Assert.Equal([decoy], HoldGems(fight).SelectMany(static hit => hit).Distinct());
    }

    /// <summary>
    /// The frame is looked for in one slot and then on all cards. Both give one, so it is the right
    /// card and no other.
    /// </summary>
    [Fact]
    public void The_card_of_a_dragon_that_draws_all_attacks_to_itself_is_framed_until_that_ends()
    {
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([1], null, Fight.Enemy("kitvo_poppytail", 1)), "forest", "ramvo_brandywool", "foatu_brinebell"));
        fight.Rest();
        Assert.Empty(_tourist.FindAll("lift/body/decoy"));

        fight.Charge(fight.Team[1]);
        _tourist.Tap("slot1/card");
        fight.Rest();
        Assert.Single(_tourist.FindAll("slot1/BattleDragonUi/lift/body/decoy"));
        Assert.Single(_tourist.FindAll("lift/body/decoy"));

        for (var turn = 0; turn < 8 && fight.Team[1].HasEffectWithBehaviour<TauntDragonBehaviour>(); turn++)
        {
            fight.Battle.SkipTurn();
            fight.Rest();
        }

        Assert.Empty(_tourist.FindAll("lift/body/decoy"));
    }

    /// <summary>Without the last number nobody knows whether the ability comes now or a move later.</summary>
    [Fact]
    public void An_ability_is_counted_down_to_the_last_move()
    {
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([1], null, Fight.Enemy("kitvo_poppytail", 1, CharacterType.Elite))));
        fight.Charge(fight.Enemies[0]);
        var plate = fight.View.Ui.Enemies.Plates[0];
        // Runs until the plate foretells an ability for the next move. The number must still be
        // there then, and not have given way to a sign without one.
        for (var turn = 0; turn < 8 && plate.Turn is not { Moves: 1, IsAbility: true }; turn++)
        {
            fight.Battle.SkipTurn();
            fight.Rest();
        }

        Assert.Equal("1", _tourist.Read("turn/badge/wait"));
    }

    /// <summary>Each cast draws one of them anew, and it isn't always the first.</summary>
    [Fact]
    public void Of_two_enemies_that_draw_abilities_to_themselves_the_one_bears_the_mark_that_is_hit()
    {
        // Both enemies are of the same kind and draw abilities to themselves. Who is hit is drawn
        // anew for each cast, and the mark has to know it beforehand.
        var fight = new Fight(_tourist, Fight.Plan(
            BattleType.Exploration, Fight.Waves([2], null, Fight.Enemy("foatu_brinebell", 60, CharacterType.Elite)), "forest", "ramvo_brandywool", "foavo_coralsnap", "ramsw_plumbramble", "kitsw_violetwhirl"));
        fight.Rest();
        // Without having been told that he may choose, the player would see no mark.
        BattleRemarks.SayOnce(fight.Battle, BattleRemarks.ChooseTarget);
        foreach (var enemy in fight.Enemies)
        {
            fight.Charge(enemy);
            fight.Battle.PlayAction(fight.Battle.BattleSystem.CastAbility(enemy, isPlayer: false, out _)!);
            fight.Rest();
        }

        var hits = new HashSet<BattleDragonModel>();
        foreach (var caster in fight.Team)
        {
            fight.Charge(caster);
            _tourist.Pass(0.2f);
            var marked = Assert.Single(fight.Enemies, enemy => fight.View.Ui.Enemies.GetEnemyUi(enemy.DragonInstance!)!.IsFocused);
            // Taken right before the cast, so that the comparison shows the loss by this ability
            // alone.
            var health = fight.Enemies.ConvertAll(static enemy => enemy.Stamina);
            Assert.True(fight.Battle.AbilityCastAtMark(caster));
            Assert.True(fight.Enemies.Where((enemy, place) => enemy.Stamina < health[place]).SequenceEqual([marked]));
            hits.Add(marked);
            fight.Rest();
        }

        // Both have been marked and hit at some time. A mark that stayed at the first one would
        // have passed each single comparison by luck.
        Assert.Equal(2, hits.Count);
    }

    /// <summary>
    /// Holds every gem of the middle row and notes three things: whether the dangerous enemy is
    /// aimed at, whether the warning is there, and whether a light is red.
    /// </summary>
    [Theory]
    [InlineData(DragonBehaviourType.CounterAttack, "Will strike back")]
    [InlineData(DragonBehaviourType.Retaliation, "Will throw damage back")]
    public void A_gem_that_is_held_warns_of_an_enemy_that_would_strike_back(DragonBehaviourType sign, string word)
    {
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([3], null, Fight.Enemy("kitvo_poppytail", 60))));
        fight.Rest();
        var danger = (BattleDragon)fight.Enemies[0].DragonInstance!;
        danger.Signs = [sign];
        var lights = Assert.Single(_tourist.FindAll<ColumnLights>());
        var warnings = new HashSet<(bool IsAimedAt, bool IsWarned, bool IsRed)>();
        fight.Battle.InputEventBus.TileHeld.Connect(_ => warnings.Add((
            lights.Aimed.Contains(danger),
            _tourist.FindAll<Label>().Exists(label => label.Text == word),
            _tourist.FindAll("lights/ColumnLight").Exists(static light => light.GetComponent<Picture>()!.Color is { R: > 0.9f, B: < 0.5f }))));
        foreach (var tile in fight.Battle.Board.TileGrid.Where(static tile => tile.Coordinates.y == 2).ToList())
        {
            Hold(fight, tile.Coordinates);
            // Lets the warning fade before the next gem is held, so that it isn't counted for that
            // one.
            _tourist.Pass(2);
        }

        // The set has two entries, all false or all true. Any mixture, such as a red light without
        // words, would be a third.
        Assert.Equal([(false, false, false), (true, true, true)], warnings.Order());
    }

    /// <summary>Words about the tap before it still stand there, and the neighbour does no harm itself.</summary>
    [Fact]
    public void Columns_below_a_tapped_enemy_are_red_exactly_when_it_is_said_that_somebody_there_strikes_back()
    {
        var friend = Fight.Enemy("kitvo_poppytail", 60);
        var enemies = Fight.Waves([4], null, Fight.Enemy("foatu_brinebell", 60, CharacterType.Elite), friend, friend, friend);
        enemies.Waves![0].ConfigurationOverrideId = "two by two";
        enemies.Enemies!.ForEach(static enemy => enemy.AdjustmentId = "lasting 5");
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, enemies));
        fight.Rest();
        _tourist.Pass(0.3f);
        // Looks for a column that hits two enemies and makes the first of them dangerous. A tap on
        // the other one then has to turn that column red as well.
        var hits = Enumerable.Range(0, BattleSystem.GridWidth).Select(column => fight.Battle.BattleSystem.FindTargets(column, null)).ToList();
        var danger = hits.Find(static shared => shared.Length == 2)![0];
        ((BattleDragon)danger.DragonInstance!).Signs = [DragonBehaviourType.CounterAttack];
        var seen = new List<(bool IsRed, bool IsWarned)>();
        // Goes over all enemies twice, so that each tap also follows one whose words are still on
        // the screen.
        foreach (var enemy in fight.Enemies.Concat(fight.Enemies))
        {
            var selector = _tourist.FindAll<BattleEnemyUi>().First(plate => plate.Dragon.Model == enemy).GetComponentInChildren<BattleDragonSelector>()!.Transform;
            _tourist.TapAt(StageSpace.ToStage(selector.Position) + new Vector2(0, selector.Size.Y / 2));
            _tourist.Pass(0.5f);
            seen.Add((
                _tourist.FindAll("lights/ColumnLight").Exists(static light => light.GetComponent<Picture>()!.Color is { R: > 0.9f, B: < 0.5f }),
                _tourist.FindAll<Label>().Exists(static label => label.Text == "Will strike back")));
            // A tap is dangerous if some column hits both the tapped enemy and the one that
            // strikes back.
            Assert.Equal(hits.Exists(hit => hit.Contains(enemy) && hit.Contains(danger)), seen[^1].IsRed);
        }

        Assert.All(seen, static tap => Assert.Equal(tap.IsRed, tap.IsWarned));
        // Both kinds have to occur, or the agreement above would say little.
        Assert.Contains(seen, static tap => tap.IsRed);
        Assert.Contains(seen, static tap => !tap.IsRed);
    }

    /// <summary>
    /// The glyph is found from the ability alone. One that works over time must have its own sign,
    /// and one that strikes at once the sword.
    /// </summary>
    [Theory]
    [InlineData("foasw_inkripple", DragonBehaviourType.DrainOverTime)]
    [InlineData("ramvo_brandywool", DragonBehaviourType.Damage)]
    public void The_sign_of_an_ability_is_a_sword_only_when_it_strikes_at_once(string kind, DragonBehaviourType sign)
    {
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([1], null, Fight.Enemy("kitvo_poppytail", 60)), "forest", kind));
        Assert.Same(AssetDatabase.GetBattleEffectIcon(sign)!.IconSprite.LoadSync(), BattleEffectIcon.FindGlyph(fight.Team[0]));
    }

    /// <summary>
    /// When nobody is left to be hit, the rest of a chain has nothing to show and must go by
    /// quickly.
    /// </summary>
    [Fact]
    public void A_chain_hurries_on_once_the_last_enemy_of_a_wave_has_fallen()
    {
        var plan = Fight.Plan(BattleType.Exploration, Fight.Waves([.. Enumerable.Repeat(1, 5)], null, Fight.Enemy("kitvo_poppytail", 1)));
        // Three colours instead of five make long chains likely, and five waves of one weak enemy
        // each let the field fall empty several times.
        plan.SetupInfo.ValidTiles = [0, 1, 2];
        var fight = new Fight(_tourist, plan);
        // NaN stands for "no cascade with an empty field before this one", so the first of such
        // cascades starts the time and doesn't count itself.
        var (hurried, begun) = (new List<double>(), double.NaN);
        fight.Battle.OutputEventBus.PlayCascade.Connect((_, _, _) =>
        {
            // Goes by the views and not by the model, because the hurry begins when the last enemy
            // has been seen to fall.
            var isNobodyLeft = _tourist.FindAll<BattleDragon>().TrueForAll(static dragon => dragon.Model.IsPlayer || dragon.IsDown);
            if (isNobodyLeft && !double.IsNaN(begun))
            {
                hurried.Add(FrameTime.GameTime - begun);
            }

            begun = isNobodyLeft ? FrameTime.GameTime : double.NaN;
        });
        fight.Play(moves: 4);
        Assert.True(hurried.Count > 5, "No chain has gone on for long.");
        Assert.All(hurried, static seconds => Assert.InRange(seconds, 0, 0.2));
    }

    /// <summary>
    /// A press can take longer than a tap and still open nothing, because the frames were slow or
    /// the finger had wandered. The card must not ignore it then.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_slow_press_that_tells_nothing_about_a_ready_dragon_casts(bool trembles)
    {
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([1], null, Fight.Enemy("kitvo_poppytail", 60))));
        fight.Charge(fight.Team[0]);
        var casts = 0;
        fight.Battle.EventBus.AbilityCast.Connect(_ => casts++);
        var card = StageSpace.ToStage(fight.View.Ui.Team.Cards[0].Transform.Position);
        _tourist.MoveTo(card);
        _tourist.Stage.Hands.PressButton();
        _tourist.Stage.Run();
        if (trembles)
        {
            // Goes far off the card and back before the next frame, and stays there for 30 frames
            // without opening the explanation.
            _tourist.MoveTo(card + new Vector2(0, 400));
            _tourist.MoveTo(card);
            _tourist.Stage.Run(frames: 30);
        }

        // The finger rises in a frame that takes longer than a tap may.
        _tourist.Stage.Hands.ReleaseButton();
        // A single long frame of 0.6 seconds in which the button rises.
        _tourist.Stage.Run(seconds: 0.6f);
        Assert.Equal(1, casts);
    }

    /// <summary>
    /// The new sign is shown large over the dragon first. Its place on the card must stay empty
    /// until then, so the sizes there go from 0 to 1.
    /// </summary>
    [Fact]
    public void A_new_sign_comes_to_its_place_after_the_one_over_the_dragon_has_been_seen()
    {
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([1], null, Fight.Enemy("kitvo_poppytail", 60)), "forest", "twifo_fenlight"));
        fight.Rest();
        // Looked up before the cast, when the place exists and no sign is in it.
        var sign = fight.View.Ui.Team.Cards[0].GetComponentsInChildren<BattleEffectIconsContainer>().Single().Signs.First();
        var sizes = new List<float>();
        ((BattleDragon)fight.Team[0].DragonInstance!).EventBus.EffectAdded.Connect(_ => _tourist.Stage.AfterFrame = () => sizes.Add(sign.LocalScale.X));
        fight.Charge(fight.Team[0]);
        _tourist.Tap("slot0/card");
        fight.Rest();
        _tourist.Pass(1);
        Assert.Equal(0, sizes[0]);
        Assert.Equal(1, sizes[^1]);
        Assert.True(sign.GameObject.Active);
    }

    /// <summary>
    /// The band with the name of an ability stays in sight for a while. A second cast and a move
    /// have to go ahead under it.
    /// </summary>
    [Fact]
    public void Neither_the_next_ability_nor_a_move_waits_for_the_band_of_the_last_one()
    {
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([1], null, Fight.Enemy("kitvo_poppytail", 60)), "forest", "twifo_fenlight", "saitu_merrymast"));
        fight.Rest();
        fight.Team.ForEach(fight.Charge);
        _tourist.Tap("slot0/card");
        _tourist.Tap("slot1/card");
        _tourist.Until(() => fight.Battle.Commands.Count == 2);
        _tourist.Pass(0.2f);
        Assert.NotEmpty(_tourist.FindAll<CastBandView>());

        fight.Move(fight.FindMove());
        // The move was accepted at once, and the check after this shows that the band is still
        // there.
        Assert.Equal(3, fight.Battle.Commands.Count);
        Assert.NotEmpty(_tourist.FindAll<CastBandView>());
    }

    /// <summary>Its sign is blue for the player's dragons, and red for an enemy's.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void No_shot_flies_ahead_of_an_ability_that_only_helps_for_a_while(bool isPlayer)
    {
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([1], Fight.Enemy("twifo_fenlight", 60, CharacterType.BossNoBonus)), "forest", "twifo_fenlight"));
        // The same kind of dragon stands on both sides, so one ability is tested with both colours
        // of its sign.
        var caster = isPlayer ? fight.Team[0] : fight.Enemies[0];
        fight.Charge(caster);
        fight.Battle.PlayAction(fight.Battle.BattleSystem.CastAbility(caster, isPlayer, out _)!);
        _tourist.Until(() => _tourist.FindAll<CastBandView>().Count > 0);
        _tourist.Stage.Run(frames: 10, seconds: 1 / 30f);
        // Maps the name of each visible part of the band to its picture. There must be no shot
        // among them, and the glyph and its holder must be those of the effect.
        var parts = _tourist.FindAll<CastBandView>()[0].GetComponentsInChildren<Picture>().Where(static part => part.Enabled).ToDictionary(static part => part.GameObject.Name, static part => part.Art);
        Assert.DoesNotContain("shot", parts);
        var sign = AssetDatabase.GetBattleEffectIcon(((DragonBehaviourModel)caster.Ability.FirstBehaviour!).LogicType)!;
        Assert.Same(sign.IconSprite.LoadSync(), parts["glyph"]);
        Assert.Same(sign.GetContainer(isOnEnemy: !isPlayer).LoadSync(), parts["holder"]);
    }

    /// <summary>
    /// The band of an enemy is mirrored, so its scale is negative. The text inside it must be
    /// mirrored back, or nobody could read it.
    /// </summary>
    [Theory]
    [InlineData(CharacterType.BossNoBonus, true)]
    [InlineData(CharacterType.Elite, false)]
    public void A_leader_shows_himself_at_his_first_cast_from_the_other_side_and_the_name_of_it_can_be_read(CharacterType type, bool isShown)
    {
        var (fight, shown) = (new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([1], Fight.Enemy("ramfo_mossknoll", 20, type)))), new HashSet<(bool, bool)>());
        // Collected in every frame as a set, so a band that stays for many frames counts once.
        _tourist.Stage.AfterFrame = () => shown.UnionWith(_tourist.FindAll<CastBandView>().Select(static band => (band.Transform.WorldScale.X < 0, band.Text!.Transform.WorldScale.X > 0)));
        for (var casts = 0; casts < 2; casts++)
        {
            fight.Charge(fight.Enemies[0]);
            fight.Battle.PlayAction(fight.Battle.BattleSystem.CastAbility(fight.Enemies[0], isPlayer: false, out _)!);
            fight.Rest();
            // A leader has the band at his first cast and not at the second. An ordinary enemy has
            // none at either.
            Assert.Equal(isShown && casts == 0 ? [(true, true)] : [], shown);
            shown.Clear();
        }
    }

    /// <summary>
    /// The same three abilities are cast in two battles. In the first all are new and get their
    /// names, and in the second no more than two of them do.
    /// </summary>
    [Fact]
    public void Whatever_the_team_does_for_the_first_time_has_its_name_on_the_board_and_later_no_more_than_two_abilities_a_battle()
    {
        foreach (var expected in new[] { 3, 2 })
        {
            var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([1], null, Fight.Enemy("ramfo_mossknoll", 60)), "forest", "ramvo_brandywool", "twifo_fenlight", "kitwi_marigust"));
            var names = new HashSet<string>();
            _tourist.Stage.AfterFrame = () => names.UnionWith(_tourist.FindAll<CastBandView>().Select(static band => band.Text!.Text));
            foreach (var caster in fight.Team)
            {
                fight.Charge(caster);
                fight.Battle.PlayAction(fight.Battle.BattleSystem.CastAbility(caster, isPlayer: true, out _)!);
                fight.Rest();
            }

            Assert.Equal(expected, names.Count);
            // The hook of the stage is taken off before the battle is left, so that it doesn't run
            // into the next one.
            _tourist.Stage.AfterFrame = null;
            fight.Leave();
        }
    }

    /// <summary>
    /// The count goes on from battle to battle: three times the band is shown, and in the fourth
    /// battle the board stays free.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void An_ability_that_was_shown_in_three_battles_leaves_the_board_in_sight(bool isPlayer)
    {
        foreach (var isShown in new[] { true, true, true, false })
        {
            var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([1], Fight.Enemy("ramfo_mossknoll", 20, CharacterType.BossNoBonus)), "forest", "twifo_fenlight"));
            var (caster, hasBand, hasName) = (isPlayer ? fight.Team[0] : fight.Enemies[0], false, false);
            var name = LocalizationUtils.GetAbilityTitle(caster.Ability.AbilityId);
            _tourist.Stage.AfterFrame = () =>
            {
                hasBand |= _tourist.FindAll<CastBandView>().Count > 0;
                hasName |= _tourist.FindAll<Label>().Exists(label => label.Text == name);
            };
            fight.Charge(caster);
            fight.Battle.PlayAction(fight.Battle.BattleSystem.CastAbility(caster, isPlayer, out _)!);
            fight.Rest();
            // The name of an enemy's ability is still shown without the band, while that of the
            // player's own isn't.
            Assert.Equal((isShown, isShown || !isPlayer), (hasBand, hasName));
            _tourist.Stage.AfterFrame = null;
            fight.Leave();
        }
    }

    /// <summary>
    /// An ability that heals is of no use while everybody is well, so the hand stays away. It comes
    /// once somebody has lost half his health, and for an attack it comes at full health too.
    /// </summary>
    [Theory]
    [InlineData("kitwi_marigust", 1, false)]
    [InlineData("kitwi_marigust", 0.5f, true)]
    [InlineData("ramvo_brandywool", 1, true)]
    public void The_hand_points_at_a_ready_card_only_when_a_cast_does_somebody_good(string kind, float health, bool isShown)
    {
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([1], null, Fight.Enemy("kitvo_poppytail", 60)), "forest", kind, "ramtu_frostfleece"));
        fight.Charge(fight.Team[0]);
        if (health < 1)
        {
            fight.Strike(fight.Team[1], (int)(fight.Team[1].StaminaMax * (1 - health)));
        }

        var card = fight.View.Ui.Team.Cards[0];
        // The first request shows nothing in any case. It is the second that decides.
        Assert.False(card.TryShowTutorialArrow());
        Assert.Equal(isShown, card.TryShowTutorialArrow());
    }

    /// <summary>
    /// The enemy in the back stands in the same column as the one in front. The tap lights the one
    /// who catches the gems, and the one in the back as soon as the way is free.
    /// </summary>
    [Fact]
    public void A_tap_on_an_enemy_that_no_gem_reaches_shows_who_stands_in_the_way_until_he_has_fallen()
    {
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([2], null, Fight.Enemy("kitvo_poppytail", 60))));
        fight.Rest();
        var (front, rear) = (fight.Enemies[0], fight.Enemies[1]);
        (front.Data.Row, rear.Data.Row, rear.Data.Column) = (BattleRow.Bottom, BattleRow.Top, front.Data.Column);
        var lights = Assert.Single(_tourist.FindAll<ColumnLights>());

        fight.Battle.BattleSystem.OnDragonSelected(rear);
        Assert.Equal([front], lights.Aimed.Select(static enemy => enemy.Model));
        _tourist.Until(() => _tourist.FindAll<Label>().Exists(static label => label.Text.StartsWith("Gems hit those in front", StringComparison.Ordinal)));

        // Takes exactly the health that is left, so the way is free after this.
        fight.Strike(front, front.Stamina);
        _tourist.Pass(2);
        // The choice has to be given up first, because choosing the same enemy again would end it.
        fight.Battle.BattleSystem.OnDragonSelected(null);
        fight.Battle.BattleSystem.OnDragonSelected(rear);
        Assert.Equal([rear], lights.Aimed.Select(static enemy => enemy.Model));

        fight.Strike(rear, rear.Stamina);
        _tourist.Pass(2);
        // With nobody standing, no column hits anyone and no lamp may burn.
        Assert.DoesNotContain(true, FindLitLamps());
    }

    /// <summary>
    /// A held gem may be moved so that its neighbour finds a match and not itself. The halo must
    /// then have the colour of the neighbour's gems.
    /// </summary>
    [Fact]
    public void The_halos_have_the_colour_of_the_gems_that_would_fly_also_when_those_match_with_the_neighbour_of_the_held_one()
    {
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([3], null, Fight.Enemy("kitvo_poppytail", 60))));
        fight.Rest();
        using var swaps = GridController.GetAllTileSwaps(fight.Battle.Board);
        var looks = new List<(TileColor Flies, string Halo)>();
        foreach (var tile in fight.Battle.Board.TileGrid.ToList())
        {
            var flying = new HashSet<int>();
            // Collects the colours of all matches that any swap of this gem would make.
            foreach (var swap in swaps.Where(swap => swap.FromCoord == tile!.Coordinates || swap.ToCoord == tile.Coordinates))
            {
                MatchPredictor.Predict(fight.Battle.Board, swap, matched => flying.Add(matched.TypeIndex));
            }

            // Looks at gems whose swaps let one single colour fly that isn't their own. With their
            // own colour a wrong halo couldn't be told from a right one.
            if (flying.Count == 1 && !flying.Contains(tile!.TypeIndex))
            {
                void Look(CellCoord cell) => looks.AddRange(_tourist.FindAll("haloRing").Select(ring => ((TileColor)flying.Single(), ring.GetComponent<Picture>()!.Art!.Name)));
                fight.Battle.InputEventBus.TileHeld.Connect(Look);
                Hold(fight, tile.Coordinates);
                // Taken off again, because the next gem connects its own version, which knows
                // another colour.
                fight.Battle.InputEventBus.TileHeld.Disconnect(Look);
            }
        }

        Assert.NotEmpty(looks);
        Assert.All(looks, static look => Assert.EndsWith($"{look.Flies}", look.Halo, StringComparison.OrdinalIgnoreCase));
    }

    /// <summary>
    /// Goes through all columns of the top row and compares the ends of the beams with the enemies,
    /// and the landing point with whoever stands nearest above.
    /// </summary>
    [Fact]
    public void Beams_lead_from_a_held_gem_to_each_whom_it_would_hit_and_shots_fly_at_who_is_right_above_them()
    {
        var data = Fight.Waves([5], null, [.. Enumerable.Repeat(Fight.Enemy("kitvo_poppytail", 60), 4)]);
        data.Waves![0].ConfigurationOverrideId = "thrower behind a shield";
        data.Enemies!.ForEach(static enemy => enemy.AdjustmentId = "slim 5");
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, data));
        fight.Rest();
        var hits = new HashSet<int>();
        for (var column = 0; column < BattleSystem.GridWidth; column++)
        {
            var cell = new CellCoord(column, 0);
            var gem = fight.View.Grid.GetTilePosition(cell);
            // Starts a drag in the views alone, without the hands, and the matching release stands
            // further down in the loop.
            fight.Battle.OutputEventBus.InitializeDragTile.Invoke(cell);
            _tourist.Pass(0.3f);
            var aimed = _tourist.FindAll<ColumnLights>()[0].Aimed;
            var ends = _tourist.FindAll<AimBeam>().ConvertAll(static beam => StageSpace.ToStage(beam.Transform.TransformPoint(new Vector3(0, beam.Transform.Size.Y, 0))));
            Assert.Equal((true, aimed.Count), (aimed.Count > 0, ends.Count));
            // A beam may end up to 180 units from the point where an enemy is hit, and still
            // counts as leading to him.
            Assert.All(aimed, enemy => Assert.Contains(ends, end => Vector2.Distance(end, StageSpace.ToStage(enemy.HitPosition)) < 180));

            var targets = fight.Battle.BattleSystem.FindTargets(cell);
            var landing = BattleDragon.FindHitPositionOver(gem, targets);
            // The shot may land between two enemies. It has to lean towards the same one that is
            // nearest to the gem.
            Assert.Same(FindNearest(gem), FindNearest(landing));
            hits.Add(targets.Count);
            fight.Battle.OutputEventBus.ReleasedTile.Invoke();

            BattleDragonModel? FindNearest(Vector3 place) => targets.MinBy(enemy => Math.Abs(((BattleDragon)enemy.DragonInstance!).HitPosition.X - place.X));
        }

        // Columns with one and with two targets have both occurred, and none without any.
        Assert.Equal([1, 2], hits.Order());
    }

    /// <summary>
    /// Touches every gem and notes which pictures the halos are made of. The expected list says for
    /// each colour whether the halo bursts, glows or is a bare ring.
    /// </summary>
    [Fact]
    public void The_halos_burst_where_the_gems_hit_hard_and_are_no_more_than_a_ring_where_they_do_little()
    {
        var fight = new Fight(_tourist, Fight.Plan(
            BattleType.Exploration, Fight.Waves([3], null, Fight.Enemy("lamtu_moonwick", 60)), "forest", "foafo_kelpkin", "ramvo_brandywool", "frotu_nightfrost"));
        fight.Rest();
        var looks = new HashSet<string>();
        foreach (var tile in fight.Battle.Board.TileGrid.ToList())
        {
            fight.Battle.OutputEventBus.InitializeDragTile.Invoke(tile!.Coordinates);
            // Takes the last part of the names of all visible pictures, so one halo becomes a text
            // such as "glow_blue ring_blue".
            looks.UnionWith(_tourist.FindAll<AimHalo>().Select(static halo =>
                string.Join(' ', halo.GetComponentsInChildren<Picture>().Where(static picture => picture.GameObject.ActiveInHierarchy).Select(static picture => picture.Art!.Name.Split('/')[^1]))));
        }

        Assert.Equal(["burst_green", "glow_blue ring_blue", "ring_purple", "ring_red", "ring_yellow"], looks.Order());

        // A blow of all colours.
        fight.Battle.OutputEventBus.InitializeDragTile.Invoke(fight.MakeSpecial(3, 2, TileType.Row));
        // A gem that sends up all colours at once has halos of two pictures.
        Assert.All(_tourist.FindAll<AimHalo>(), static halo => Assert.Equal(2, halo.GetComponentsInChildren<Picture>().Count(static picture => picture.GameObject.ActiveInHierarchy)));
    }

    /// <summary>
    /// A tall enemy stands far to one side, and the combo counter has to move to the other. With
    /// the enemy at 360 the sign of its place is -1.
    /// </summary>
    [Theory]
    [InlineData(360, -1)]
    [InlineData(-360, 1)]
    public void The_combo_is_counted_where_no_tall_enemy_has_his_face(float place, int side)
    {
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([1], null, Fight.Enemy("kitvo_poppytail", 60))));
        fight.Rest();
        var leader = (BattleDragon)fight.Enemies[0].DragonInstance!;
        // Moves and enlarges the view alone. The model still has the enemy where it was.
        leader.Transform.AnchoredPosition = leader.Transform.AnchoredPosition with { X = place };
        leader.SetSize(1.2f, facesRight: false);
        _tourist.Pass(0.1f);

        fight.Battle.EventBus.ComboChanged.Invoke(2, 1);

        Assert.Equal(side, MathF.Sign(_tourist.FindAll("combo").Single().Transform.Position.X));
    }

    [Fact]
    public void Gems_without_a_dragon_are_not_cheered()
    {
        // Who is told in the meantime why they hardly hurt hears no cheer either.
        BattleRemarks.NoteTold(AimAdvice.PaleGems);
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([1], null, Fight.Enemy("kitvo_poppytail", 60))));
        fight.Rest();
        fight.Battle.EventBus.ComboChanged.Invoke(2, 1);
        // The same shot twice, first without a dragon that belongs to its colour and then with
        // one. The cheer may come with the second alone.
        foreach (var attackers in new[] { null, fight.Team[..1] })
        {
            fight.View.ProjectilesLayer.SpawnTileProjectile(new TileProjectileData(fight.Battle.Board.TileGrid[0, 0]!, attackers, [fight.Enemies[0]], tauntTarget: null, multiplier: 1));
            _tourist.Pass(0.2f);
            Assert.Equal(attackers != null, _tourist.FindAll("flavor").Count > 0);
        }
    }

    /// <summary>Every column hits it, so none is lit for it.</summary>
    [Fact]
    public void The_ground_of_a_great_dragon_is_lit_only_for_a_moment_after_a_tap()
    {
        // Such a dragon is hit from all columns, so light below it tells nothing at rest. It has
        // to come on for the tap and go out by itself.
        var plan = Fight.Plan(BattleType.Alpha, Fight.Waves([1], Fight.Enemy("spcl_fr_1", 12, CharacterType.Alpha)));
        plan.SetupInfo.AlphaHp = 40_000;
        var fight = new Fight(_tourist, plan);
        fight.Rest();
        var lights = Assert.Single(_tourist.FindAll<ColumnLights>());

        fight.Battle.BattleSystem.OnDragonSelected(fight.Enemies[0]);
        Assert.Single(lights.Aimed);
        _tourist.Until(() => lights.Aimed.Count == 0);
    }

    /// <summary>
    /// The server refuses the move, and the battle goes back to a state from before it. A card that
    /// is tapped meanwhile must not leave the board closed.
    /// </summary>
    [Fact]
    public void A_card_that_is_tapped_while_a_refused_move_is_taken_back_does_not_close_the_board_for_good()
    {
        var fight = Begin();
        fight.Charge(fight.Team[0]);
        // Taken before the move. It is both what the battle goes back to and what it is compared
        // with in the end.
        var state = BattleSnapshot.Of(fight.Battle);
        fight.Move(fight.FindMove());
        fight.Battle.ServerFailedValidation(state);
        _tourist.Tap("slot0/card");

        _tourist.Until(() => fight.Battle.Interactable);
        // The tap on the card has been dropped together with the move: the ability isn't used, and
        // everything is as before.
        Assert.True(BattleSnapshot.Matches(fight.Battle, state));
    }

    /// <summary>
    /// The places are set by hand so that the enemy in the back can be reached past the one in
    /// front. The trails have to match what the rules say for each column.
    /// </summary>
    [Fact]
    public void Trails_lead_from_just_those_columns_that_reach_past_the_front_row()
    {
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([2], null, Fight.Enemy("kitvo_poppytail", 60))));
        fight.Rest();
        var (front, back) = (fight.Enemies[0], fight.Enemies[1]);
        (front.Data.Row, front.Data.Column, back.Data.Row, back.Data.Column) = (BattleRow.Bottom, 2, BattleRow.Top, 3);
        _tourist.Pass(0.5f);
        var reached = Enumerable.Range(0, BattleSystem.GridWidth).Select(column => fight.Battle.BattleSystem.FindTargets(column, null).Contains(back)).ToList();
        // At least one column must reach the back row, or two lists without a trail would agree.
        Assert.Contains(true, reached);
        Assert.Equal(reached, FindTrails());

        // Nobody is in the way any more.
        fight.Strike(front, front.Stamina);
        fight.Rest();
        _tourist.Pass(0.5f);
        // With the front row gone, the columns simply hit whoever is left, and no trail is needed.
        Assert.DoesNotContain(true, FindTrails());

        List<bool> FindTrails() => _tourist.FindAll<ColumnTrail>().ConvertAll(static trail => trail.Opacity > 0);
    }

    /// <summary>
    /// Most advice keeps its distance from the last remark. This one must come right away, so
    /// another remark is raised just before it.
    /// </summary>
    [Fact]
    public void Who_sees_his_first_trail_is_told_at_once_whom_gems_below_it_hit()
    {
        ApplicationFacade.GetModel<ExplorationModelV2>().ExplorationState!.CurrentRegionNumber = 1;
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([2], null, Fight.Enemy("kitvo_poppytail", 60))));
        fight.Rest();
        var said = new List<string>();
        fight.Battle.EventBus.ShowNotification.Connect(said.Add);

        // Other remarks would wait for some moves after this one.
        fight.Battle.EventBus.ShowNotification.Invoke("battle_mark_ice");
        _tourist.Pass(TimeToRead);
        (fight.Enemies[0].Data.Row, fight.Enemies[0].Data.Column) = (BattleRow.Bottom, 2);
        (fight.Enemies[1].Data.Row, fight.Enemies[1].Data.Column) = (BattleRow.Top, 3);
        // Enemies are moved after the fight has begun, and a move lets the battle come to rest
        // again, which is when it looks for something to say.
        fight.Move(fight.FindPoorestMove());
        fight.Rest();

        _tourist.Until(() => said.Contains("battle_advice_trail"));
    }

    /// <summary>
    /// One value for each column from left to right. A lamp counts as lit when it isn't completely
    /// transparent.
    /// </summary>
    private List<bool> FindLitLamps() => Assert.Single(_tourist.FindAll<ColumnLamps>()).GetComponentsInChildren<Picture>().ConvertAll(static lamp => lamp.Color.A > 0);

    /// <summary>For each column, whether that lies behind its gems.</summary>
    private List<bool> FindGround(string look) =>
        _tourist.FindAll($"shades/{look}").ConvertAll(static ground => ground.GetComponent<Picture>()!.Color.A > 0);

    /// <summary>Reads what is said before each.</summary>
    private void SkipTurns(Fight fight, int count)
    {
        // Waiting comes before each turn, so what was said before it counts as read and the next
        // words may come.
        for (var turn = 0; turn < count; turn++)
        {
            _tourist.Pass(TimeToRead);
            fight.Battle.SkipTurn();
            fight.Rest();
        }
    }

    /// <summary>Whom the screen says that a gem in each column would hit that is special or has no match to make.</summary>
    private List<BattleDragonModel[]> HoldGems(Fight fight)
    {
        // The lights are one object that changes its targets, so it is looked up once and read
        // again for each gem.
        var lights = Assert.Single(_tourist.FindAll<ColumnLights>());
        var aimed = new List<BattleDragonModel[]>();
        using var swaps = GridController.GetAllTileSwaps(fight.Battle.Board);
        void Look(CellCoord cell) => aimed.Add([.. lights.Aimed.Select(static enemy => enemy.Model)]);
        fight.Battle.InputEventBus.TileHeld.Connect(Look);
        for (var column = 0; column < BattleSystem.GridWidth; column++)
        {
            // Tries the rows from the middle outwards and takes the first gem that is special or
            // belongs to no swap. Others would show whom their match hits, which may be somebody
            // else. First throws if a column has no such gem.
            Hold(fight, new[] { 2, 1, 3, 0, 4 }.Select(row => new CellCoord(column, row)).First(cell =>
                fight.Battle.Board.TileGrid[cell]!.TapToTrigger || !swaps.Exists(swap => swap.FromCoord == cell || swap.ToCoord == cell)));
        }

        // Without this a later call would still fill the list of this one, and so would gems that
        // the test holds itself.
        fight.Battle.InputEventBus.TileHeld.Disconnect(Look);
        return aimed;
    }

    /// <summary>
    /// Starts a battle against one great dragon that is charged, and lets turns pass until it has
    /// put a cage on the board.
    /// </summary>
    private Fight FaceCage(string enemy)
    {
        var plan = Fight.Plan(BattleType.Alpha, Fight.Waves([1], Fight.Enemy(enemy, 12, CharacterType.Alpha)));
        plan.SetupInfo.AlphaHp = 40_000;
        var fight = new Fight(_tourist, plan);
        fight.Rest();
        for (fight.Charge(fight.Enemies[0]); _tourist.FindAll<PrisonBoardEffectView>().Count == 0; fight.Rest())
        {
            fight.Battle.SkipTurn();
        }

        return fight;
    }

    /// <summary>Lets the dragon use its ability, and gives the first tile that can't be moved any more.</summary>
    private static CellCoord Hinder(Fight fight, BattleDragonModel caster)
    {
        // A charged dragon of the player casts at once, while an enemy casts in its own turn, for
        // which the loop below lets turns pass.
        fight.Charge(caster);
        if (caster.IsPlayer)
        {
            fight.Battle.AbilityCast(caster);
            fight.Rest();
        }

        // Ends as soon as any gem can't be moved. If the player's cast has already done that, no
        // turn is skipped.
        for (; fight.Battle.Board.TileGrid.All(static tile => tile.CanMove); fight.Rest())
        {
            fight.Battle.SkipTurn();
        }

        return fight.Battle.Board.TileGrid.First(static tile => !tile.CanMove).Coordinates;
    }

    /// <summary>What is said of a swap that isn't made.</summary>
    private HashSet<string> RefuseSwap(Fight fight, TileSwap swap)
    {
        // Lets earlier words be read first, because a remark that still stands there could keep
        // the expected one away.
        _tourist.Pass(TimeToRead);
        var (said, moves) = (new HashSet<string>(), fight.Battle.Commands.Count);
        // The connection ends with the method, so each refused swap gets a listener and a set of
        // its own.
        using var connections = new BusConnections();
        connections.Connect(fight.Battle.EventBus.ShowNotification, text => said.Add(text));
        fight.Move(swap);
        fight.Rest();
        // Makes sure that the swap was refused. Words about a move that was made wouldn't be what
        // the caller asks for.
        Assert.Equal(moves, fight.Battle.Commands.Count);
        return said;
    }

    /// <summary>
    /// Half a second is longer than a tap, so the gem counts as held and isn't set off.
    /// </summary>
    private void Hold(Fight fight, CellCoord cell) => _tourist.TapAt(StageSpace.ToStage(fight.View.Grid.GetTilePosition(cell)), seconds: 0.5f);

    /// <summary>
    /// Treats both texts as boxes around their middles. They overlap if the middles are nearer than
    /// half the sum of the sizes in both directions: widths of 100 and 60 at scale 1 overlap when
    /// less than 80 apart sideways and less than 70 in height.
    /// </summary>
    private static bool Covers(Label text, Label other)
    {
        var (way, sizes) = (StageSpace.ToStage(text.Transform.Position - other.Transform.Position), GetSize(text) + GetSize(other));
        return MathF.Abs(way.X) < sizes.X / 2 && MathF.Abs(way.Y) < sizes.Y / 2;

        static Vector2 GetSize(Label label) => new Vector2(label.PreferredWidth, 70) * label.Transform.Parent!.LocalScale.X;
    }

    /// <summary>
    /// The mark is a picture that exists among the active ones while it is shown, so its presence
    /// is enough.
    /// </summary>
    private static bool IsMarked(BattleEnemyUi plate) => plate.GetComponentsInChildren<Picture>().Exists(picture => picture.GameObject.Name == "focus");

    /// <summary>
    /// Compares place, type and colour of all gems. The places of the model are turned into those
    /// of the view, so a gem that has stopped halfway counts as a difference.
    /// </summary>
    private static IEnumerable<string> CompareTiles(Fight fight)
    {
        var grid = fight.View.Grid;
        var shown = grid.TileViews.Values.Select(view => (view.Transform.AnchoredPosition, view.Type, view.Color));
        var decided = fight.Battle.Board.TileGrid.Select(tile => (grid.GetPlace(tile.Coordinates), (TileType)tile.SpecialTypeIndex, (TileColor)tile.TypeIndex));
        // The first comparison is about sets and the grid's own list. The number of tile objects
        // shows whether one was left behind outside that list, as the board has 35 cells.
        return Compare("tiles", decided, shown).Concat(Compare("tile objects", [35], [grid.GetComponentsInChildren<TileView>().Count]));
    }

    /// <summary>
    /// Compares each dragon's view with the model, and reports views that show a living dragon
    /// which isn't on the field any more.
    /// </summary>
    private static IEnumerable<string> CompareDragons(Fight fight)
    {
        List<BattleCharacterUI> views = [.. fight.View.Ui.Team.Cards, .. fight.View.Ui.Enemies.Plates];
        var dragons = fight.Team.Concat(fight.Battle.BattleSystem.ActiveEnemyDragons).ToList();
        // A view of somebody who is down or has no health left may still be fading, so it isn't
        // reported.
        foreach (var view in views.Where(view => !view.Dragon.IsDown && !dragons.Contains(view.Dragon.Model) && view.Sliders.Health > 0))
        {
            yield return $"{view.Dragon.Model.DragonId} is shown and not on the field";
        }

        // Once the battle is over, nobody's turn comes.
        foreach (var dragon in dragons)
        {
            var view = views.Single(view => view.Dragon.Model == dragon);
            var (bars, name) = (view.Sliders, $"{(dragon.IsPlayer ? "own" : "enemy")} {dragon.DragonId}");
            // The foretold turn is compared for enemies who stand, while the battle goes on. In
            // all other cases both sides are the default and agree.
            var turn = view is BattleEnemyUi plate && !dragon.Exhausted && !fight.Battle.InstanceData.IsOver ? (dragon.ForeseeTurn(), plate.Turn) : default;
            (int, int, int, bool, EnemyTurn) decided = dragon.Exhausted ? (0, 0, 0, true, default) : (dragon.Stamina, dragon.Shield, dragon.Spirit, false, turn.Item1);
            var icons = BattleEffectIconsContainer.FindLasting(dragon).Select(behaviour => behaviour.Model.LogicType).Distinct();
            // A fallen dragon must show empty bars and be down, whatever the model still holds for
            // it. The icons are compared by type, since several effects of one type share an icon.
            var differences = Compare($"numbers of {name}", [decided], [(bars.Health, bars.Shield, bars.Spirit, view.Dragon.IsDown, turn.Item2)])
                .Concat(Compare($"icons of {name}", icons, view.Icons.Types));
            foreach (var difference in differences)
            {
                yield return difference;
            }
        }
    }

    /// <summary>
    /// Compares the kind and place of each effect on the board with the views. The result is a
    /// finished list, because the effects are given back when the method ends and a lazy query
    /// would read them afterwards.
    /// </summary>
    private static IEnumerable<string> CompareBoardEffects(Fight fight)
    {
        using var effects = fight.Battle.AbilityHandler.GetAllActiveEffects(AbilityContextType.Board);
        var decided = effects.Where(effect => BoardEffectViews.IsOnBoard(effect, fight.Battle.Board))
            .Select(effect => (effect.Model.VfxId, fight.View.Grid.GetPlace(effect.BoardRecipientCoordinates)));
        var shown = fight.View.GetComponentInChildren<BoardEffectViews>()!.Views.Select(view => (view.Effect.Model.VfxId, view.Transform.AnchoredPosition));
        return [.. Compare<(string, Vector2)>("board effects", decided, shown)];
    }

    /// <summary>
    /// Lists what is in one sequence and not in the other, and returns nothing when both lists are
    /// empty. Except works on sets, so the order and the number of equal items don't matter.
    /// </summary>
    private static IEnumerable<string> Compare<T>(string what, IEnumerable<T> decided, IEnumerable<T> shown) =>
        (string.Join(' ', decided.Except(shown)), string.Join(' ', shown.Except(decided))) is var (missing, stray) && missing + stray != ""
            ? [$"{what}: missing {missing}, shown {stray}"]
            : [];

    /// <summary>It lets the next turn pass, and would threaten with a blow that doesn't come.</summary>
    [Fact]
    public void An_enemy_that_has_just_been_charged_does_not_crouch_for_a_blow()
    {
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([3], null, Fight.Enemy("foatu_brinebell", 5, CharacterType.Elite))));
        fight.Rest();
        var enemy = fight.Enemies[0];
        var actor = (BattleDragon)enemy.DragonInstance!;
        // The countdown is set in the model and then told to the view, which makes the enemy
        // crouch as it does before a blow.
        enemy.CurrentAttackCountdown = 1;
        actor.OnCountdownChanged(1);
        Assert.Equal("lurk", actor.Mood);

        fight.Charge(enemy);
        // Charging puts its next turn off: it comes in two moves and not in one, and so the view
        // has to stand up again.
        Assert.Equal(2, enemy.ForeseeTurn().Moves);
        Assert.Null(actor.Mood);
    }

    /// <summary>
    /// The battle that most tests start with: three enemies of a kind that the player owns himself,
    /// brought to rest, so the board is open when the method returns.
    /// </summary>
    private Fight Begin()
    {
        var kind = Tourist.Player.Dragons.First().Value.Id;
        var fight = new Fight(_tourist, Fight.Plan(BattleType.Exploration, Fight.Waves([3], null, Fight.Enemy(kind, 60))));
        fight.Rest();
        return fight;
    }

    /// <summary>Plays for a while, and leaves in the middle of whatever is being shown.</summary>
    private List<string> Play(Fight fight, Random player)
    {
        var differences = new List<string>();
        var battle = fight.Battle;
        fight.Rest();

        // Heard before the views, which catch up with the battle at this moment: what the steps alone have shown must be right.
        fight.BeforeRest(() => differences.AddRange(CompareDragons(fight).Concat(CompareBoardEffects(fight))));
        // Stops at the first differences, because everything after them would differ too and hide
        // the cause.
        for (var act = 0; act < MostActs && !battle.InstanceData.IsOver && differences.Count == 0; act++)
        {
            // After each rest the board has to be open and not dimmed. A turn that never gives it
            // back would otherwise look like a battle in which nothing differs.
            Assert.True(battle.Interactable && !_tourist.FindAll<BoardFilter>().Exists(filter => filter.IsShown), "The board does not open again.");
            // In about one of three acts somebody on either side is charged, so abilities are used
            // far more often than in an ordinary battle.
            if (player.Next(3) == 0)
            {
                fight.Charge(player.RandomElement<BattleDragonModel>([.. fight.Team, .. battle.BattleSystem.ActiveEnemyDragons]));
            }

            RandomBattle.Act(battle, player);
            fight.Rest();
            // The gems are compared after the rest, whereas the dragons and the effects on the
            // board are compared just before it.
            differences.AddRange(CompareTiles(fight));
        }

        // One more act is made and between 1 and 60 frames are shown, so the battle is left at a
        // random point of the show.
        if (!battle.InstanceData.IsOver)
        {
            RandomBattle.Act(battle, player);
            _tourist.Stage.Run(frames: 1 + player.Next(60));
        }

        fight.Leave();
        // Two frames let the objects of the battle go before the caller counts what is left.
        _tourist.Stage.Run(frames: 2);
        return differences;
    }
}
