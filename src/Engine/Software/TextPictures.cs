using SkiaSharp;

namespace Kelvar.Engine;

/// <summary>Keeps the texts that are shown as pixels, with their outline and shadow.</summary>
internal sealed class TextPictures
{
    /// <summary>Pictures that were not shown in this many frames are dropped.</summary>
    private const int RestingFrames = 120;

    private readonly Dictionary<(TextLayout Text, Color Color, float Scale), Entry> _entries = [];
    private readonly Painter _painter = new();
    private int _frame;

    /// <summary>The picture, and where its pixels lie about the point where the first line's letters stand below the text's zero.</summary>
    /// <param name="scale">Pixels for a unit.</param>
    public (PixelGrid Pixels, SKRectI Place) Get(TextLayout text, Color color, float scale)
    {
        var key = (text, color.WithAlpha(1), scale);
        if (!_entries.TryGetValue(key, out var entry))
        {
            _entries[key] = entry = Draw(text, color, scale);
        }

        entry.LastShown = _frame;
        return (entry.Pixels, entry.Place);
    }

    public void EndFrame()
    {
        if (++_frame % RestingFrames != 0)
        {
            return;
        }

        foreach (var (key, entry) in _entries)
        {
            if (_frame - entry.LastShown > RestingFrames)
            {
                _entries.Remove(key);
            }
        }
    }

    private Entry Draw(TextLayout text, Color color, float scale)
    {
        var place = SKRectI.Ceiling(SKMatrix.CreateScaleTranslation(scale, scale, 0, -text.Baseline * scale).MapRect(text.Painted), outwards: true);
        var pixels = new PixelGrid(place.Width, place.Height);
        using var surface = pixels.OpenSurface();
        _painter.Canvas = surface.Canvas;
        _painter.Canvas.Translate(-place.Left, -place.Top);
        _painter.Canvas.Scale(scale);
        _painter.DrawLetters(text, 0, -text.Baseline, color, 1);
        return new Entry(pixels, place);
    }

    private sealed record Entry(PixelGrid Pixels, SKRectI Place)
    {
        public int LastShown { get; set; }
    }
}
