using System.Numerics;
using SkiaSharp;

namespace Kelvar.Engine;

/// <summary>
/// Draws pictures that lie on each other as one, which spares a long list of them most of its work. Each combination of drawings, colours and
/// materials gets a texture of its own, so this is for pictures that keep their place, are neither turned nor sliced, and change seldom.
/// </summary>
public sealed partial class PictureStack : Graphic
{
    private const int Capacity = 600;

    /// <summary>A texture coarser than this share of what is needed would look blurred.</summary>
    private const float SharpEnough = 0.75f;

    private static readonly Dictionary<Layer[], Sprite?> Joined = new(EqualityComparer<Layer[]>.Create(
        static (left, right) => left.AsSpan().SequenceEqual(right),
        static layers => layers.Aggregate(0, HashCode.Combine)));

    /// <summary>Back to front, somewhere below this object. They are switched off, and code goes on using them as if they weren't.</summary>
    [Authored] private Picture[] _pictures = [];

    private Layer[] _layers = [];
    private Sprite? _joined;

    public override float Overflow => Transform.Size.Y / 4;

    /// <summary>Until the texture is ready the pictures are drawn one by one, so nothing appears late. It is asked for when they all can be.</summary>
    public override void Draw(Painter painter)
    {
        Refresh();
        if (_joined != null && (_joined.IsReady || Array.TrueForAll(_layers, static layer => layer.Art?.IsReady != false))
            && Sprites.TextureAtLeisure(_joined, painter.PixelsPerUnit)?.PixelsPerUnit >= painter.PixelsPerUnit * SharpEnough)
        {
            painter.Draw(_joined, _joined.Frame, DrawnColor);
            return;
        }

        foreach (var layer in _layers)
        {
            if (layer.Art != null)
            {
                painter.Draw(layer.Art, layer.Area, layer.Color * DrawnColor, layer.Material);
            }
        }
    }

    protected override void OnCreated()
    {
        _layers = new Layer[_pictures.Length];
        Array.ForEach(_pictures, static picture => picture.Enabled = false);
    }

    /// <summary>None where there is nothing to gain, or a finished picture is among them.</summary>
    private static Sprite? Join(Layer[] layers)
    {
        var parts = Array.FindAll(layers, static layer => layer.Art != null);
        if (parts.Length < 2 || Array.Exists(parts, static part => part.Art!.Read == null))
        {
            return null;
        }

        var filters = Array.ConvertAll(parts, static part => ColorFilters.Of(part.Color, part.Material, Color.White).Filter);
        var bounds = parts[0].Painted;
        foreach (var part in parts)
        {
            bounds.Union(part.Painted);
        }

        var header = new RecordingHeader(bounds, bounds, default);
        return Sprite.FromRecording(nameof(PictureStack), header, () =>
        {
            using var recorder = new SKPictureRecorder();
            var canvas = recorder.BeginRecording(bounds);
            for (var i = 0; i < parts.Length; i++)
            {
                var place = parts[i].Place;
                using var steps = parts[i].Art!.Read!() is { } data ? Recording.ReadSteps(data) : null;
                using var paint = new SKPaint { ColorF = new SKColorF(1, 1, 1, parts[i].Color.A), ColorFilter = filters[i] };
                if (steps != null)
                {
                    canvas.DrawPicture(steps, in place, paint);
                }
            }

            using var picture = recorder.EndRecording();
            return Recording.Write(header, picture);
        });
    }

    private void Refresh()
    {
        var hasChanged = false;
        for (var i = 0; i < _pictures.Length; i++)
        {
            var layer = _pictures[i] is { Art: not null, GameObject.ActiveInHierarchy: true } picture
                ? new Layer(picture.Art, AreaOf(picture.Transform), picture.Color, picture.Material)
                : default;
            hasChanged |= layer != _layers[i];
            _layers[i] = layer;
        }

        if (hasChanged && !Joined.TryGetValue(_layers, out _joined))
        {
            if (Joined.Count >= Capacity)
            {
                Joined.Clear();
            }

            Joined[[.. _layers]] = _joined = Join(_layers);
        }
    }

    private SKRect AreaOf(RectTransform picture)
    {
        var corner = picture.Rect.Min - Transform.Rect.Min;
        for (var above = picture; above != Transform; above = above.Parent!)
        {
            corner += new Vector2(above.LocalPosition.X, above.LocalPosition.Y);
        }

        return SKRect.Create(corner.X, Transform.Size.Y - corner.Y - picture.Size.Y, picture.Size.X, picture.Size.Y);
    }

    private readonly record struct Layer(Sprite? Art, SKRect Area, Color Color, Material? Material)
    {
        /// <summary>From the drawing to the stack.</summary>
        public SKMatrix Place => SKMatrix.CreateTranslation(-Art!.Frame.Left, -Art.Frame.Top)
            .PostConcat(SKMatrix.CreateScaleTranslation(Area.Width / Art.Frame.Width, Area.Height / Art.Frame.Height, Area.Left, Area.Top));

        /// <summary>Where it has any colour, on the stack.</summary>
        public SKRect Painted => Place.MapRect(Art!.Painted);
    }
}
