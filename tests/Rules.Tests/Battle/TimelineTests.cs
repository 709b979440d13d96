/*
 * Checks the actions by which a turn is shown, and how a BattleManager behaves with a stage. A
 * chain starts its steps one after another, a group all at once; both look at their steps when
 * Process is called. A step can let go, so that others may go on, before it ends. Step leaves both
 * moments to the test, and FakeStage has a clock that moves only when the test sets it, so no test
 * waits for real time.
 */
using Kelvar.Battle;
using Ombrel.Match3Engine;

namespace Kelvar.Rules.Tests.Battle;

/// <summary>How the steps of a turn wait for each other.</summary>
public class TimelineTests
{
    private readonly FakeStage _stage = new();

    [Fact]
    public void A_chain_goes_on_when_a_step_lets_go_and_ends_with_the_last_one()
    {
        var (first, second) = (new Step(), new Step());
        var chain = new BattleActionChain([first, second], canSoftComplete: false);

        chain.Start(_stage);
        chain.Process();
        Assert.Equal(BattleAction.State.Unknown, second.CurrentState);

        first.LetGo();
        chain.Process();
        Assert.Equal(BattleAction.State.Running, second.CurrentState);

        // The second step has ended, but the first has only let go, so the chain must keep running
        // until that one ends too.
        second.End();
        Assert.Equal(BattleAction.State.Running, chain.Process());
        first.End();
        Assert.Equal(BattleAction.State.Completed, chain.Process());
    }

    [Theory]
    [InlineData(true, BattleAction.State.SoftCompleted)]
    [InlineData(false, BattleAction.State.Running)]
    public void A_group_lets_go_only_when_it_may(bool canSoftComplete, BattleAction.State expected)
    {
        // One step ends and the other only lets go. A group that may soft complete passes this on;
        // one that may not stays Running until the second step ends as well.
        var (first, second) = (new Step(), new Step());
        var group = new BattleActionGroup([first, second], canSoftComplete);
        group.Start(_stage);
        first.End();
        second.LetGo();

        Assert.Equal(expected, group.Process());
    }

    [Fact]
    public void A_step_whose_view_never_answers_is_given_up()
    {
        var (silent, finishing) = (new Step(), new Step());
        var group = new BattleActionGroup([silent, finishing], canSoftComplete: false);
        group.Start(_stage);
        finishing.LetGo();

        // The clock started at 0, and 8 is past the longest wait for a running step. The step that
        // has let go is not given up at the same moment.
        _stage.GameTime = 8;
        group.Process();
        Assert.Equal(BattleAction.State.TimedOut, silent.CurrentState);
        Assert.Equal(BattleAction.State.SoftCompleted, finishing.CurrentState);

        finishing.End();
        // A step that timed out counts as finished, so the group completes as soon as the other
        // one ends.
        Assert.Equal(BattleAction.State.Completed, group.Process());
    }

    [Fact]
    public void A_view_that_fails_costs_its_own_step_and_no_other()
    {
        var isEndShown = false;
        var turn = new BattleActionChain(
            [new DelegateBattleAction(() => throw new InvalidOperationException()), new DelegateBattleAction(() => isEndShown = true)],
            canSoftComplete: false);

        // The exception of the first step does not come out of TryStart. That step is taken as
        // finished, and the chain goes on to the second, which sets the flag.
        turn.TryStart(_stage);

        Assert.Equal(BattleAction.State.Completed, turn.Process());
        Assert.True(isEndShown);
    }

    [Fact]
    public void The_board_takes_the_next_move_when_the_last_one_has_been_shown()
    {
        var battle = new BattleManager(StarterContent.Model(new StarterContent().Build()), seed: 1) { Stage = _stage };
        // Both filter events hand over a callback that the battle waits for. They are connected
        // before the battle starts, so that the first call is answered too.
        _stage.EventBus.ToggleBoardFilter.Connect(static (_, done) => done());
        _stage.EventBus.ToggleAbilityFilter.Connect(static (_, done) => done());
        battle.StartBattle();
        Assert.False(battle.Interactable);

        // Nothing else answers on this stage, so every step takes as long as it may.
        for (var frame = 0; frame < 1000 && !battle.Interactable; frame++)
        {
            _stage.GameTime += 1;
            battle.Update();
        }

        Assert.True(battle.Interactable);
    }

    /// <summary>Nobody is left with half a turn: it fails here after board and enemies have had their part.</summary>
    [Fact]
    public void A_turn_that_fails_half_way_is_taken_back_and_can_be_played_again()
    {
        var content = new StarterContent().Build();
        // Both battles have the same content and seed and have made one move, so they are equal
        // before one is broken.
        var (whole, broken) = (Start(), Start());
        broken.Stage = _stage;
        // Connected for one call only, so the next move fails and its repetition goes through.
        broken.EventBus.PlayerTurn.ConnectOnce(static () => throw new InvalidOperationException("The player is not ready."));

        Move(broken);
        // The whole battle has not moved again yet, so equal commands and hashes mean that nothing
        // of the failed move is left.
        Assert.Equal(whole.Commands, broken.Commands);
        Assert.Equal(BattleStateHash.Of(whole), BattleStateHash.Of(broken));

        Move(whole);
        Move(broken);
        // The move from Start and the repeated one; the failed attempt is not counted.
        Assert.Equal(2, broken.Commands.Count);
        Assert.Equal(BattleStateHash.Of(whole), BattleStateHash.Of(broken));

        BattleManager Start()
        {
            var battle = new BattleManager(StarterContent.Model(content), seed: 1);
            battle.StartBattle();
            Move(battle);
            return battle;
        }

        static void Move(BattleManager battle)
        {
            // Equal boards list the same swaps first, so taking the first one gives both battles
            // the same move.
            using var swaps = GridController.GetAllTileSwaps(battle.Board);
            battle.ExecuteSwap(swaps[0]);
        }
    }

    /// <summary>
    /// Does nothing when started and stays running until the test calls one of its methods, which
    /// open up the inherited ones.
    /// </summary>
    private sealed class Step : WaitingBattleAction
    {
        public void LetGo() => SoftComplete();

        public void End() => Complete();
    }

    private sealed class FakeStage : IBattleStage
    {
        public double GameTime { get; set; }

        public Battle4EventBus EventBus { get; } = new();

        public IProjectilesLayer ProjectilesLayer { get; } = new MockProjectileLayer();
    }
}
