namespace Kelvar.Data;

/// <summary>The colours of the board.</summary>
public enum TileColor
{
    Any = -1,
    Blue = 0,
    Green = 1,
    Purple = 2,
    Red = 3,
    Yellow = 4,
}
