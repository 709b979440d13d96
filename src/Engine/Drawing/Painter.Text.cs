/*
 * Draws a laid out text in three passes: outlines with their drop, then letters, then the sprites
 * among them. Half clear text with an outline goes through a layer that carries the opacity once
 * for the whole, so the passes inside it draw at full strength. The paints are reused, and each
 * pass sets what it needs before drawing.
 */
using SkiaSharp;

namespace Kelvar.Engine;

public partial class Painter
{
    private readonly SKPaint _ink = new() { IsAntialias = true };
    private readonly SKPaint _outline = new() { IsAntialias = true, Style = SKPaintStyle.Stroke, StrokeJoin = SKStrokeJoin.Round };
    private readonly SKPaint _group = new();

    /// <summary>Draws the text into the area, at the edge or middle that it is aligned to.</summary>
    public virtual void Draw(TextLayout text, SKRect area, VerticalAlign vertical, Color color)
    {
        var x = text.Align switch { TextAlign.Left => area.Left, TextAlign.Center => area.MidX, _ => area.Right };
        var free = area.Height - text.Size.Y;
        // Text taller than the area makes this negative: it then overhangs on both sides in the
        // middle, or at the top when aligned to the bottom.
        var y = area.Top + (vertical switch { VerticalAlign.Top => 0, VerticalAlign.Middle => free / 2, _ => free });
        var opacity = Math.Clamp(color.A * Opacity, 0, 1);
        if (opacity <= 0)
        {
            return;
        }

        // Outline and drop are given for the style's size: at size 20 and letters of 30, an
        // outline of 2 becomes 3.
        var growth = text.FontSize / text.Style.Size;
        var isGroup = opacity < 1 && text.Style.Outline > 0;
        if (isGroup)
        {
            BeginGroup(opacity);
        }

        DrawOutline(text, x, y, growth, isGroup ? 1 : opacity);
        foreach (var (ink, letters) in text.Inks)
        {
            var own = ink ?? color;
            _ink.Shader = ink is null ? text.GradientFrom(color, x, y) : null;
            // The colour's own alpha is already part of opacity, so just a tag's alpha is
            // multiplied in.
            _ink.ColorF = new SKColorF(own.R, own.G, own.B, (ink?.A ?? 1) * (isGroup ? 1 : opacity));
            Canvas.DrawText(letters, x, y, _ink);
        }

        // Draw multiplies by Opacity again, which the layer has already applied. The reciprocal
        // cancels it: 0.5 gives 2, and 2 * 0.5 is 1. The lower bound keeps the division from zero.
        DrawSprites(text, x, y, isGroup ? 1 / Math.Max(Opacity, 0.001f) : color.A);
        if (isGroup)
        {
            Canvas.Restore();
        }
    }

    /// <summary>Letters that fade do so together with their outline, which would shine through otherwise.</summary>
    private void BeginGroup(float opacity)
    {
        _group.ColorF = new SKColorF(1, 1, 1, opacity);
        Canvas.SaveLayer(_group);
    }

    private void DrawOutline(TextLayout text, float x, float y, float growth, float opacity)
    {
        if (text.Style.Outline <= 0)
        {
            return;
        }

        var color = text.Style.OutlineColor;
        _outline.ColorF = new SKColorF(color.R, color.G, color.B, color.A * opacity);
        _outline.StrokeWidth = text.Style.Outline * growth;
        foreach (var (_, letters) in text.Inks)
        {
            if (text.Style.Drop > 0)
            {
                Canvas.DrawText(letters, x, y + (text.Style.Drop * growth), _outline);
            }

            Canvas.DrawText(letters, x, y, _outline);
        }
    }

    private void DrawSprites(TextLayout text, float x, float y, float opacity)
    {
        foreach (var (sprite, place) in text.Sprites)
        {
            var area = place;
            area.Offset(x, y);
            Draw(sprite, area, new Color(1, 1, 1, opacity));
        }
    }
}
