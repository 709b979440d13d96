/*
 * Picks board cells for an effect, one spawn at a time, and appends them to the caller's result
 * list. While special tiles remain in the priority list, a spawn takes one of them at random.
 * After that the target type selects a helper, which returns one main cell and may put further
 * cells straight into the shared candidates. The candidates then go to the result and to the
 * occupied list, which the free-cell checks of later spawns read. The draws share one generator,
 * so adding, dropping or reordering a draw changes what later ones yield.
 */
using Kelvar.Data;
using Kelvar.Match3;
using Ombrel.Match3Engine;
using Ombrel.Match3Engine.Utilities;
using Random = Ombrel.Match3Engine.Random;

namespace Kelvar.Battle;

/// <summary>Chooses the cells of one effect or behaviour on the board, spawn by spawn. Each spawn avoids the cells of those before it.</summary>
internal sealed class BoardTargeting(TileGrid grid, Random rng, CellCoord previousTarget, List<CellCoord> occupied, List<EffectLogic> leaves)
{
    /// <summary>The first row tried for a cell below the top row is drawn below this bound.</summary>
    private const int LowestBombSpawnRow = 4;
    /// <summary>
    /// Caps the draws for a free cell and also the tries for a square. The two nest, so one square
    /// can cost up to 100 rounds of 100 draws.
    /// </summary>
    private const int MostAttempts = 100;

    /// <summary>
    /// Cells of the current spawn only. Helpers that choose several cells write here before the
    /// main cell is added, so it must be emptied before they run.
    /// </summary>
    private readonly List<CellCoord> _candidates = [];

    /// <summary>Adds the cells to the result, each once.</summary>
    public void Choose(BoardTargetType targetType, int spawnNumber, bool prioritizeSpecialTiles, List<CellCoord> result)
    {
        // Built once for the whole call and used up across spawns. With 3 spawns and 2 special
        // tiles, the first two spawns take those tiles and the third falls back to the target
        // type.
        var priority = prioritizeSpecialTiles && !targetType.IgnorePriorityCoordinates() ? FindSpecialTiles(targetType) : [];
        for (var spawn = 0; spawn < spawnNumber; spawn++)
        {
            _candidates.Clear();
            if (priority.Count > 0)
            {
                var chosen = rng.Next(priority.Count);
                _candidates.Add(priority[chosen]);
                priority.RemoveAt(chosen);
            }
            else if (ChooseMainCell(targetType) is { } main)
            {
                _candidates.Add(main);
            }
            else
            {
                // Cells from earlier spawns stay in the result.
                return;
            }

            foreach (var cell in _candidates)
            {
                if (!result.Contains(cell))
                {
                    result.Add(cell);
                }
            }

            // This extends the list passed to the constructor, so later calls that use the same
            // list avoid these cells too.
            occupied.AddRange(_candidates);
        }
    }

    /// <summary>Further cells of the same spawn go to the candidates; no cell at all ends the choice.</summary>
    private CellCoord? ChooseMainCell(BoardTargetType targetType) => targetType switch
    {
        BoardTargetType.SingleTile => DrawFreeCell(() => new CellCoord(rng.Next(grid.Width), rng.Next(grid.Height))),
        BoardTargetType.ColumnTop => DrawFreeCell(() => new CellCoord(rng.Next(grid.Width), 0)),
        BoardTargetType.ColumnBottom => DrawFreeCell(() => new CellCoord(rng.Next(grid.Width), grid.Height - 1)),
        BoardTargetType.SingleTileExceptTopRow => DrawCellBelowTopRow(),
        BoardTargetType.PreviousEffectTile => previousTarget,
        BoardTargetType.AdjacentTile => DrawNeighbour(),
        BoardTargetType.AdjacentLeaf => DrawLeaf(),
        BoardTargetType.AdjacentAll => TakeNeighbours(),
        BoardTargetType.SquarePattern2x2 => DrawSquare(),
        _ => null,
    };

    /// <summary>
    /// Redraws while the cell is occupied, 100 draws at most. The last draw is returned even if it
    /// is occupied, so a full board still yields a cell instead of looping forever.
    /// </summary>
    private CellCoord DrawFreeCell(Func<CellCoord> draw)
    {
        var cell = draw();
        for (var attempt = 1; attempt < MostAttempts && occupied.Contains(cell); attempt++)
        {
            cell = draw();
        }

        return cell;
    }

    private CellCoord DrawCellBelowTopRow()
    {
        // The lambda captures this variable. The first draw uses rows 1 to 3, and raising the
        // bound afterwards opens the rows down to the bottom for redraws.
        var firstBound = LowestBombSpawnRow;
        return DrawFreeCell(() =>
        {
            var cell = new CellCoord(rng.Next(grid.Width), rng.Next(1, firstBound));
            firstBound = grid.Height;
            return cell;
        });
    }

    private CellCoord? DrawNeighbour()
    {
        using var free = ListPool.GetList<CellCoord>();
        AddFreeNeighbours(previousTarget, free);
        return DrawFrom(free);
    }

