/*
 * Splits its own rectangle into the battle's grid and fills the cells in two alternating colours,
 * which Draw reads from the object last given to SetColors.
 */
using Kelvar.Engine;
using SkiaSharp;

namespace Kelvar;

/// <summary>Tints the cells of the board like a chequerboard.</summary>
public sealed class GridImage : Graphic
{
    private GridBackgroundColors _colors = new();

    public void SetColors(GridBackgroundColors colors) => _colors = colors;

    public override void Draw(Painter painter)
    {
        var (width, height) = (Transform.Size.X / Battle.BattleSystem.GridWidth, Transform.Size.Y / Battle.BattleSystem.GridHeight);
        for (var row = 0; row < Battle.BattleSystem.GridHeight; row++)
        {
            for (var column = 0; column < Battle.BattleSystem.GridWidth; column++)
            {
                // Cell (0,0) has an even sum and takes Color2, its direct neighbours Color1. A
                // colour with zero alpha leaves its cells unpainted.
                if (((column + row) % 2 == 0 ? _colors.Color2 : _colors.Color1) is { A: > 0 } color)
                {
                    painter.Fill(SKRect.Create(column * width, row * height, width, height), color);
                }
            }
        }
    }
}
