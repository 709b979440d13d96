using System.Numerics;

namespace Kelvar.Engine;

/// <summary>The mouse or finger: its state in this frame, and the events that it raises on the objects under it.</summary>
public sealed class Pointer
{
    /// <summary>Where a wide thing is looked for, as shares of its width: a note over its middle doesn't hide it.</summary>
    private static readonly float[] PlacesAcross = [0.5f, 0.1f, 0.9f];

    private readonly Stage _stage;
    private readonly HitTest _hitTest = new();
    private readonly List<GameObject> _under = [];
    private readonly PointerEvent _event = new();
    private GameObject? _pressed;
    private GameObject? _clicked;
    private GameObject? _lastAimedAt;
    private GameObject? _dragged;

    /// <summary>What lay on top at the press, until that becomes a drag.</summary>
    private GameObject? _cover;

    private bool _isDragging;
    private List<GameObject> _hovered = [];
    private List<GameObject> _hoveredNow = [];

    internal Pointer(Stage stage) => _stage = stage;

    /// <summary>In stage units about the middle of the stage.</summary>
    public Vector2 Position => _event.Position;

    /// <summary>Where the button or finger went down last.</summary>
    public Vector2 PressPosition => _event.PressPosition;

    public bool WentDown { get; private set; }

    public bool IsHeld { get; private set; }

    public bool WentUp { get; private set; }

    public bool WheelTurned { get; private set; }

    /// <summary>How far a press must move to become a drag, in stage units.</summary>
    public float DragThreshold { get; set; } = 12;

    /// <summary>Is asked before each click of the player whether the clicked object shall hear of it.</summary>
    public Func<GameObject, bool>? ClickFilter { get; set; }

    /// <summary>Fills in everything that catches the pointer at a place, front to back.</summary>
    public void FindAt(Vector2 position, List<GameObject> found) => _hitTest.Find(_stage, position, found);

    /// <summary>
    /// Taps an object as the player would: the nearest handler on it or above it gets press, release and click.
    /// False when nothing handles it.
    /// </summary>
    public bool Tap(GameObject target)
    {
        if (Handlers.Find<IPointerClickHandler>(target) is not { } clicked)
        {
            return false;
        }

        var pressed = Handlers.Find<IPointerDownHandler>(target);
        Send<IPointerDownHandler>(pressed, static (handler, pointer) => handler.OnPointerDown(pointer));
        Send<IPointerUpHandler>(pressed, static (handler, pointer) => handler.OnPointerUp(pointer));
        Send<IPointerClickHandler>(clicked, static (handler, pointer) => handler.OnPointerClick(pointer));
        return true;
    }

    /// <summary>Tells an object of a click of the player's that the <see cref="ClickFilter"/> has held up.</summary>
    public void Click(GameObject target) => Send<IPointerClickHandler>(target, static (handler, pointer) => handler.OnPointerClick(pointer));

    internal void BeginFrame() => WentDown = WentUp = WheelTurned = false;

    /// <summary>Buttons tell where the mouse is, too. That is no movement, but something else may lie there by now.</summary>
    internal void Move(Vector2 position)
    {
        if (position == _event.Position)
        {
            Hover(FindTop());
            return;
        }

        _event.Delta = position - _event.Position;
        _event.Position = position;
        Hover(FindTop());
        if (!_isDragging && IsHeld && Vector2.Distance(position, _event.PressPosition) >= DragThreshold)
        {
            LookBelow();
            if (_dragged is not null)
            {
                BeginDrag();
            }
        }

        if (_isDragging)
        {
            Send<IDragHandler>(_dragged, static (handler, pointer) => handler.OnDrag(pointer));
        }
    }

    /// <summary>Who double-clicks means what he saw. Where the first click has brought up something else, the second one is not for that.</summary>
    internal void Press(bool isQuick = false)
    {
        (WentDown, IsHeld) = (true, true);
        var isDoubleClick = isQuick && Vector2.Distance(_event.Position, _event.PressPosition) < DragThreshold;
        _event.PressPosition = _event.Position;
        _event.Delta = Vector2.Zero;
        var top = FindTop();
        if (!isDoubleClick && Handlers.Offer<IMakesWay>(top, handler => handler.MakeWayForPress(_event.Position)))
        {
            top = FindTop();
        }

        Hover(top);
        _cover = top;
        var aimedAt = Handlers.Find<IPointerClickHandler>(top);
        var isMeant = !isDoubleClick || aimedAt == _lastAimedAt;
        (_clicked, _lastAimedAt) = (isMeant ? aimedAt : null, aimedAt);
        if (isMeant)
        {
            _stage.Keyboard.OnPressed(top);
        }

        Hold(top);
    }

    /// <summary>The player has turned to another window, where the button may go up unheard: nothing is clicked, and a drag rests.</summary>
    internal void GiveUp()
    {
        (_clicked, _event.Delta) = (null, Vector2.Zero);
        Release();
    }

