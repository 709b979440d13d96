/*
 * Stores no position, because that follows from the tile's index in GridState.Tiles.
 */
namespace Kelvar.Data;

/// <summary>One tile of the board.</summary>
[Record]
public partial class TileState
{
    [Field(1)] public partial int Uid { get; set; }
    [Field(2)] public partial short Type { get; set; }
    [Field(3)] public partial short SpecialType { get; set; }
}
