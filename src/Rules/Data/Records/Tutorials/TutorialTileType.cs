namespace Kelvar.Data;

/// <summary>The pieces of the overlay that frames a part of the battle board.</summary>
public enum TutorialTileType
{
    Full = 0,
    HoleArrow = 1,
    Hole = 2,
    Middle = 3,
    FlatLeft = 4,
    FlatRight = 5,
    FlatTop = 6,
    FlatBottom = 7,
    EndLeft = 8,
    EndRight = 9,
    EndTop = 10,
    EndBottom = 11,
    CornerTopLeft = 12,
    CornerTopRight = 13,
    CornerBottomLeft = 14,
    CornerBottomRight = 15,
    OutCornerTopLeft = 16,
    OutCornerTopRight = 17,
    OutCornerBottomLeft = 18,
    OutCornerBottomRight = 19,
}
