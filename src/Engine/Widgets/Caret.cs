using System.Numerics;
using SkiaSharp;

namespace Kelvar.Engine;

/// <summary>Draws the blinking line between two letters of a label, and the selection behind them.</summary>
public sealed class Caret : Graphic
{
    public const float Width = 5;

    private static readonly Color Selection = new(0.3f, 0.6f, 1, 0.45f);

    private Label? _label;
    private TextCursor? _cursor;
    private int _ahead;
    private double _movedAt;

    /// <summary>It is drawn anywhere in the text, and keeps its own place.</summary>
    public override float Overflow => _label.IsAlive ? _label.Layout.Size.X : 0;

    /// <summary>Upper end of a gap between letters, in the label's own space.</summary>
    public static Vector2 PlaceOf(Label label, int index)
    {
        var (layout, rect) = (label.Layout, label.Transform.Rect);
        var at = layout.Carets.Length == 0 ? Vector2.Zero : layout.Carets[Math.Clamp(index, 0, layout.Carets.Length - 1)];
        var x = label.Align switch { TextAlign.Left => rect.Min.X, TextAlign.Center => rect.Center.X, _ => rect.Max.X };
        var free = rect.Height - layout.Size.Y;
        var y = label.VerticalAlign switch { VerticalAlign.Top => 0, VerticalAlign.Middle => free / 2, _ => free };
        return new Vector2(x + at.X, rect.Max.Y - y - at.Y);
    }

    /// <param name="ahead">Letters after the caret that an input method has not finished yet.</param>
    public void Show(Label label, TextCursor cursor, int ahead)
    {
        _label = label;
        _cursor = cursor;
        _ahead = ahead;
        _movedAt = FrameTime.RealtimeSinceStartup;
        Transform.Position = label.Transform.Position;
    }

    public override void Draw(Painter painter)
    {
        if (!_label.IsAlive || _cursor is null)
        {
            return;
        }

        for (var i = _cursor.Start; i < _cursor.End; i++)
        {
            var (from, to) = (PlaceOf(_label, i), PlaceOf(_label, i + 1));
            if (to.X > from.X)
            {
                painter.Fill(Area(from, to.X - from.X), Selection);
            }
        }

        if ((FrameTime.RealtimeSinceStartup - _movedAt) % 1 < 0.5)
        {
            painter.Fill(Area(PlaceOf(_label, _cursor.Position + _ahead), Width), _label.Color);
        }
    }

    /// <summary>The letters' height from a place downward. This object stands on the label's pivot, with y upward.</summary>
    private SKRect Area(Vector2 place, float width) =>
        SKRect.Create(place.X - Transform.Rect.Min.X, Transform.Rect.Max.Y - place.Y, width, _label!.Layout.FontSize * 1.2f);
}
