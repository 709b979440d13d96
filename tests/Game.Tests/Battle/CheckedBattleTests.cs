/*
 * Plays battles in the running game against its server and checks that both agree in the end, even
 * after a false wound, a lost connection or a battle missing on the server. Begin and BeginDuel
 * lead to a Fight, which makes the moves, and the RollBacks of the AuthorityManager tell how often
 * the server's state had to be restored. The last tests start the test harnesses, which replay a
 * recording, set up a battle or simulate a list of them.
 */
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Game.Tests.Arena;
using Kelvar.Game.Tests.Exploration;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Battles;

/// <summary>The game and its server through one battle, when something comes between them.</summary>
public sealed class CheckedBattleTests : IDisposable
{
    private readonly Tourist _tourist = new("veteran");

    public CheckedBattleTests() => _tourist.Arrive();

    private static AuthorityManager Authority => ApplicationFacade.GetManager<AuthorityManager>();

    public void Dispose()
    {
        // Both flags are static and would otherwise carry over into the next test as this one left
        // them.
        TestHarness.IsRunning = BattleLogManager.AreLogsEnabled = false;
        _tourist.Dispose();
    }

    [Fact]
    public void A_wound_that_the_server_did_not_see_is_taken_back_and_the_battle_can_still_be_won()
    {
        var fight = Begin(region: 1);
        fight.Play(moves: 1);
        var victim = fight.Battle.BattleSystem.ActiveEnemyDragons.MaxBy(enemy => enemy.Stamina)!;
        // Both wounds are dealt to the game's own dragons and not by a move, so the server can't
        // know of them. The enemy's is one short of its stamina: with 500 left it is hit for 499.
        fight.Team[0].ReceiveDamage(new BattleDamageParameters(300, DamageType.Strong, DamageOrigin.Basic, null));
        fight.Battle.PlayAction(victim.ReceiveDamage(new BattleDamageParameters(victim.Stamina - 1, DamageType.Strong, DamageOrigin.Basic, null))!);
        // The next move gives the server something to compare, which brings the difference to
        // light.
        fight.Play(moves: 1);
        _tourist.Until(() => Authority.RollBacks > 0);

        fight.Play();
        BattleWalks.WaitForResult<BattleVictoryScreen>(_tourist);
        // Still one at the end: after the correction both sides agreed for the rest of the battle.
        Assert.Equal(1, Authority.RollBacks);
        Assert.Equal(NodeState.BattleWon, MapWalks.Map.ExplorationState!.CurrentNodeState);
    }

    [Fact]
    public void A_victory_leaves_the_face_of_a_new_dragon_to_its_card_which_a_tap_turns_over()
    {
        BattleWalks.OpenTeamScreen(_tourist, 1, 2, 6);
        BattleWalks.Begin(_tourist).Play(isCareful: true);
        BattleWalks.WaitForResult<BattleVictoryScreen>(_tourist);
        _tourist.Until(() => _tourist.FindAll<VictoryReward>().Count > 1);

        // Without a new dragon, the missing card checked next would mean nothing.
        Assert.NotEmpty(ApplicationFacade.GetModel<BattleModel>().NewDragonIds);
        Assert.Empty(_tourist.FindAll<VictoryReward>().SelectMany(static reward => reward.GetComponentsInChildren<DragonCardUI>()));

        _tourist.Tap(_tourist.FindAll<VictoryReward>()[0].Icon);
        _tourist.WaitFor<RewardSequenceView>();
    }

    [Fact]
    public void Moves_that_were_made_while_the_server_was_away_count_when_it_is_back()
    {
        var fight = Begin(region: 1);
        fight.Play(moves: 1);
        _tourist.Settle();
        // Returns the call that brings the services back, used once the game has noticed the loss.
        var revive = _tourist.Game.KillServices();
        Assert.True(fight.Battle.ExecuteSwap(fight.FindMove()));
        _tourist.Until(() => _tourist.FindAll<ErrorPopupHandler>().Count > 0, "word of the lost connection");
        revive();
        var isChecked = false;
        // Connected before the button is pressed, so the success can't slip by unheard.
        ApplicationFacade.GetEventBus<AuthorityEventBus>().ServerReValidationSucceeded.Connect(() => isChecked = true);
        _tourist.FindAll<ErrorPopupHandler>()[0].GetComponentsInChildren<Button>().First(static button => button.Interactable).Click.Invoke();
        _tourist.Game.RunUntil(() => isChecked, pace: 5);

        fight.Play();
        BattleWalks.WaitForResult<BattleVictoryScreen>(_tourist);
        // No roll back means that the swap made without the server was accepted and not undone.
        Assert.Equal(0, Authority.RollBacks);
    }

