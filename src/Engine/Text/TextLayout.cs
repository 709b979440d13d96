using System.Numerics;
using SkiaSharp;

namespace Kelvar.Engine;

/// <summary>A text that is set and ready to be drawn, in stage units. Zero is the top of its first line, at the edge or middle it is aligned to.</summary>
public sealed class TextLayout
{
    private SKShader? _gradient;
    private (Color From, float X, float Y) _gradientOf;

    internal TextLayout(TextStyle style, TextAlign align, (Color?, SKTextBlob)[] inks, (Sprite, SKRect)[] sprites)
    {
        Style = style;
        Align = align;
        Inks = inks;
        Sprites = sprites;
    }

    /// <summary>Width of the longest line and height of all lines.</summary>
    public required Vector2 Size { get; init; }

    /// <summary>Height of its letters, after shrinking.</summary>
    public required float FontSize { get; init; }

    /// <summary>How far down the letters of the first line stand.</summary>
    public required float Baseline { get; init; }

    public required int LineCount { get; init; }

    /// <summary>Upper end of the gap before each letter, and after the last. Only known of plain text.</summary>
    public required Vector2[] Carets { get; init; }

    internal TextStyle Style { get; }

    internal TextAlign Align { get; }

    /// <summary>The letters of each colour; none stands for the label's own.</summary>
    internal (Color? Color, SKTextBlob Letters)[] Inks { get; }

    internal (Sprite Sprite, SKRect Place)[] Sprites { get; }

    /// <summary>What its letters may cover, with their outline and shadow.</summary>
    internal SKRect Painted
    {
        get
        {
            var left = Align switch { TextAlign.Left => 0, TextAlign.Center => -Size.X / 2, _ => -Size.X };
            var reach = ((Style.Outline + Style.Drop) * FontSize / Style.Size) + (FontSize / 3);
            return SKRect.Inflate(SKRect.Create(left, 0, Size.X, Size.Y), reach, reach);
        }
    }

    /// <summary>Number of the frame that used it last.</summary>
    internal int LastUsed { get; set; }

    /// <summary>The colours of letters that change towards their foot; none for plain ones. Every line runs through all of them.</summary>
    internal SKShader? GradientFrom(Color from, float x, float y)
    {
        if (Style.FootColor is { } foot && (_gradient is null || _gradientOf != (from, x, y)))
        {
            var height = Size.Y / LineCount;
            _gradientOf = (from, x, y);
            _gradient?.Dispose();
            _gradient = SKShader.CreateLinearGradient(
                new SKPoint(x, y + (height * 0.2f)),
                new SKPoint(x, y + (height * 0.8f)),
                [from.WithAlpha(1).ToSkia(), foot.ToSkia()],
                null!,
                LineCount > 1 ? SKShaderTileMode.Repeat : SKShaderTileMode.Clamp);
        }

        return _gradient;
    }

    /// <summary>The layout for the request, which is kept as long as it is used.</summary>
    public static TextLayout Of(in TextRequest request) => TextCache.Get(request);
}
