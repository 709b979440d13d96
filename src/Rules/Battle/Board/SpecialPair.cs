using Ombrel.Match3Engine;

namespace Kelvar.Battle;

/// <summary>
/// Two special tiles side by side that the player swaps: both go off in the same moment, wherever they reach. As a move the second cell lies
/// one board further down, because a plain swap of the two may make a match, and has always meant that.
/// </summary>
internal readonly record struct SpecialPair(CellCoord First, CellCoord Second)
{
    public static SpecialPair? Of(BaseTile dragged, BaseTile target) =>
        AreReady(dragged, target) ? new SpecialPair(dragged.Coordinates, target.Coordinates) : null;

    /// <summary>The pair that a move stands for, if it stands for one.</summary>
    public static SpecialPair? Read(TileSwap move) => move.ToCoord.y >= BattleSystem.GridHeight
        ? new SpecialPair(move.FromCoord, move.ToCoord with { y = move.ToCoord.y - BattleSystem.GridHeight })
        : null;

    public TileSwap ToMove() => new(First, Second with { y = Second.y + BattleSystem.GridHeight });

    /// <summary>False, and nothing has happened, when the two cannot be swapped or set off.</summary>
    public bool Fire(Match3InstanceData board, MatchData matchData)
    {
        var grid = board.TileGrid;
        return grid.CoordinatesAreValid(First) && grid.CoordinatesAreValid(Second)
            && grid[First] is { } first && grid[Second] is { } second && AreReady(first, second)
            && GridController.UseTileEffects(board, [First, Second], matchData, postProcess: true);
    }

    private static bool AreReady(BaseTile first, BaseTile second) =>
        first is { CanMove: true, TapToTrigger: true } && second is { CanMove: true, TapToTrigger: true } && TileGrid.TilesAreNeighbour(first, second);
}
