using System.Collections;
using Kelvar.Engine;

namespace Ombrel.Match3Engine;

/// <summary>A rectangle of cells, each with a tile or empty. Enumerated column by column, each from row 0.</summary>
public sealed class TileGrid : IEnumerable<BaseTile>
{
    private readonly BaseTile?[] _cells;
    private readonly BaseTile?[]? _copies;
    private readonly TileGrid? _root;
    private Stack<TileGrid>? _freeClones;

    public TileGrid(int width, int height)
    {
        Width = width;
        Height = height;
        _cells = new BaseTile?[width * height];
    }

    private TileGrid(TileGrid root)
        : this(root.Width, root.Height)
    {
        _root = root;
        _copies = new BaseTile?[_cells.Length];
    }

    public int Width { get; }

    public int Height { get; }

    public CellCoord Size => new(Width, Height);

    public BaseTile? this[int x, int y]
    {
        get => _cells[x * Height + y];
        set => _cells[x * Height + y] = value;
    }

    public BaseTile? this[CellCoord cell]
    {
        get => this[cell.x, cell.y];
        set => this[cell.x, cell.y] = value;
    }

    /// <summary>All cells column by column, empty ones included.</summary>
    internal ReadOnlySpan<BaseTile?> Cells => _cells;

    public bool CoordinatesAreValid(CellCoord cell) => CoordinatesAreValid(cell.x, cell.y);

    public bool CoordinatesAreValid(int x, int y) => (uint)x < (uint)Width && (uint)y < (uint)Height;

    /// <summary>Whether two tiles share a side.</summary>
    public static bool TilesAreNeighbour(BaseTile tile0, BaseTile tile1) => tile0.Coordinates.IsNeighbourOf(tile1.Coordinates);

    public void Clear() => Array.Clear(_cells);

    /// <summary>The cells of a rectangle whose upper bounds are excluded, column by column; empty cells are null.</summary>
    public void GetRange(CellCoord fromCoords, CellCoord toCoords, List<BaseTile?> tileList)
    {
        tileList.Clear();
        for (var x = Math.Min(fromCoords.x, toCoords.x); x < Math.Max(fromCoords.x, toCoords.x); x++)
        {
            for (var y = Math.Min(fromCoords.y, toCoords.y); y < Math.Max(fromCoords.y, toCoords.y); y++)
            {
                tileList.Add(this[x, y]);
            }
        }
    }

    /// <summary>A board of copies to try things on. Give it back with <see cref="Free"/>.</summary>
    public TileGrid GetTempClone()
    {
        var clone = _freeClones is { Count: > 0 } ? _freeClones.Pop() : new TileGrid(this);
        ResetTempClone(clone);
        return clone;
    }

    /// <summary>Fills a temporary clone anew with copies of this grid's tiles.</summary>
    public void ResetTempClone(TileGrid tempClone)
    {
        RequireSameSize(tempClone, "Tried to reset a temp clone that doesn't have the same size as this grid.");
        for (var i = 0; i < _cells.Length; i++)
        {
            tempClone._cells[i] = _cells[i] is { } tile ? tempClone.CopyForCell(i, tile) : null;
        }
    }

    public void FreeTempClone(TileGrid tempClone)
    {
        RequireSameSize(tempClone, "Freed a temp clone that doesn't have the same size as this grid.");
        _freeClones ??= new Stack<TileGrid>();
        if (_freeClones.Contains(tempClone))
        {
            Log.Warning("Trying to free a grid clone that is already free");
            return;
        }

        tempClone.Clear();
        _freeClones.Push(tempClone);
    }

    /// <summary>Gives this temporary clone back to the grid it was made from.</summary>
    public void Free() => _root?.FreeTempClone(this);

    public Enumerator GetEnumerator() => new(_cells);

    IEnumerator<BaseTile> IEnumerable<BaseTile>.GetEnumerator() => GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    /// <summary>A clone is filled many times a turn, so the copies of the last time are written over.</summary>
    private BaseTile CopyForCell(int index, BaseTile tile)
    {
        if (_copies![index] is { } copy && copy.TryBecomeCloneOf(tile))
        {
            return copy;
        }

        return _copies[index] = tile.Clone();
    }

    private void RequireSameSize(TileGrid other, string message)
    {
        if (other.Size != Size)
        {
            throw new ArgumentException(message);
        }
    }

    /// <summary>Walks the tiles without allocating.</summary>
    public struct Enumerator(BaseTile?[] cells) : IEnumerator<BaseTile>
    {
        private int _index = -1;

        public readonly BaseTile Current => cells[_index]!;

        readonly object IEnumerator.Current => Current;

        public bool MoveNext()
        {
            while (++_index < cells.Length)
            {
                if (cells[_index] is not null)
                {
                    return true;
                }
            }

            return false;
        }

        public readonly void Reset() => throw new NotSupportedException();

        public readonly void Dispose()
        {
        }
    }
}
