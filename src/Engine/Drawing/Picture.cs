using System.Numerics;
using SkiaSharp;

namespace Kelvar.Engine;

public enum PictureFill
{
    /// <summary>The whole picture is seen.</summary>
    Whole,

    /// <summary>Seen from the left edge up to the amount.</summary>
    Horizontal,

    /// <summary>Seen as a wedge that opens clockwise from the top.</summary>
    Ring,
}

/// <summary>Shows a drawing over its rectangle.</summary>
[Element("picture")]
public partial class Picture : Graphic, ILayoutElement, IAnimated
{
    private SKPath? _wedge;
    private (float Amount, SKRect Area) _wedgeOf;
    private SKMatrix _lastPlace;

    /// <summary>None shows a plain area of the colour when <see cref="IsBlock"/> is set, and else nothing.</summary>
    [Authored]
    public Sprite? Art { get; set; }

    /// <summary>Shown in place of <see cref="Art"/> while a widget is in a certain state, such as "pressed".</summary>
    public Sprite? StateArt { get; set; }

    [Authored]
    public bool IsBlock { get; set; }

    [Authored]
    public Material? Material { get; set; }

    /// <summary>Edges that keep their size; none takes those of the drawing.</summary>
    [Authored]
    public Insets? Slice { get; set; }

    [Authored]
    public PictureFill FillMode { get; set; }

    /// <summary>The part that is seen, from 0 to 1.</summary>
    [Authored]
    public float FillAmount { get; set => field = Math.Clamp(value, 0, 1); } = 1;

    /// <summary>Keeps the drawing's proportions and centres it, instead of stretching it over the rectangle.</summary>
    [Authored]
    public bool KeepsShape { get; set; }

    public override float Overflow => Art is null ? 0 : Art.Overflow * MathF.Max(1, Transform.Size.X / Art.Size.X);

    public float PreferredWidth => Art is null ? -1 : Slice is null && Art.Slice.IsZero ? Art.Size.X : 0;

    public float PreferredHeight => Art is null ? -1 : Slice is null && Art.Slice.IsZero ? Art.Size.Y : 0;

    /// <summary>Gives the rectangle the drawing's own size.</summary>
    public void SetNativeSize()
    {
        if (Art is not null)
        {
            Transform.AnchorMax = Transform.AnchorMin;
            Transform.SizeDelta = Art.Size;
        }
    }

    /// <summary>Tracks can move "fill", and switch "art" between drawings.</summary>
    public AnimatedValue? FindValue(string part, string property, IReadOnlyList<string> choices) => property switch
    {
        "fill" => new AnimatedFill(this),
        "art" => new AnimatedArt(this, [.. choices.Select(Sprites.Get)]),
        _ => null,
    };

    public override void Draw(Painter painter)
    {
        var area = SKRect.Create(Transform.Size.X, Transform.Size.Y);
        var place = painter.Canvas.TotalMatrix;
        painter.Rests = painter.Glides || place.Equals(_lastPlace);
        _lastPlace = place;
        if (FillMode == PictureFill.Whole || FillAmount >= 1)
        {
            DrawWhole(painter, area);
        }
        else if (FillAmount > 0)
        {
            painter.Save();
            ClipFill(painter, area);
            DrawWhole(painter, area);
            painter.Restore();
        }
    }

    protected virtual void DrawArt(Painter painter, Sprite art, SKRect area)
    {
        if (Material?.GetTextureOffset(Material.MainTexture) is { } offset && offset != Vector2.Zero)
        {
            painter.DrawMoved(art, area, offset, DrawnColor, Material);
        }
        else
        {
            painter.Draw(art, area, Slice ?? art.Slice, DrawnColor, Material);
        }
    }

    private void DrawWhole(Painter painter, SKRect area)
    {
        if ((StateArt ?? Art) is { } art)
        {
            DrawArt(painter, art, KeepsShape ? Fit(art, area) : area);
        }
        else if (IsBlock)
        {
            painter.Fill(area, DrawnColor * painter.Light);
        }
    }

    private static SKRect Fit(Sprite sprite, SKRect area)
    {
        var scale = MathF.Min(area.Width / sprite.Size.X, area.Height / sprite.Size.Y);
        var size = sprite.Size * scale;
        return SKRect.Create(area.MidX - (size.X / 2), area.MidY - (size.Y / 2), size.X, size.Y);
    }

    private void ClipFill(Painter painter, SKRect area)
    {
        if (FillMode == PictureFill.Horizontal)
        {
            painter.Clip(SKRect.Create(area.Left, area.Top - Overflow, area.Width * FillAmount, area.Height + (2 * Overflow)), radius: 0);
            return;
        }

        if (_wedge is null || _wedgeOf != (FillAmount, area))
        {
            _wedge?.Dispose();
            _wedge = Wedge(area, FillAmount);
            _wedgeOf = (FillAmount, area);
        }

        painter.Clip(_wedge);
    }

    private static SKPath Wedge(SKRect area, float amount)
    {
        var radius = MathF.Max(area.Width, area.Height);
        using var builder = new SKPathBuilder();
        builder.MoveTo(area.MidX, area.MidY);
        builder.ArcTo(SKRect.Create(area.MidX - radius, area.MidY - radius, 2 * radius, 2 * radius), -90, 360 * amount, false);
        builder.Close();
        return builder.Detach();
    }

    private sealed class AnimatedFill(Picture picture) : AnimatedValue
    {
        public override Vector4 Value
        {
            get => new(picture.FillAmount);
            set => picture.FillAmount = value.X;
        }
    }

    private sealed class AnimatedArt(Picture picture, Sprite[] choices) : AnimatedValue
    {
        public override Vector4 Value
        {
            get => new(Array.IndexOf(choices, picture.Art));
            set => picture.Art = choices.ElementAtOrDefault((int)value.X) ?? picture.Art;
        }
    }
}
