/*
 * Plays simulated battles on the loaded game content and compares their events with what players
 * are told or shown beforehand. Places are counted across the joined chapters of the first normal
 * region, and a team comes from CreateUnpaying. Most checks run over a fixed set of seeds, so a
 * result is a share of battles and can be repeated. WatchedBattle hooks into the choice of a move
 * to look at the board at the start of the player's turns, while the other tests listen to the
 * battle logs or read the battle data alone.
 */
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Match3;
using Ombrel.Match3Engine;

namespace Kelvar.Rules.Tests.Battle;

public sealed class PromisedObstacleTests
{
    /// <summary>
    /// Seeds per battle; the thresholds below scale with it, so 0.75 means 30 battles and a tenth
    /// means 4.
    /// </summary>
    private const int Battles = 40;

    /// <summary>Whoever is warned of powder kegs and never sees one takes the warning for idle talk, and the next one too.</summary>
    [Theory]
    [InlineData(4, "spark_shower")]
    [InlineData(5, "spark_shower")]
    [InlineData(8, "clean_sheets")]
    [InlineData(10, "spark_shower")]
    [InlineData(12, "green_arrow")]
    [InlineData(15, "green_arrow")]
    public void What_the_talk_before_a_battle_warns_of_is_seen_in_nearly_all_of_them(int node, string ability)
    {
        var game = GameContent.Load();
        // Nodes are numbered from 1 over all chapters in a row, so node 4 is element 3.
        var place = game.Exploration.SortedNormalRegionDatas[0].Chapters!.SelectMany(static chapter => chapter.Nodes!).ElementAt(node - 1);
        var battle = game.Battles.GetBattleByNodeIdAndMode(place.Id, ExplorationMode.Normal)!;
        var simulator = new BattleSimulator(new BattleContent(game), SimulationTeam.CreateUnpaying(game, battle), battle);

        // Every seed gets a fresh model, so no battle starts with the state that another one left.
        var seen = BattleSimulator.DrawSeeds(1, Battles).Count(seed => new WatchedBattle(simulator.CreateModel(), seed, ability).Play());

        Assert.True(seen >= Battles * 0.75, $"In {seen} of {Battles} battles.");
    }

    /// <summary>Whoever meets two at once understands neither. A lent team and AUTO are news enough.</summary>
    [Fact]
    public void The_battles_of_the_first_region_bring_one_new_rule_at_most()
    {
        const int LentTeam = 9;
        const int Auto = 11;
        var game = GameContent.Load();
        var content = new BattleContent(game);
        // Grows from node to node in playing order, so a rule is news only at the first node where
        // it is common enough.
        var known = new HashSet<string>();
        foreach (var (index, place) in game.Exploration.SortedNormalRegionDatas[0].Chapters!.SelectMany(static chapter => chapter.Nodes!).Index())
        {
            var battle = game.Battles.GetBattleByNodeIdAndMode(place.Id, ExplorationMode.Normal)!;
            var simulator = new BattleSimulator(content, SimulationTeam.CreateUnpaying(game, battle), battle);
            // The set per seed counts a rule once per battle, however often it is cast. With 40
            // battles a rule must turn up in at least 5 to count, so a rare cast is not held
            // against the node.
            var seen = BattleSimulator.DrawSeeds(1, Battles).SelectMany(seed =>
            {
                var rules = new HashSet<string>();
                simulator.Play(seed, fight => fight.Logs!.LogLaunchAbility.Connect((caster, _) => rules.UnionWith(caster.IsPlayer ? [] : FindRules(caster.Ability))));
                return rules;
            }).CountBy(static rule => rule).Where(static rule => rule.Value > Battles / 10).Select(static rule => rule.Key).ToList();

            var news = seen.Except(known).ToList();
            // The sum is taken before the pattern is tested: indexes 8 and 10 are nodes 9 and 11,
            // where no new rule is allowed. Elsewhere one may come.
            Assert.True(news.Count <= (index + 1 is LentTeam or Auto ? 0 : 1), $"{battle.Id} brings {string.Join(", ", news)}.");
            known.UnionWith(news);
        }

        // Without this the test would also pass if no rule were ever found, since no news is
        // within the limit everywhere.
        Assert.True(known.Count > 3, string.Join(", ", known));

        // Names the rules in an ability. A board behaviour goes by the ability's id, so two such
        // abilities are two rules; a lasting dragon behaviour goes by its type, so two abilities
        // that taunt share one. Anything else becomes null and is dropped by OfType.
        static IEnumerable<string> FindRules(BattleAbility ability) => ability.EffectModels.SelectMany(effect => effect.BehaviourModels.Select(deed => deed switch
        {
            BoardBehaviourModel => ability.AbilityId,
            DragonBehaviourModel
            {
                LogicType: DragonBehaviourType.Endurance or DragonBehaviourType.Revitalize or DragonBehaviourType.Taunt or DragonBehaviourType.Invisibility
                    or DragonBehaviourType.CounterAttack or DragonBehaviourType.Retaliation,
            } lasting => lasting.LogicType.ToString(),
            _ => null,
        })).OfType<string>();
    }

