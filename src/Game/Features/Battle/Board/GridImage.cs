using Kelvar.Engine;
using SkiaSharp;

namespace Kelvar;

/// <summary>Tints the cells of the board like a chequerboard.</summary>
public sealed class GridImage : Graphic
{
    private Color _evenColor = Color.Clear;
    private Color _oddColor = Color.Clear;

    public void SetColor(Color evenColor, Color oddColor) => (_evenColor, _oddColor) = (evenColor, oddColor);

    public override void Draw(Painter painter)
    {
        var (width, height) = (Transform.Size.X / Battle.BattleSystem.GridWidth, Transform.Size.Y / Battle.BattleSystem.GridHeight);
        for (var row = 0; row < Battle.BattleSystem.GridHeight; row++)
        {
            for (var column = 0; column < Battle.BattleSystem.GridWidth; column++)
            {
                if (((column + row) % 2 == 0 ? _oddColor : _evenColor) is { A: > 0 } color)
                {
                    painter.Fill(SKRect.Create(column * width, row * height, width, height), color);
                }
            }
        }
    }
}
