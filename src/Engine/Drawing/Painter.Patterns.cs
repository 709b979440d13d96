using System.Numerics;
using SkiaSharp;

namespace Kelvar.Engine;

public partial class Painter
{
    /// <summary>Draws the sprite over the area, moved by shares of its size. What leaves on one side comes in on the other.</summary>
    public void DrawMoved(Sprite sprite, SKRect area, Vector2 offset, Color color, Material? material = null) =>
        DrawPattern(sprite, area, offset, PaintOf(color, material));

    /// <summary>From here to <see cref="EndOverlay"/> is what an overlay is laid on.</summary>
    public void BeginOverlay(SKRect bounds) => Canvas.SaveLayer(bounds, _layer);

    /// <summary>Lays a moved sprite on what was drawn since <see cref="BeginOverlay"/>, and nowhere else.</summary>
    public void EndOverlay(Sprite sprite, SKRect area, Vector2 offset)
    {
        var paint = PaintOf(Color.White, null);
        paint.BlendMode = SKBlendMode.SrcATop;
        DrawPattern(sprite, area, offset, paint);
        Canvas.Restore();
    }

    /// <summary>Draws coloured triangles. With a sprite, their texture places are units of it from its upper left corner.</summary>
    internal void Draw(SKVertices triangles, Sprite? sprite, Color color, Material? material)
    {
        var paint = PaintOf(color, material);
        paint.Shader = sprite is null ? null : SpriteShapes.PatternOf(sprite);
        Canvas.DrawVertices(triangles, SKBlendMode.Modulate, paint);
        paint.Shader = null;
    }

    private void DrawPattern(Sprite sprite, SKRect area, Vector2 offset, SKPaint paint)
    {
        var start = new Vector2(offset.X, -offset.Y) * sprite.Size;
        Canvas.Save();
        Canvas.Translate(area.Left, area.Top);
        Canvas.Scale(area.Width / sprite.Size.X, area.Height / sprite.Size.Y);
        Canvas.Translate(-start.X, -start.Y);
        paint.Shader = SpriteShapes.PatternOf(sprite);
        Canvas.DrawRect(start.X, start.Y, sprite.Size.X, sprite.Size.Y, paint);
        paint.Shader = null;
        Canvas.Restore();
    }
}
