using Kelvar.Match3;
using Ombrel.Match3Engine;

namespace Kelvar.Battle;

/// <summary>
/// Two special tiles side by side that the player swaps: both go off in the same moment, wherever they reach, and always reach more than one
/// alone. It is the greatest blast that there is, so each shot strikes harder than a plain one. As a move the second cell lies one board further down, because a plain swap of the two may make a match, and has always meant that.
/// </summary>
public readonly record struct SpecialPair(CellCoord First, CellCoord Second)
{
    private const float Force = 1.5f;

    public static SpecialPair? Of(BaseTile dragged, BaseTile target) =>
        AreReady(dragged, target) ? new SpecialPair(dragged.Coordinates, target.Coordinates) : null;

    /// <summary>The pair that a move stands for, if it stands for one.</summary>
    public static SpecialPair? Read(TileSwap move) => move.ToCoord.y >= BattleSystem.GridHeight
        ? new SpecialPair(move.FromCoord, move.ToCoord with { y = move.ToCoord.y - BattleSystem.GridHeight })
        : null;

    public TileSwap ToMove() => new(First, Second with { y = Second.y + BattleSystem.GridHeight });

    /// <summary>False, and nothing has happened, when the two cannot be swapped or set off.</summary>
    public bool Fire(Match3InstanceData board, MatchData matchData, bool postProcess)
    {
        var grid = board.TileGrid;
        if (!grid.CoordinatesAreValid(First) || !grid.CoordinatesAreValid(Second)
            || grid[First] is not { } first || grid[Second] is not { } second || !AreReady(first, second))
        {
            return false;
        }

        if (second.RemovedWhenMatched && Turn(grid, first, second) is { } turned)
        {
            Replace(grid, second, turned);
        }

        var hasFired = GridController.UseTileEffects(board, [First, Second], matchData, postProcess);
        matchData.Force = Force;
        return hasFired;
    }

    /// <summary>What the second tile becomes when both would reach the same cells: a line goes the other way, a colour takes the commonest other one.</summary>
    private static BaseTile? Turn(TileGrid grid, BaseTile first, BaseTile second) => (first, second) switch
    {
        (KelvarRowTile, KelvarRowTile) when first.Coordinates.y == second.Coordinates.y => new KelvarColumnTile(second.Uid, second.TypeIndex),
        (KelvarColumnTile, KelvarColumnTile) when first.Coordinates.x == second.Coordinates.x => new KelvarRowTile(second.Uid, second.TypeIndex),
        (KelvarColorMatchTile, KelvarColorMatchTile) when first.TypeIndex == second.TypeIndex =>
            new KelvarColorMatchTile(second.Uid, FindCommonestOther(grid, second.TypeIndex)),
        _ => null,
    };

    private static int FindCommonestOther(TileGrid grid, int color) => grid.Where(tile => tile.TypeIndex != color)
        .GroupBy(static tile => tile.TypeIndex).OrderByDescending(static tiles => tiles.Count()).ThenBy(static tiles => tiles.Key)
        .FirstOrDefault()?.Key ?? color;

    /// <summary>What lies on the tile stays there.</summary>
    private static void Replace(TileGrid grid, BaseTile tile, BaseTile heir)
    {
        heir.Coordinates = tile.Coordinates;
        grid[tile.Coordinates] = heir;
        foreach (var effect in ((IKelvarTile)tile).ActiveEffects)
        {
            ((IKelvarTile)heir).AdoptEffect(effect);
        }
    }

    private static bool AreReady(BaseTile first, BaseTile second) =>
        first is { CanMove: true, TapToTrigger: true } && second is { CanMove: true, TapToTrigger: true } && TileGrid.TilesAreNeighbour(first, second);
}
