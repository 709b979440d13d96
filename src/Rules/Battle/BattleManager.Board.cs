using Kelvar.Data;
using Kelvar.Match3;
using Ombrel.Match3Engine;
using Ombrel.Match3Engine.Utilities;

namespace Kelvar.Battle;

/// <content>Lets the board resolve, step by step, until nothing moves any more.</content>
public partial class BattleManager
{
    /// <summary>No board needs as many steps; a match that never ends must not stop the game.</summary>
    private const int MostBoardSteps = 100;

    private TileSwap? _lastSwap;

    /// <summary>The last step of every board changes nothing and is never shown, so the next one can have its record.</summary>
    private MatchData? _unusedOutcome;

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
            CountSpecialTiles(outcome.MatchedTiles);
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

    /// <summary>A tile that is in two runs is listed twice.</summary>
    private void CountSpecialTiles(IReadOnlyList<BaseTile> matched)
    {
        for (var i = 0; i < matched.Count; i++)
        {
            Model.SpecialTilesUsed += matched[i].SpecialTypeIndex != 0 && !matched.Take(i).Contains(matched[i]) ? 1 : 0;
        }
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
