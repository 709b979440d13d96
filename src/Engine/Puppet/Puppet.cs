using System.Numerics;
using SkiaSharp;

namespace Kelvar.Engine;

/// <summary>
/// A figure of layered parts that animations pose. It faces left and stands in a frame of 600 x 500 units,
/// which fills its object's rectangle.
/// </summary>
public sealed partial class Puppet : Graphic, IAnimated
{
    /// <summary>The upper left corner of every part's drawing, in the figure's space.</summary>
    internal static readonly Vector2 DrawingOrigin = new(-250, -120);

    /// <summary>Degrees below which nobody sees a bend, and the part is drawn the quick way.</summary>
    private const float SlightestBend = 0.25f;

    /// <summary>How far a pose may take a part beyond the frame.</summary>
    private const float Reach = 250;

    private static readonly Vector2 DrawingSize = new(1100, 660);
    private static readonly Vector2 FrameSize = new(600, 500);

    private PuppetPose? _pose;
    private PuppetLooks? _looks;
    private bool _hasAllTextures;

    [Authored]
    public PuppetModel? Model
    {
        get;
        set
        {
            field = value;
            _pose = value is null ? null : new PuppetPose(value);
            _looks = value is null ? null : new PuppetLooks(value.Figure);
            _hasAllTextures = false;
        }
    }

    /// <summary>Changes the colours of the whole figure, such as a flash.</summary>
    public Material? Material { get; set; }

    /// <summary>What it wears on its head. Figures whose drawing has no place for it stay bare.</summary>
    public Sprite? Hat { get; set; }

    /// <summary>How large the hat is drawn, in the figure's space. None when there is none to be seen.</summary>
    public Vector2? HatSize => Hat is not null && Model?.Figure is { } figure && figure.IndexOf(PuppetLooks.Hat) is var part and >= 0
        ? Hat.Size * figure.Parts[part].Scale
        : null;

    /// <summary>Whether its shadow is drawn. One that flies high has none.</summary>
    [Authored]
    public bool HasShadow { get; set; } = true;

    /// <summary>Draws one bold line around it, for places where it is small, such as a map.</summary>
    [Authored]
    public bool HasContour { get; set; }

    /// <summary>Draws unfolded wings with lines as fine as the body's, for places where it is large.</summary>
    public bool HasFineWings { get; set; }

    /// <summary>For a second animation, whose movements come on top of those of the first.</summary>
    public IAnimated Gestures => field ??= new GestureValues(this);

    public override float Overflow => Reach * Transform.Size.X / FrameSize.X;

    /// <summary>
    /// About what the figure covers in the pose of this moment, without shadow and effects, in its object's space.
    /// Long tails and wings lie beyond the object's rectangle.
    /// </summary>
    /// <param name="limb">Only this part, with all that hangs on it.</param>
    public Rect GetPaintedArea(string? limb = null)
    {
        var area = SKRect.Empty;
        for (var i = 0; i < (Model?.Figure.Parts.Count ?? 0); i++)
        {
            if (limb is not null && !Model!.Figure.HangsOn(i, limb))
            {
                continue;
            }

            var drawing = PuppetStill.PlaceOf(Model!.Figure.Parts[i]).MapRect(Model.Sprites[i].Painted);
            if (_looks!.IsShown(i, shadow: false, flies: _pose!.Flight >= 0.5f) && !drawing.IsEmpty)
            {
                var piece = ToMatrix(_pose.PlaceOf(i)).MapRect(drawing);
                area = area.IsEmpty ? piece : SKRect.Union(area, piece);
            }
        }

        var (rect, unit) = (Transform.Rect, Transform.Size / FrameSize);
        return new Rect(rect.Min.X + (area.Left * unit.X), rect.Max.Y - (area.Bottom * unit.Y), area.Width * unit.X, area.Height * unit.Y);
    }

    /// <summary>Where a part's pivot is at this moment, in the world. The middle of the figure when it has no such part.</summary>
    public Vector3 PositionOf(string part)
    {
        var index = Model?.Figure.IndexOf(part) ?? -1;
        return ToWorld(Vector2.Transform(PivotOf(index), PlaceOf(index)));
    }

    /// <summary>Where that pivot is while no animation moves the figure.</summary>
    public Vector3 PositionAtRestOf(string part) => ToWorld(PivotOf(Model?.Figure.IndexOf(part) ?? -1));

    /// <summary>Degrees by which a part is turned at this moment, anticlockwise. Those of the whole figure when it has no such part.</summary>
    public float AngleOf(string part)
    {
        var place = PlaceOf(Model?.Figure.IndexOf(part) ?? -1);
        return -float.RadiansToDegrees(MathF.Atan2(place.M12, place.M11));
    }

    public AnimatedValue? FindValue(string part, string property, IReadOnlyList<string> choices)
    {
        if (Model is null)
        {
            return null;
        }

        return part.Length == 0 ? _looks!.FindValue(property, choices) ?? PuppetValue.Of(_pose!, property)
            : _pose!.Find(part) is { } joint ? PuppetValue.Of(joint, property)
            : null;
    }

