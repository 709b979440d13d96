namespace Ombrel.Match3Engine;

/// <summary>A move: two cells to exchange. Two equal cells stand for a tap on that cell.</summary>
public readonly record struct TileSwap(CellCoord FromCoord, CellCoord ToCoord)
{
    public bool IsTap => FromCoord == ToCoord;
}

/// <summary>A tile that moved to a cell, or that was newly placed there.</summary>
public readonly record struct TileMove(BaseTile Tile, CellCoord NewCoordinates);
