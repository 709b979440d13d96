using Kelvar.Data;
using Kelvar.Match3;
using Ombrel.Match3Engine;
using Ombrel.Match3Engine.Utilities;

namespace Kelvar.Battle;

/// <content>One move of the player becomes one whole turn, computed at once. What comes back only shows what has been decided.</content>
public partial class BattleManager
{
    private const float DelayBeforeVictory = 1f;

    /// <summary>No board needs as many steps; a match that never ends must not stop the game.</summary>
    private const int MostBoardSteps = 100;

    /// <summary>Stands for the move of a turn that was given away.</summary>
    public static readonly TileSwap SkippedMove = new(new CellCoord(-1, -1), new CellCoord(-1, -1));

    private TileSwap? _lastSwap;

    /// <summary>The last step of every board changes nothing and is never shown, so the next one can have its record.</summary>
    private MatchData? _unusedOutcome;

    /// <summary>Plays a swap or a tap with the turn that follows. False, and nothing has happened, when the board refuses it.</summary>
    public bool ExecuteSwap(TileSwap swap)
    {
        if (InstanceData.IsOver || !Board.TileGrid.CoordinatesAreValid(swap.FromCoord))
        {
            return false;
        }

        var matchData = new MatchData(Board.TileGrid[swap.FromCoord]);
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
        var turn = ComputeTurn(matchData, swap);
        if (Model.IsServerAuthoritative)
        {
            InstanceData.UpdatePlayerState(BattleSystem.AllPlayerDragons);
            InstanceData.UpdateEnemyState(BattleSystem.AllEnemyDragons);
        }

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
            CurrentTurnPhase = TurnRestriction.Player;
            return;
        }