    /// <summary>A neighbour of the root or of one of its leaves that carries nothing yet.</summary>
    private CellCoord? DrawLeaf()
    {
        using var free = ListPool.GetList<CellCoord>();
        AddFreeNeighbours(previousTarget, free);
        // A cell that borders several of these origins is listed once for each, which makes it
        // likelier to be drawn.
        foreach (var leaf in leaves)
        {
            if (!leaf.Model.Expired)
            {
                AddFreeNeighbours(leaf.BoardRecipientCoordinates, free);
            }
        }

        // Indexing the grid needs no bounds check here, since only cells on the board were added.
        free.RemoveAll(cell => grid[cell] is IKelvarTile { ActiveEffects.Count: > 0 });
        return DrawFrom(free);
    }

    /// <summary>The draw is made even when the previous cell turns out to be none.</summary>
    private CellCoord? DrawFrom(List<CellCoord> free)
    {
        if (free.Count == 0)
        {
            return null;
        }

        var chosen = rng.RandomElement(free);
        return grid.CoordinatesAreValid(previousTarget) ? chosen : null;
    }

    /// <summary>The first free neighbour comes last. Without one it is the cell in the corner.</summary>
    private CellCoord? TakeNeighbours()
    {
        // The neighbours go directly into the candidates. The first is taken out again because the
        // caller adds the returned cell itself.
        AddFreeNeighbours(previousTarget, _candidates);
        var first = _candidates.Count > 0 ? _candidates[0] : default;
        if (_candidates.Count > 0)
        {
            _candidates.RemoveAt(0);
        }

        return grid.CoordinatesAreValid(previousTarget) ? first : null;
    }

    private CellCoord DrawSquare()
    {
        CellCoord main = default;
        using var square = ListPool.GetList<CellCoord>();
        for (var attempt = 0; attempt < MostAttempts; attempt++)
        {
            var first = new CellCoord(rng.Next(grid.Width), rng.Next(grid.Height));
            // The square grows right and down, but turns back at the far edges. On a board 8 wide,
            // x = 3 gives columns 3 and 4, while x = 7 gives 6 and 7.
            var dx = first.x >= grid.Width - 1 ? -1 : 1;
            var dy = first.y >= grid.Height - 1 ? -1 : 1;
            var isFirst = true;
            main = DrawFreeCell(() =>
            {
                // The first draw reuses the cell that set the directions. If it is occupied, the
                // main cell lands elsewhere with the same directions, so the other three cells are
                // checked against the board as well.
                var cell = isFirst ? first : new CellCoord(rng.Next(grid.Width), rng.Next(grid.Height));
                isFirst = false;
                return cell;
            });
            square.Clear();
            square.AddRange([new(main.x + dx, main.y), new(main.x, main.y + dy), new(main.x + dx, main.y + dy)]);
            if (square.TrueForAll(IsFree))
            {
                break;
            }
        }

        _candidates.AddRange(square);
        return main;
    }

    /// <summary>
    /// Appends without clearing or looking for duplicates, so callers can gather neighbours of
    /// several origins in one list.
    /// </summary>
    private void AddFreeNeighbours(CellCoord origin, List<CellCoord> free)
    {
        foreach (var (dx, dy) in BoardBehaviourLogic.Beside)
        {
            var cell = new CellCoord(origin.x + dx, origin.y + dy);
            if (IsFree(cell))
            {
                free.Add(cell);
            }
        }
    }

    private bool IsFree(CellCoord cell) => grid.CoordinatesAreValid(cell) && !occupied.Contains(cell);

    /// <summary>
    /// Returns a new list, from which the caller removes tiles as it uses them. Empty cells,
    /// default tiles and tiles being removed are left out.
    /// </summary>
    private List<CellCoord> FindSpecialTiles(BoardTargetType targetType)
    {
        var cells = new List<CellCoord>();
        foreach (var tile in grid)
        {
            if (tile is { IsBeingRemoved: false } and not KelvarDefaultTile && IsCoordinatesValidForTargetType(tile.Coordinates, targetType))
            {
                cells.Add(tile.Coordinates);
            }
        }

        return cells;
    }

    /// <summary>
    /// For adjacent tiles, diagonals count: a previous target at (3, 4) accepts columns 2 to 4 and
    /// rows 3 to 5. Types without a case accept any cell.
    /// </summary>
    private bool IsCoordinatesValidForTargetType(CellCoord cell, BoardTargetType targetType) => targetType switch
    {
        BoardTargetType.PreviousEffectTile => grid.CoordinatesAreValid(previousTarget),
        BoardTargetType.ColumnTop => cell.y == 0,
        BoardTargetType.ColumnBottom => cell.y == grid.Height - 1,
        BoardTargetType.SingleTileExceptTopRow => cell.y != 0,
        BoardTargetType.AdjacentTile => Math.Abs(cell.x - previousTarget.x) <= 1 && Math.Abs(cell.y - previousTarget.y) <= 1,
        _ => true,
    };
}
