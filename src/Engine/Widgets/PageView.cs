using System.Collections;

namespace Kelvar.Engine;

/// <summary>A horizontal scroll view that turns the children of its content like pages and always rests at one of them.</summary>
[Element("pages", typeof(NonDrawingGraphic), typeof(Clip))]
public partial class PageView : ScrollRectNested
{
    /// <summary>In seconds. Who holds a page still for so long lets it go where it is, and doesn't swipe.</summary>
    private const double LongRest = 0.5;

    private Routine? _snap;

    /// <summary>What is left of the wheel's turns. Touch pads tell of one in many small steps.</summary>
    private float _rolled;

    public PageView() => (Horizontal, Vertical, Inertia) = (true, false, false);

    /// <summary>Seconds from letting go to rest.</summary>
    [Authored]
    public float SnapTime { get; set; } = 0.2f;

    /// <summary>The last movement of a drag turns the page when it is longer than this, in stage units.</summary>
    [Authored]
    public float SwipeLength { get; set; } = 8;

    /// <summary>The player has turned to another page.</summary>
    [Authored]
    public WidgetEvent<int> PageChanged { get; } = new();

    public int SelectedIndex { get; private set; }

    public int PageCount => Content.Children.Count;

    /// <summary>Whether wheel and keys turn pages now.</summary>
    protected virtual bool CanTurn => Horizontal && PageCount > 1 && !IsDragging;

    private float SelectedPosition => PageCount > 1 ? (float)SelectedIndex / (PageCount - 1) : 0;

    /// <summary>A mouse mostly slows down before it lets go. Then the page stays that fills most of the window.</summary>
    private int NearestIndex => (int)MathF.Round(HorizontalNormalizedPosition * Math.Max(0, PageCount - 1));

    /// <summary>Shows a page at once. Nobody is told.</summary>
    public void SnapToIndex(int index)
    {
        SelectedIndex = index;
        RefreshPosition(instantSnap: true);
    }

    /// <summary>Glides to a page, as if the player had dragged it there.</summary>
    public void TurnTo(int index) => TurnAtOnce(index - SelectedIndex);

    /// <summary>Brings the selected page into the window.</summary>
    public void RefreshPosition(bool instantSnap)
    {
        _snap?.Stop();
        if (GameObject.ActiveInHierarchy)
        {
            _snap = StartRoutine(Snap(instantSnap ? 0 : SnapTime));
        }
        else
        {
            HorizontalNormalizedPosition = SelectedPosition;
        }
    }

    public override void OnBeginDrag(PointerEvent pointer)
    {
        _snap?.Stop();
        base.OnBeginDrag(pointer);
    }

    public override void OnEndDrag(PointerEvent pointer)
    {
        if (IsDragging)
        {
            var (way, last) = (pointer.Position.X - pointer.PressPosition.X, pointer.Delta.X);
            var isSwipe = SecondsOfRest < LongRest && Math.Abs(last) > SwipeLength;

            // Who flicks back what he has dragged has thought better of turning the page.
            Turn(!isSwipe ? NearestIndex - SelectedIndex : way * last > 0 ? -Math.Sign(last) : 0);
        }

        base.OnEndDrag(pointer);
        RefreshPosition(instantSnap: false);
    }

    /// <summary>Each notch turns a page.</summary>
    public override bool OnWheel(PointerEvent pointer)
    {
        if (!CanTurn || IsForOuter(pointer.Wheel))
        {
            return false;
        }

        _rolled += pointer.Wheel.X - pointer.Wheel.Y;
        var pages = (int)_rolled;
        _rolled -= pages;
        return pages == 0 || TurnAtOnce(pages);
    }

    public override bool OnKey(Key key) => CanTurn && key switch
    {
        Key.Left or Key.PageUp => TurnAtOnce(-1),
        Key.Right or Key.PageDown => TurnAtOnce(1),
        Key.Home => TurnAtOnce(-PageCount),
        Key.End => TurnAtOnce(PageCount),
        _ => false,
    };

    private bool TurnAtOnce(int pages)
    {
        Turn(pages);
        RefreshPosition(instantSnap: false);
        return true;
    }

    private void Turn(int pages)
    {
        var turned = Math.Clamp(SelectedIndex + pages, 0, Math.Max(0, PageCount - 1));
        if (turned != SelectedIndex)
        {
            SelectedIndex = turned;
            PageChanged.Invoke(turned);
        }
    }

    private IEnumerator Snap(float seconds)
    {
        while (seconds > 0 && IsBeyondEdge)
        {
            yield return null;
        }

        var start = HorizontalNormalizedPosition;
        var target = SelectedPosition;
        for (var time = 0f; time < seconds; time += FrameTime.DeltaTime)
        {
            HorizontalNormalizedPosition = float.Lerp(start, target, Easing.Apply(Ease.Out, time / seconds));
            yield return null;
        }

        HorizontalNormalizedPosition = target;
    }
}
