using SkiaSharp;

namespace Kelvar.Engine;

/// <summary>
/// A blurred and dimmed still of everything beneath it, taken anew each time it is shown. What lies under it may change
/// or be switched off meanwhile.
/// </summary>
[Element("backdrop")]
public sealed partial class Backdrop : Graphic
{
    private SKImage? _still;
    private SKSizeI _takenAt;

    public Backdrop() => Color = new Color(0.6f, 0.6f, 0.6f);

    /// <summary>Radius of the blur in stage units.</summary>
    [Authored]
    public float Blur { get; set; } = 16;

    /// <summary>Height of the still in pixels. That it is small does a good part of the blurring.</summary>
    [Authored]
    public int Resolution { get; set; } = 512;

    /// <summary>Takes the still anew when this frame is drawn. A screen that is still coming is there at once, or it would jump when the still goes.</summary>
    public void Retake()
    {
        _takenAt = default;
        Stage.Current.Arrival?.Arrive();
    }

    public override void Draw(Painter painter)
    {
        if (_takenAt != painter.SurfaceSize && painter.TakePicture() is { } screen)
        {
            _still?.Dispose();
            _still = Capture(screen, painter);
            screen.Dispose();
            _takenAt = Sprites.AnyMissing ? default : painter.SurfaceSize;
        }

        if (_still is not null)
        {
            painter.DrawScreen(_still, DrawnColor);
        }
        else
        {
            painter.Fill(SKRect.Create(Transform.Size.X, Transform.Size.Y), Color.Black.WithAlpha(1 - DrawnColor.R));
        }
    }

    protected override void OnEnabled() => Retake();

    protected override void OnDisabled()
    {
        _still?.Dispose();
        _still = null;
    }

    private SKImage Capture(SKImage full, Painter painter)
    {
        var reduction = (float)full.Height / Resolution;
        var info = new SKImageInfo(Math.Max(1, (int)MathF.Round(full.Width / reduction)), Resolution);
        using var small = painter.Canvas.Context is GRContext graphics ? SKSurface.Create(graphics, true, info) : SKSurface.Create(info);
        var radius = Blur * painter.PixelsPerUnit / reduction;
        using var blur = SKImageFilter.CreateBlur(radius, radius, SKShaderTileMode.Clamp);
        using var paint = new SKPaint { ImageFilter = blur };
        small.Canvas.DrawImage(full, SKRect.Create(info.Width, info.Height), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear), paint);
        return small.Snapshot();
    }
}
