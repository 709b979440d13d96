using System.Numerics;

namespace Kelvar.Engine;

/// <summary>A scroll view that leaves a drag or a turn of the wheel across its direction to the scroll view around it, if there is one.</summary>
[Element("scroll", typeof(NonDrawingGraphic), typeof(Clip))]
public partial class ScrollRectNested : ScrollView
{
    private bool _routeToParent;

    /// <summary>None takes the nearest one around it.</summary>
    [Authored]
    public ScrollView? ParentScrollRect { get; set; }

    private ScrollView? Outer => ParentScrollRect.IsAlive ? ParentScrollRect : Transform.Parent?.GetComponentInParent<ScrollView>();

    /// <summary>A finger that comes down holds both, as nobody knows yet which it means.</summary>
    public override void OnPointerDown(PointerEvent pointer)
    {
        Outer?.OnPointerDown(pointer);
        base.OnPointerDown(pointer);
    }

    public override void OnBeginDrag(PointerEvent pointer)
    {
        _routeToParent = Outer is not null && IsAcross(pointer.Position - pointer.PressPosition);
        if (_routeToParent)
        {
            Outer?.OnBeginDrag(pointer);
        }
        else
        {
            base.OnBeginDrag(pointer);
        }
    }

    public override void OnDrag(PointerEvent pointer)
    {
        if (_routeToParent)
        {
            Outer?.OnDrag(pointer);
        }
        else
        {
            base.OnDrag(pointer);
        }
    }

    public override void OnEndDrag(PointerEvent pointer)
    {
        if (_routeToParent)
        {
            Outer?.OnEndDrag(pointer);
        }
        else
        {
            base.OnEndDrag(pointer);
        }

        _routeToParent = false;
    }

    public override bool OnWheel(PointerEvent pointer) => !IsForOuter(pointer.Wheel) && base.OnWheel(pointer);

    /// <summary>The wheel has only one direction on most mice, so it moves this one where the list around it has nothing more to show.</summary>
    protected bool IsForOuter(Vector2 wheel) => Outer is { HasMore: true } && IsAcross(wheel);

    private bool IsAcross(Vector2 way)
    {
        var (x, y) = (MathF.Abs(way.X), MathF.Abs(way.Y));
        return (!Horizontal && x > y) || (!Vertical && x < y);
    }
}