    public override void Draw(Painter painter)
    {
        if (Model is null)
        {
            return;
        }

        var opacity = painter.Opacity * Color.A;
        painter.Canvas.Save();
        painter.Canvas.Scale(Transform.Size.X / FrameSize.X, Transform.Size.Y / FrameSize.Y);
        if (opacity < 1)
        {
            painter.BeginFade(SKRect.Inflate(SKRect.Create(FrameSize.X, FrameSize.Y), Reach, Reach), opacity);
            DrawParts(painter, Model);
            painter.EndFade();
        }
        else
        {
            DrawParts(painter, Model);
        }

        painter.Canvas.Restore();
    }

    protected override void OnCreated()
    {
        if (Transform.Size == Vector2.Zero)
        {
            Transform.Size = FrameSize;
        }
    }

    protected override void OnEnabled()
    {
        _pose?.Swing.Rest();
        _pose?.Settle(0);
    }

    protected override void OnLateFrame() => _pose?.Settle(FrameTime.DeltaTime);

    private static SKMatrix ToMatrix(in Matrix3x2 place) => new(place.M11, place.M21, place.M31, place.M12, place.M22, place.M32, 0, 0, 1);

    private Vector2 PivotOf(int part) => part < 0 ? PuppetPose.Middle : Model!.Figure.Parts[part].Pivot;

    private Vector3 ToWorld(Vector2 point)
    {
        var (rect, share) = (Transform.Rect, point / FrameSize);
        return Transform.TransformPoint(new Vector3(rect.Min.X + (share.X * rect.Size.X), rect.Max.Y - (share.Y * rect.Size.Y), 0));
    }

    private Matrix3x2 PlaceOf(int part) => _pose?.PlaceOf(part) ?? Matrix3x2.Identity;

    /// <summary>The opacity of the whole figure is applied to the finished layer, or its parts would shine through each other.</summary>
    private void DrawParts(Painter painter, PuppetModel model)
    {
        var outer = painter.Opacity;
        painter.Opacity = 1;
        for (var i = 0; HasContour && i < model.Figure.Parts.Count; i++)
        {
            if (_looks!.IsSolid(i))
            {
                DrawPart(painter, model, i, model.Contours[i]);
            }
        }

        for (var i = 0; i < model.Figure.Parts.Count; i++)
        {
            if (Hat is not null && _looks!.IsHat(i))
            {
                DrawHat(painter, Hat, i, model.Figure.Parts[i]);
            }
            else
            {
                DrawPart(painter, model, i, HasFineWings ? FindFinest(painter, model, i) : model.Sprites[i]);
            }
        }

        _hasAllTextures = true;
        painter.Opacity = outer;
    }

    /// <summary>Made while the wings are still folded, and until then the usual drawing has to do.</summary>
    private Sprite FindFinest(Painter painter, PuppetModel model, int part)
    {
        if (model.FineWings[part] is not { } fine)
        {
            return model.Sprites[part];
        }

        if (!_hasAllTextures)
        {
            var size = DrawingSize.X * model.Figure.Parts[part].Scale * model.UnfoldingOf(part) / fine.Frame.Width;
            Sprites.Prepare(fine, painter.PixelsPerUnit * size / Sprites.PixelsPerUnit);
        }

        return _pose!.Flight >= 0.5f && fine.IsReady ? fine : model.Sprites[part];
    }

    private void DrawHat(Painter painter, Sprite hat, int index, PuppetPart place)
    {
        var size = hat.Size * place.Scale;
        var corner = place.Pivot - (size / 2);
        painter.Canvas.Save();
        painter.Canvas.Concat(ToMatrix(_pose!.PlaceOf(index)));
        painter.Draw(hat, SKRect.Create(corner.X, corner.Y, size.X, size.Y), Color.WithAlpha(1), Material);
        painter.Canvas.Restore();
    }

    /// <summary>Hidden parts have their textures made along with the others, so that none is missing when a pose first shows it.</summary>
    private void DrawPart(Painter painter, PuppetModel model, int index, Sprite sprite)
    {
        var part = model.Figure.Parts[index];
        if (!_looks!.IsShown(index, HasShadow, flies: _pose!.Flight >= 0.5f))
        {
            if (!_hasAllTextures)
            {
                Sprites.Prepare(sprite, painter.PixelsPerUnit * part.Scale / Sprites.PixelsPerUnit);
            }

            return;
        }

        var place = _pose.PlaceOf(index);
        var (corner, size) = ((DrawingOrigin * part.Scale) + part.Shift, DrawingSize * part.Scale);
        var area = SKRect.Create(corner.X, corner.Y, size.X, size.Y);
        painter.Canvas.Save();
        painter.Canvas.Concat(ToMatrix(place));
        if (MathF.Abs(_pose.BendOf(index)) < SlightestBend)
        {
            painter.Draw(sprite, area, Color.WithAlpha(1), Material);
        }
        else
        {
            painter.Draw(sprite, area, new Bend(part.Pivot, model.ReachOf(index), _pose.BendOf(index)), Color.WithAlpha(1), Material);
        }

        painter.Canvas.Restore();
    }

    private sealed class GestureValues(Puppet puppet) : IAnimated
    {
        public AnimatedValue? FindValue(string part, string property, IReadOnlyList<string> choices)
        {
            if (puppet.Model is null)
            {
                return null;
            }

            return part.Length == 0 ? puppet._looks!.FindGesture(property, choices) ?? PuppetValue.Of(puppet._pose!.Whole.Gesture ??= new(), property)
                : puppet._pose!.Find(part) is { } joint ? PuppetValue.Of(joint.Gesture ??= new(), property)
                : null;
        }
    }
}
