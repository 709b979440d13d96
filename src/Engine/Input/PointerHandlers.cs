using System.Numerics;

namespace Kelvar.Engine;

/// <summary>The pointer has come over the object or something below it, also while another one holds a press.</summary>
public interface IPointerEnterHandler
{
    void OnPointerEnter(PointerEvent pointer);
}

public interface IPointerExitHandler
{
    void OnPointerExit(PointerEvent pointer);
}

/// <summary>Lies over other things without being one that players drag. It is asked at a press, when that becomes a drag, and when the wheel turns over it.</summary>
public interface IMakesWay
{
    /// <param name="place">In stage units.</param>
    /// <returns>Whether it has gone, so that the press is for what lies below.</returns>
    bool MakeWayForPress(Vector2 place);

    /// <param name="place">In stage units.</param>
    /// <returns>Whether it has gone, so that the drag or the wheel is for what lies below.</returns>
    bool MakeWay(Vector2 place);
}

public interface IPointerDownHandler
{
    void OnPointerDown(PointerEvent pointer);
}

/// <summary>The press has ended: by release, or because a drag took it over.</summary>
public interface IPointerUpHandler
{
    void OnPointerUp(PointerEvent pointer);
}

/// <summary>Pressed and released here. It comes before the end of a drag.</summary>
public interface IPointerClickHandler
{
    void OnPointerClick(PointerEvent pointer);
}

/// <summary>A press that may become a drag.</summary>
public interface IPotentialDragHandler
{
    void OnPotentialDrag(PointerEvent pointer);
}

public interface IBeginDragHandler
{
    void OnBeginDrag(PointerEvent pointer);
}

public interface IDragHandler
{
    void OnDrag(PointerEvent pointer);
}

public interface IEndDragHandler
{
    void OnEndDrag(PointerEvent pointer);
}

/// <summary>Hears of the wheel while the mouse is over it.</summary>
public interface IWheelHandler
{
    /// <summary>False leaves it to what lies around.</summary>
    bool OnWheel(PointerEvent pointer);
}

/// <summary>Hears of the keys that no focused widget needs, while the mouse is over it or it lies in the middle of the screen.</summary>
public interface IKeyHandler
{
    /// <summary>False leaves it to what lies around, and in the end to the rest of the program.</summary>
    bool OnKey(Key key);
}