    internal void Release()
    {
        if (!IsHeld)
        {
            return;
        }

        (WentUp, IsHeld) = (true, false);
        var (pressed, clicked, dragged, wasDragging) = (_pressed, _clicked, _dragged, _isDragging);
        _pressed = null;
        _clicked = null;
        _dragged = null;
        _cover = null;
        _isDragging = false;
        var top = FindTop();
        Send<IPointerUpHandler>(pressed, static (handler, pointer) => handler.OnPointerUp(pointer));
        if (clicked is not null && clicked == Handlers.Find<IPointerClickHandler>(top) && ClickFilter?.Invoke(clicked) != false)
        {
            Send<IPointerClickHandler>(clicked, static (handler, pointer) => handler.OnPointerClick(pointer));
        }

        if (wasDragging)
        {
            Send<IEndDragHandler>(dragged, static (handler, pointer) => handler.OnEndDrag(pointer));
        }
    }

    internal void Turn(Vector2 wheel)
    {
        (_event.Wheel, WheelTurned) = (wheel, true);
        var top = FindTop();
        if (!Handlers.Offer<IWheelHandler>(top, handler => handler.OnWheel(_event)) && Handlers.Offer<IMakesWay>(top, handler => handler.MakeWay(_event.Position)))
        {
            Handlers.Offer<IWheelHandler>(FindTop(), handler => handler.OnWheel(_event));
        }
    }

    /// <summary>Offers a key to what the mouse is over, and then to what lies in the middle of the screen. True when one of them has used it.</summary>
    internal bool Offer(Key key) =>
        Handlers.Offer<IKeyHandler>(FindTop(), handler => handler.OnKey(key)) || Handlers.Offer<IKeyHandler>(FindTop(Vector2.Zero), handler => handler.OnKey(key));

    /// <summary>Whether the player could touch it, as far as something else doesn't lie over all of it.</summary>
    internal bool Reaches(RectTransform thing) => Array.Exists(PlacesAcross, share =>
    {
        var place = thing.Rect.Min + (thing.Size * new Vector2(share, 0.5f));
        return FindTop(StageSpace.ToStage(thing.TransformPoint(new Vector3(place, 0))))?.Transform.IsChildOf(thing) == true;
    });

    private void Hold(GameObject? top)
    {
        _pressed = Handlers.Find<IPointerDownHandler>(top);
        _dragged = Handlers.Find<IDragHandler>(top);
        Send<IPointerDownHandler>(_pressed, static (handler, pointer) => handler.OnPointerDown(pointer));
        Send<IPotentialDragHandler>(_dragged, static (handler, pointer) => handler.OnPotentialDrag(pointer));
    }

    /// <summary>Where the press was on something that makes way, the drag is for what lies there.</summary>
    private void LookBelow()
    {
        var cover = _cover;
        _cover = null;
        if (Handlers.Offer<IMakesWay>(cover, handler => handler.MakeWay(_event.PressPosition)))
        {
            Send<IPointerUpHandler>(_pressed, static (handler, pointer) => handler.OnPointerUp(pointer));
            _clicked = null;
            Hold(FindTop(_event.PressPosition));
        }
    }

    /// <summary>A drag by another object than the pressed one takes the press over: no click and no hold come of it.</summary>
    private void BeginDrag()
    {
        _isDragging = true;
        if (_pressed != _dragged)
        {
            Send<IPointerUpHandler>(_pressed, static (handler, pointer) => handler.OnPointerUp(pointer));
            _pressed = null;
        }

        if (_clicked != _dragged)
        {
            _clicked = null;
        }

        Send<IBeginDragHandler>(_dragged, static (handler, pointer) => handler.OnBeginDrag(pointer));
    }

    private GameObject? FindTop() => FindTop(_event.Position);

    private GameObject? FindTop(Vector2 position)
    {
        FindAt(position, _under);
        return _under.Count > 0 ? _under[0] : null;
    }

    private void Send<T>(GameObject? target, Action<T, PointerEvent> call) where T : class => Handlers.Send(target, call, _event);

    /// <summary>Everything from the topmost object up to its root counts as entered.</summary>
    private void Hover(GameObject? top)
    {
        _hoveredNow.Clear();
        for (Transform? node = top?.Transform; node is not null; node = node.Parent)
        {
            _hoveredNow.Add(node.GameObject);
        }

        (_hovered, _hoveredNow) = (_hoveredNow, _hovered);
        foreach (var left in _hoveredNow)
        {
            if (!_hovered.Contains(left))
            {
                Send<IPointerExitHandler>(left, static (handler, pointer) => handler.OnPointerExit(pointer));
            }
        }

        foreach (var entered in _hovered)
        {
            if (!_hoveredNow.Contains(entered))
            {
                Send<IPointerEnterHandler>(entered, static (handler, pointer) => handler.OnPointerEnter(pointer));
            }
        }
    }
}
