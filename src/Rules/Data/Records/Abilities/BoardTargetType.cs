/*
 * Numbers the choices of tiles from 0, so the enum's default value is SingleTile, not Invalid.
 */
namespace Kelvar.Data;

/// <summary>Which tiles an effect reaches.</summary>
public enum BoardTargetType
{
    Invalid = -1,
    SingleTile = 0,
    PreviousEffectTile = 1,
    ColumnTop = 2,
    ColumnBottom = 3,
    SingleTileExceptTopRow = 4,
    Self = 5,
    AdjacentTile = 6,
    AdjacentLeaf = 7,
    SquarePattern2x2 = 8,
    AdjacentAll = 9,
}