    /// <summary>
    /// Compares the forecast made before a swap with the damage logged during it, only for swaps
    /// that match a cell under ice.
    /// </summary>
    [Fact]
    public void Whether_a_match_hits_anybody_is_known_before_it_also_where_it_breaks_ice()
    {
        var game = GameContent.Load();
        var data = game.Battles.GetBattleById("R2C1N1")!;
        var simulator = new BattleSimulator(new BattleContent(game), SimulationTeam.CreateUnpaying(game, data), data);
        var (foretold, real) = (new List<bool>(), new List<bool>());
        for (var seed = 1; seed <= Battles; seed++)
        {
            var battle = new BattleManager(simulator.CreateModel(), seed) { Logs = new BattleLogsEventBus() };
            var (isFirst, hits) = (false, 0);
            // A cascade turns the flag off again, so damage logged after it does not count: the
            // forecast is about the player's own match. Both handlers share these variables with
            // the loop, which resets them before a swap.
            battle.Logs.LogMatch.Connect((_, _, _, isCascade) => isFirst = !isCascade);
            battle.Logs.LogDamage.Connect(damage => hits += isFirst && damage.Origin == DamageOrigin.Basic && !damage.Target.IsPlayer ? 1 : 0);
            battle.StartBattle();
            while (!battle.InstanceData.IsOver && battle.BattleSystem.CurrentTurn < 40)
            {
                using var swaps = GridController.GetAllTileSwaps(battle.Board);
                if (swaps.Count == 0)
                {
                    battle.SkipTurn();
                    continue;
                }

                // Find gives the default value when no swap touches ice. The first swap is then
                // played just to carry the battle on, and nothing is compared.
                var move = swaps.Find(swap => FindCells(battle, swap).Exists(cell => IsUnderIce(battle, cell)));
                (isFirst, hits) = (false, 0);
                if (move == default)
                {
                    battle.ExecuteSwap(swaps[0]);
                    continue;
                }

                // Must come before ExecuteSwap, which changes the board that the forecast reads.
                foretold.Add(ThoughtfulPlayer.HitsAnybody(battle, move));
                battle.ExecuteSwap(move);
                real.Add(hits > 0);
            }
        }

        // Both outcomes have to occur, or a forecast that gives the same answer each time could
        // pass. The lists are then compared in order, entry by entry.
        Assert.Contains(true, real);
        Assert.Contains(false, real);
        Assert.Equal(real, foretold);

        static List<CellCoord> FindCells(BattleManager battle, TileSwap swap)
        {
            var cells = new List<CellCoord>();
            MatchPredictor.Predict(battle.Board, swap, tile => cells.Add(tile.Coordinates));
            return cells;
        }

        // Ice is recognised by its effect: the cell itself yields no targets, though a search by
        // its x alone, without a taunt, finds some. Where that search finds nobody either, the
        // cell does not count.
        static bool IsUnderIce(BattleManager battle, CellCoord cell) =>
            battle.BattleSystem.FindTargets(cell).Count == 0 && battle.BattleSystem.FindTargets(cell.x, tauntTarget: null).Length > 0;
    }

    /// <summary>The talk speaks of him, and the team is chosen against him.</summary>
    [Theory]
    [InlineData(5, "kitvo_poppytail")]
    [InlineData(7, "lamtu_moonwick")]
    [InlineData(8, "tilwi_honeyloft")]
    [InlineData(12, "vanfo_thicketquill")]
    [InlineData(13, "lamwi_candlemere")]
    [InlineData(16, "vanfo_thicketquill", false)]
    public void Whom_the_talk_warns_of_is_shown_before_the_battle_if_he_comes(int node, string dragon, bool comes = true)
    {
        var game = GameContent.Load();
        var place = game.Exploration.SortedNormalRegionDatas[0].Chapters!.SelectMany(static chapter => chapter.Nodes!).ElementAt(node - 1);
        var battle = game.Battles.GetBattleByNodeIdAndMode(place.Id, ExplorationMode.Normal)!;

        // The first boss comes first, followed by at most two faces beside the leader, so up to
        // three dragons are shown.
        var shown = game.Battles.GetFacesBesideLeader(battle).Take(2).Prepend(battle.Bosses![0]).Select(static enemy => enemy.EnemyGuid).ToList();

        Assert.Equal(comes, shown.Contains(dragon));
        // Distinct keeps the order, so the lists are equal only if nobody is shown twice.
        Assert.Equal(shown.Distinct(), shown);
    }

    /// <summary>
    /// A simulated battle that plays as its base class does and only takes a look before each
    /// choice of a move.
    /// </summary>
    private sealed class WatchedBattle(BattleModel model, int seed, string ability) : SimulatorBattleManager(model, seed, isThoughtful: true)
    {
        /// <summary>
        /// Once true it stays true, so one sighting in the whole battle is enough.
        /// </summary>
        private bool _isSeen;

        /// <returns>Whether the ability has left anything on the board at the beginning of one of the player's turns.</returns>
        public bool Play()
        {
            StartBattle();
            StartSimulation();
            return _isSeen;
        }

        protected override TileSwap? ChooseMove()
        {
            // Only effects cast by the enemy with this ability count. One that is gone before the
            // player chooses is missed, as the player would not find it there either.
            _isSeen |= Board.TileGrid.OfType<IKelvarTile>().SelectMany(static tile => tile.ActiveEffects)
                .Any(effect => !effect.Model.Caster.IsPlayer && effect.Model.OriginalAbilityId == ability);
            return base.ChooseMove();
        }
    }
}
