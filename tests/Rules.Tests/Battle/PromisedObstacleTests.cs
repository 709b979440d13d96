using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Match3;
using Ombrel.Match3Engine;

namespace Kelvar.Rules.Tests.Battle;

public sealed class PromisedObstacleTests
{
    private const int Battles = 40;

    /// <summary>Whoever is warned of powder kegs and never sees one takes the warning for idle talk, and the next one too.</summary>
    [Theory]
    [InlineData(4, "spark_shower")]
    [InlineData(5, "spark_shower")]
    [InlineData(8, "lighthouse_watch")]
    [InlineData(10, "spark_shower")]
    [InlineData(11, "gloaming_veil")]
    [InlineData(12, "green_arrow")]
    [InlineData(13, "clean_sheets")]
    [InlineData(15, "green_arrow")]
    public void What_the_talk_before_a_battle_warns_of_is_seen_in_nearly_all_of_them(int node, string ability)
    {
        var game = GameContent.Load();
        var place = game.Exploration.SortedNormalRegionDatas[0].Chapters!.SelectMany(static chapter => chapter.Nodes!).ElementAt(node - 1);
        var battle = game.Battles.GetBattleByNodeIdAndMode(place.Id, ExplorationMode.Normal)!;
        var simulator = new BattleSimulator(new BattleContent(game), SimulationTeam.CreateUnpaying(game, battle), battle);

        var seen = Enumerable.Range(1, Battles).Count(seed => new WatchedBattle(simulator.CreateModel(), seed, ability).Play());

        Assert.True(seen >= Battles * 0.75, $"In {seen} of {Battles} battles.");
    }

    /// <summary>The talk speaks of him, and the team is chosen against him.</summary>
    [Theory]
    [InlineData(5, "kitvo_poppytail")]
    [InlineData(7, "lamtu_moonwick")]
    [InlineData(8, "vantu_rainplume")]
    [InlineData(12, "vanfo_thicketquill")]
    [InlineData(16, "vanfo_thicketquill", false)]
    public void Whom_the_talk_warns_of_is_shown_before_the_battle_if_he_comes(int node, string dragon, bool comes = true)
    {
        var game = GameContent.Load();
        var place = game.Exploration.SortedNormalRegionDatas[0].Chapters!.SelectMany(static chapter => chapter.Nodes!).ElementAt(node - 1);
        var battle = game.Battles.GetBattleByNodeIdAndMode(place.Id, ExplorationMode.Normal)!;

        var shown = game.Battles.GetFacesBesideLeader(battle).Take(2).Prepend(battle.Bosses![0]).Select(static enemy => enemy.EnemyGuid).ToList();

        Assert.Equal(comes, shown.Contains(dragon));
        Assert.Equal(shown.Distinct(), shown);
    }

    private sealed class WatchedBattle(BattleModel model, int seed, string ability) : SimulatorBattleManager(model, seed, isThoughtful: true)
    {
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
            _isSeen |= Board.TileGrid.OfType<IKelvarTile>().SelectMany(static tile => tile.ActiveEffects)
                .Any(effect => !effect.Model.Caster.IsPlayer && effect.Model.OriginalAbilityId == ability);
            return base.ChooseMove();
        }
    }
}