        ComputeEnemyTurn(hasNewWave, actions);
        CurrentTurnPhase = TurnRestriction.Player;
        actions.AddStep(BattleSystem.TriggerTick(AbilityEffectTickType.PlayerTurnStart));
        actions.AddStep(AbilityHandler.AttemptAgeEqualsTrigger(
            GetStandardEnvironmentParameters(isPlayer: true), GetStandardEnvironmentParameters(isPlayer: false)));
        actions.Add(new DelegateBattleAction(EventBus.NewTurn.Invoke));
        EventBus.PlayerTurn.Invoke();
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
        QueueWaveChange(waveChange);
        return true;
    }

    /// <summary>Resolves the board until it is stable, beginning with what a move has done, or with nothing.</summary>
    private BattleAction? ResolveGrid(MatchData? outcome)
    {
        using var actions = ListPool.GetList<BattleAction>();
        var isCascade = false;
        var isShuffle = false;
        for (var step = 0; step < MostBoardSteps; step++)
        {
            var haveEffectsActed = false;
            if (outcome is not null && ShowBoardStep(outcome, isCascade, isShuffle, actions, out haveEffectsActed))
            {
                return BattleAction.ConsolidateToChain(actions, canSoftComplete: false);
            }

            var hasMatched = outcome is { MatchedCount: > 0 };
            var isStuck = outcome?.NoMoreMatches ?? !GridController.HasValidMoves(Board);
            var isStale = outcome is { MatchedCount: > 0, RemovedCount: 0, ModifiedCount: 0 } && !haveEffectsActed;
            outcome = _unusedOutcome ?? new MatchData(null);
            _unusedOutcome = null;
            isShuffle = isStuck;
            if (isStuck)
            {
                actions.AddStep(ActivateEffectTrigger(TriggerType.Shuffle, isPlayer: false));
                GridController.ShuffleGrid(Board, outcome);
            }
            else
            {
                GridController.ProcessGrid(Board, outcome, postProcess: false, _lastSwap);
                _lastSwap = null;
            }

            isCascade |= hasMatched && outcome.MatchedCount > 0;
            if (isStale || (!isStuck && !outcome.ModifiesGrid))
            {
                break;
            }
        }

        GridController.PostProcessGrid(Board, outcome!);
        outcome!.Clear();
        _unusedOutcome = outcome;
        ReattachOrphanedGridEffects();
        return BattleAction.ConsolidateToChain(actions, canSoftComplete: false);
    }

    /// <summary>One step of the board with all its consequences. True when it has won the battle, and the rest no longer matters.</summary>
    private bool ShowBoardStep(
        MatchData outcome, bool isCascade, bool isShuffle, List<BattleAction> actions, out bool haveEffectsActed)
    {
        haveEffectsActed = false;
        LogMatch(outcome, isCascade);
        var boardStep = new ModifyGridBattleAction(outcome, OutputEventBus, isShuffle);
        if (outcome.MatchedCount + outcome.MovedCount + outcome.RemovedCount == 0)
        {
            GridController.PostProcessGrid(Board, outcome);
            actions.Add(boardStep);
            return false;
        }

        var isWon = false;
        using var chain = ListPool.GetList<BattleAction>();
        chain.Add(boardStep);
        if (outcome.MatchedCount > 0)
        {
            using var boardEffects = AbilityHandler.GetAllActiveEffects(AbilityContextType.Board);
            chain.Add(BattleSystem.ComboSystem.IncrementCombo());
            chain.AddStep(BattleSystem.TilesMatched(
                outcome.MatchedTiles, boardEffects, Board.TileGrid, isCascade, out haveEffectsActed, out isWon));
        }

        using var topRow = ListPool.GetList<BattleAction>();
        using var arrived = ListPool.GetList<BaseTile>();
        if (!isCascade)
        {
            TriggerTopRow(outcome, arrived, topRow);
        }

        GridController.PostProcessGrid(Board, outcome);
        TriggerTopRow(outcome, arrived, topRow);
        using var pass = ListPool.GetList<BattleAction>();
        pass.AddStep(BattleAction.ConsolidateToChain(chain, canSoftComplete: false));
        pass.AddStep(BattleAction.ConsolidateToGroup(topRow, canSoftComplete: false));
        actions.AddStep(BattleAction.ConsolidateToChain(pass, canSoftComplete: true));
        return isWon;
    }

    /// <summary>Tells the effects on tiles that have arrived in the row next to the enemies, once for each tile.</summary>
    private static void TriggerTopRow(MatchData outcome, List<BaseTile> arrived, List<BattleAction> actions)
    {
        for (var i = 0; i < outcome.MovedTiles.Count; i++)
        {
            var (tile, cell) = outcome.MovedTiles[i];
            if (cell.y != 0 || tile is not IKelvarTile { ActiveEffects.Count: > 0 } kelvarTile || arrived.Contains(tile))
            {
                continue;
            }

            arrived.Add(tile);
            using var effects = kelvarTile.ActiveEffects.ToPooledList();
            foreach (var effect in effects)
            {
                actions.AddStep(effect.OnTrigger(TriggerType.TileReachedTopRow, skipAgeCheck: false));
            }
        }
    }

    /// <summary>Gives effects whose tile is gone to the tile that has taken its place.</summary>
    private void ReattachOrphanedGridEffects()
    {
        using var effects = AbilityHandler.GetAllActiveEffects(AbilityContextType.Board);
        foreach (var effect in effects)
        {
            if (effect.IsOrphaned)
            {
                effect.IsOrphaned = false;
                (Board.TileGrid[effect.BoardRecipientCoordinates] as IKelvarTile)?.AdoptEffect(effect);
            }
        }
    }

    /// <summary>A special tile reports its whole match at once, plain matches are reported by colour.</summary>
    private void LogMatch(MatchData matchData, bool isCascade)
    {
        if (Logs is null || matchData.MatchedCount == 0)
        {
            return;
        }

        if (matchData.OriginTile is { SpecialTypeIndex: not 0 } origin)
        {
            Logs.LogMatch.Invoke(matchData.MatchedCount, origin.TypeIndex, (TileType)origin.SpecialTypeIndex, isCascade);
            return;
        }

        foreach (var color in matchData.MatchedTiles.CountBy(static tile => tile.TypeIndex).OrderBy(static color => color.Key))
        {
            Logs.LogMatch.Invoke(color.Value, color.Key, TileType.Base, isCascade);
        }
    }
}
