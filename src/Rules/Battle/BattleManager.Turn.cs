/*
 * Turns a swap, a tap or a skipped turn into one whole turn of the battle. ExecuteSwap and
 * SkipTurn both lead to ExecuteGridAction, which lets ComputeTurn change the battle at once while
 * a list gathers the steps to show. That list becomes one chain for PlayAction, which ignores it
 * when there is no Stage. Rebuild replays recorded moves through this same path from the starting
 * generator states, so a turn must depend only on the battle's own state.
 */
using Kelvar.Data;
using Ombrel.Match3Engine;
using Ombrel.Match3Engine.Utilities;

namespace Kelvar.Battle;

/// <content>One move of the player becomes one whole turn, computed at once. What comes back only shows what has been decided.</content>
public partial class BattleManager
{
    private const float DelayBeforeVictory = 1f;

    /// <summary>Stands for the move of a turn that was given away.</summary>
    public static readonly TileSwap SkippedMove = new(new CellCoord(-1, -1), new CellCoord(-1, -1));

    /// <summary>Plays a swap or a tap with the turn that follows. False, and nothing has happened, when the board refuses it.</summary>
    public bool ExecuteSwap(TileSwap swap)
    {
        if (InstanceData.IsOver || _queuedGameStateReset != null || !Board.TileGrid.CoordinatesAreValid(swap.FromCoord))
        {
            return false;
        }

        var matchData = new MatchData(Board.TileGrid[swap.FromCoord]);
        // TappedTile sends a tap as a swap of a cell with itself. The matchData passed here goes
        // on to ResolveGrid once the move is accepted.
        var isAccepted = swap.IsTap
            ? Board.TileGrid[swap.FromCoord] is { TapToTrigger: true }
                && GridController.UseTileEffect(Board, swap.FromCoord, matchData, postProcess: true)
            : GridController.SwapTiles(Board, swap, matchData);
        if (isAccepted)
        {
            ExecuteGridAction(matchData, swap);
        }

        return isAccepted;
    }

    /// <summary>Gives the turn to the enemies.</summary>
    public void SkipTurn() => ExecuteGridAction(new MatchData(null), SkippedMove);

    private void ExecuteGridAction(MatchData matchData, TileSwap swap)
    {
        _lastSwap = swap.IsTap ? null : swap;
        BattleAction turn;
        try
        {
            turn = ComputeTurn(matchData, swap);
        }
        catch (Exception error) when (Stage != null)
        {
            // The move is not in _commands yet, so with five commands recorded, a failure in the
            // sixth replays just those five. Without a Stage, as during Rebuild, the filter lets
            // the exception through to the caller.
            RecoverFrom(error);
            return;
        }

        _commands.Add(new BattleCommand.Move(swap));
        MoveExecuted?.Invoke(swap);
        PlayAction(turn);
    }

    private BattleAction ComputeTurn(MatchData matchData, TileSwap swap)
    {
        using var actions = ListPool.GetList<BattleAction>();
        Logs?.LogInput.Invoke(swap.FromCoord, swap.ToCoord);
        BattleSystem.TrackedDataStats.RegisterPlayerMove(BattleSystem.CurrentTurn, swap.FromCoord, swap.ToCoord);
        actions.Add(new DelegateBattleAction(EventBus.GridAction.Invoke));
        ComputeTurn(matchData, actions);
        // The list holds at least the GridAction step, which the null-forgiving mark relies on.
        // Soft completion lets the board open while the rest of the chain plays on beside it.
        return BattleAction.ConsolidateToChain(actions, canSoftComplete: true)!;
    }