    [Fact]
    public void A_battle_that_the_server_has_lost_ends_with_a_word_on_the_map()
    {
        var fight = Begin(region: 5);
        fight.Rest();
        // Only the server's copy is dropped. The game learns of it through the revalidation on the
        // next line.
        _tourist.World.ChangePlayer(1, player => player.State.Battle = null);
        Authority.RevalidateGame();

        _tourist.WaitForPopup<ConfirmationPopupHandler>();
        _tourist.ClosePopups();
        _tourist.WaitFor<RootExplorationView>();
        Assert.False(ApplicationFacade.HasManager<BattleManager>());
    }

    [Theory]
    [InlineData(typeof(ReplayPveBattleTestHarness))]
    [InlineData(typeof(ReplayPvpBattleTestHarness))]
    public void The_replay_harness_plays_a_recording_to_the_same_state(Type harness)
    {
        var fight = harness == typeof(ReplayPveBattleTestHarness) ? Begin(region: 5) : BeginDuel();
        fight.Play(moves: 3);
        // Taken before Leave, while the battle that the replay has to match is still there.
        var (commands, state) = (fight.Battle.Commands.Count, Describe(fight.Battle));
        // The recording reaches the harness by way of the clipboard.
        Clipboard.Write(Authority.GetRecording());
        fight.Leave();

        _tourist.World.AllowsCheats = true;
        _tourist.Until(() => Harnesses.TryStart(harness));
        var replay = new Fight(_tourist);
        // The number of commands alone isn't enough: the last one may be counted while the board
        // is still moving.
        _tourist.Until(() => replay.Battle.Commands.Count == commands && replay.Battle.IsAtRest);
        _tourist.Settle();
        Assert.Equal(state, Describe(replay.Battle));
        Assert.Equal(0, Authority.RollBacks);

        // Lists the tile types in grid order, then the stamina of the player's dragons and of the
        // enemies, so a single different tile or wound changes the text.
        static string Describe(BattleManager battle) => string.Join(' ', battle.Board.TileGrid.Select(tile => tile.TypeIndex)
            .Concat(battle.BattleSystem.AllPlayerDragons.Concat(battle.BattleSystem.AllEnemyDragons).Select(dragon => dragon.Stamina)));
    }

    [Theory]
    [InlineData(typeof(NormalBattleTestHarness))]
    [InlineData(typeof(BalancingBattleTestHarness))]
    public void A_harness_sets_up_a_battle_that_can_be_played_and_run_again(Type harness)
    {
        Assert.True(Harnesses.TryStart(harness));
        var first = new Fight(_tourist);
        first.Rest();
        _tourist.ClosePopups();
        first.Play(moves: 1);

        _tourist.FindAll<TestHarness>().Single().Rerun();
        // A rerun needs a new Fight, since the first one belongs to the battle before.
        var second = new Fight(_tourist);
        second.Rest();
        // The move made in the first battle must not be carried over.
        Assert.Empty(second.Battle.Commands);
    }

    [Fact]
    public void The_simulator_harness_lists_every_battle_of_its_filter()
    {
        Assert.True(Harnesses.TryStart(typeof(SimulatorBattleTestHarness)));
        _tourist.WaitFor<BattleSimulatorView>();
        var model = ApplicationFacade.GetModel<BattleModel>();
        Assert.Equal(Fight.Content.Game.Battles.GetTable<BattleData>().Count(battle => battle.Id!.StartsWith("R1C1", StringComparison.Ordinal)), model.SimulatorBattles.Count);
        // The run is over only when there are as many results as listed battles.
        _tourist.Game.RunUntil(() => model.SimulationResult.Count == model.SimulatorBattles.Count);
    }

    private Fight Begin(int region)
    {
        BattleWalks.OpenTeamScreen(_tourist, region, 1, 2);
        return BattleWalks.Begin(_tourist);
    }

    /// <summary>
    /// The opponent has to be found before the battle can begin.
    /// </summary>
    private Fight BeginDuel()
    {
        _tourist.OpenArena();
        _tourist.Tap("find");
        ArenaWalks.WaitForOpponent(_tourist);
        return BattleWalks.Begin(_tourist);
    }
}
