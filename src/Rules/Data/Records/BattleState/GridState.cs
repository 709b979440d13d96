namespace Kelvar.Data;

/// <summary>The board, column by column.</summary>
[Record]
public partial class GridState
{
    [Field(1)] public partial short Width { get; set; }
    [Field(2)] public partial short Height { get; set; }

    /// <summary>The tile at (x, y) is entry x times height plus y.</summary>
    [Field(3)] public partial List<TileState>? Tiles { get; set; }
    [Field(4)] public partial int NextTileUid { get; set; }
}