    /// <summary>Board, wave, enemies, and the start of the next player turn. It ends early with the battle.</summary>
    private void ComputeTurn(MatchData matchData, List<BattleAction> actions)
    {
        actions.AddStep(BattleSystem.TriggerTick(AbilityEffectTickType.PlayerTurnEnd));
        actions.Add(new DelegateBattleAction(EventBus.PlayerTurnEnd.Invoke));
        actions.AddStep(BattleSystem.TriggerTick(AbilityEffectTickType.BoardResolveStart));
        actions.AddStep(ResolveGrid(matchData));
        actions.AddStep(BattleSystem.TriggerTick(AbilityEffectTickType.BoardResolveEnd));

        CurrentTurnPhase = TurnRestriction.Enemy;
        var hasNewWave = CheckWave(actions, out var isWon);
        if (isWon)
        {
            // This early exit has to hand the phase back itself, or it would stay with the
            // enemies.
            CurrentTurnPhase = TurnRestriction.Player;
            return;
        }

        ComputeEnemyTurn(hasNewWave, actions);
        CurrentTurnPhase = TurnRestriction.Player;
        actions.AddStep(BattleSystem.TriggerTick(AbilityEffectTickType.PlayerTurnStart));
        actions.AddStep(AbilityHandler.AttemptAgeEqualsTrigger(
            GetStandardEnvironmentParameters(isPlayer: true), GetStandardEnvironmentParameters(isPlayer: false)));
        actions.Add(new DelegateBattleAction(EventBus.NewTurn.Invoke));
        // Raised while the turn is computed, whereas NewTurn waits until playback reaches its
        // step.
        EventBus.PlayerTurn.Invoke();
        // A step from this check ends the turn here, before the countdown goes down.
        if (actions.AddStep(BattleSystem.CheckActivePlayerDragons()))
        {
            return;
        }

        actions.AddStep(BattleSystem.DecreaseTurnRemaining());
        if (actions.AddStep(BattleSystem.CheckAlphaTurnCountReached()))
        {
            return;
        }

        actions.AddStep(ResolveGrid(null));
        // Skipped when the first check brought a wave, so a turn queues at most one change; isWon
        // is then still false, as a win has returned above.
        if (!hasNewWave)
        {
            CheckWave(actions, out isWon);
        }

        if (isWon || actions.AddStep(BattleSystem.CheckActivePlayerDragons()))
        {
            return;
        }

        actions.Add(BattleSystem.ComboSystem.ResetCombo());
        actions.Add(new BoardFilterBattleAction(show: false));
        actions.Add(new AbilityFilterBattleAction(show: false));
        actions.Add(new DelegateBattleAction(EventBus.GridActionCompleted.Invoke));
    }

    /// <summary>A wave that has just arrived does not attack yet.</summary>
    private void ComputeEnemyTurn(bool hasNewWave, List<BattleAction> actions)
    {
        actions.AddStep(BattleSystem.TriggerTick(AbilityEffectTickType.EnemyTurnStart));
        EventBus.EnemiesTurnStart.Invoke();
        if (!hasNewWave)
        {
            actions.AddStep(BattleSystem.ComputeEnemyCounterAttacks());
            actions.AddStep(BattleSystem.TriggerEnemyAttacks());
            // Read after the attacks, so the countdowns recorded are those they leave behind.
            foreach (var enemy in BattleSystem.ActiveEnemyDragons)
            {
                BattleSystem.TrackedDataStats.RegisterNumberOfTurnsBeforeAttack(
                    BattleSystem.CurrentTurn, enemy, enemy.CurrentAttackCountdown);
            }
        }

        actions.AddStep(BattleSystem.TriggerTick(AbilityEffectTickType.EnemyTurnEnd));
    }

    /// <summary>Brings the next wave, or the victory, when no enemy is left.</summary>
    private bool CheckWave(List<BattleAction> actions, out bool isWon)
    {
        // A victory arrives as a wave change too, so the result is true along with isWon.
        if (BattleSystem.CheckActiveEnemies(out isWon) is not { } waveChange)
        {
            return false;
        }

        actions.Add(new BoardFilterBattleAction(show: true));
        actions.Add(new AbilityFilterBattleAction(show: true));
        if (isWon)
        {
            actions.Add(new DelayBattleAction(DelayBeforeVictory));
        }

        actions.Add(waveChange);
        // IsWaveChangePending watches this same action until it completes, which holds back casts
        // even if the board has already opened.
        QueueWaveChange(waveChange);
        return true;
    }
}
