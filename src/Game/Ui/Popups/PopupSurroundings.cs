using Kelvar.Engine;

namespace Kelvar;

/// <summary>Lies behind a popup and takes every tap beside it. Only one that can be meant for the popup counts, and is heard.</summary>
public sealed partial class PopupSurroundings : Button, IBeginDragHandler, IDragHandler
{
    /// <summary>Seconds. Whoever taps beside the popup earlier, or presses the back key, was doing one thing after another, and hasn't seen what he would turn down.</summary>
    private const double TimeToRead = 0.75;

    private bool _isDragged;

    public bool CanHaveBeenRead => Age >= TimeToRead;

    public override void OnPointerDown(PointerEvent pointer)
    {
        _isDragged = false;
        base.OnPointerDown(pointer);
    }

    /// <summary>He scrolls what he saw there before the popup came, or has missed a list in it.</summary>
    public void OnBeginDrag(PointerEvent pointer) => _isDragged = true;

    public void OnDrag(PointerEvent pointer)
    {
    }

    public override void OnPointerClick(PointerEvent pointer)
    {
        if (!_isDragged && CanHaveBeenRead)
        {
            base.OnPointerClick(pointer);
        }
    }
}
