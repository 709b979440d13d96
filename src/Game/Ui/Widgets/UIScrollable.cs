using System.Numerics;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>Pages that the player swipes through. It tells the new one on a bus of its own.</summary>
public sealed partial class UIScrollable : PageView
{
    private bool _canScroll = true;
    private bool _takesDrag;

    public UIScrollable() => PageChanged.AddListener(index => EventBus.OnSelectedIndexChange.Invoke(index));

    public UIScrollableEventBus EventBus { get; } = new();

    public Vector2 TotalViewSize => Viewport.Size;

    public int NumberElements => PageCount;

    protected override bool CanTurn => _canScroll && base.CanTurn;

    /// <summary>Whether the player may turn pages. Drags are swallowed otherwise.</summary>
    public void SetCanScroll(bool canScroll) => _canScroll = canScroll;

    public override void OnBeginDrag(PointerEvent pointer)
    {
        _takesDrag = _canScroll;
        if (_takesDrag)
        {
            base.OnBeginDrag(pointer);
        }
    }

    public override void OnDrag(PointerEvent pointer)
    {
        if (_takesDrag)
        {
            base.OnDrag(pointer);
        }
    }

    /// <summary>A drag that had begun comes to rest at a page, even when scrolling was switched off meanwhile.</summary>
    public override void OnEndDrag(PointerEvent pointer)
    {
        if (_takesDrag)
        {
            base.OnEndDrag(pointer);
        }
    }
}
