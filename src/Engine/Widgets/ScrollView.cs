using System.Numerics;

namespace Kelvar.Engine;

/// <summary>Moves its content behind a window. Without a <see cref="Content"/> it moves its first child.</summary>
public partial class ScrollView : Component, IPointerDownHandler, IBeginDragHandler, IDragHandler, IEndDragHandler, IWheelHandler, IKeyHandler
{
    /// <summary>How far a notch of the wheel or an arrow key moves the content.</summary>
    private const float Step = 120;

    /// <summary>The height in which content fades at an edge beyond which there is more.</summary>
    private const float Fade = 48;

    private readonly ScrollMotion _motion = new();
    private Vector2 _start;
    private bool _isDragging;

    [Authored]
    public bool Horizontal { get; set; }

    [Authored]
    public bool Vertical { get; set; } = true;

    /// <summary>What moves. It should stand at the upper left of the viewport.</summary>
    [Authored]
    public RectTransform Content
    {
        get => field ?? (Transform.Children.Count > 0 ? Transform.Children[0] : Transform);
        set;
    } = null!;

    /// <summary>The window; none takes the scroll view's own rectangle.</summary>
    [Authored]
    public RectTransform Viewport { get => field ?? Transform; set; } = null!;

    /// <summary>Whether the content glides on after a drag.</summary>
    [Authored]
    public bool Inertia { get; set; } = true;

    /// <summary>The normalised position, each time the content has moved.</summary>
    [Authored]
    public WidgetEvent<Vector2> Changed { get; } = new();

    /// <summary>Stage units a second, x to the right and y upward.</summary>
    public Vector2 Velocity { get => _motion.Velocity; set => _motion.Set(value); }

    /// <summary>0 at the left end, 1 at the right end.</summary>
    public float HorizontalNormalizedPosition
    {
        get => Hidden.X > 0 ? Math.Clamp(-ContentMin.X / Hidden.X, 0, 1) : 0;
        set => PlaceAt(Offset with { X = Offset.X - (Hidden.X > 0 ? (Math.Clamp(value, 0, 1) * Hidden.X) + ContentMin.X : Overshoot(Vector2.Zero).X) });
    }

    /// <summary>1 at the top, 0 at the bottom.</summary>
    public float VerticalNormalizedPosition
    {
        get => Hidden.Y > 0 ? Math.Clamp(-ContentMin.Y / Hidden.Y, 0, 1) : 1;
        set => PlaceAt(Offset with { Y = Offset.Y - (Hidden.Y > 0 ? (Math.Clamp(value, 0, 1) * Hidden.Y) + ContentMin.Y : Overshoot(Vector2.Zero).Y) });
    }

    public Vector2 NormalizedPosition => new(HorizontalNormalizedPosition, VerticalNormalizedPosition);

    /// <summary>Stage units in one unit of the content.</summary>
    private float Scale => MathF.Max(Viewport.WorldScale.X * StageSpace.UnitsPerWorldUnit, 0.001f);

    /// <summary>How much more room the content has than the window shows.</summary>
    private Vector2 Hidden => Vector2.Max(Room, Vector2.Zero);

    /// <summary>Negative where the content is smaller than the window. It may be drawn to a scale of its own.</summary>
    private Vector2 Room => (Content.Size * new Vector2(Content.LocalScale.X, Content.LocalScale.Y)) - Viewport.Size;

    private Vector2 Offset => Content.AnchoredPosition;

    /// <summary>Lower left corner of the content, seen from that of the window.</summary>
    private Vector2 ContentMin
    {
        get
        {
            var corner = Viewport.InverseTransformPoint(Content.TransformPoint(new Vector3(Content.Rect.Min, 0)));
            return new Vector2(corner.X, corner.Y) - Viewport.Rect.Min;
        }
    }

    /// <summary>Whether the player drags the content now.</summary>
    public bool IsDragging => _isDragging;

    /// <summary>The same, also for wheel and keys: whatever moves the content by itself should leave it to the player then.</summary>
    public bool IsInHand => _isDragging || _motion.Way != Vector2.Zero;

    /// <summary>Whether the content has been pulled or thrown over an edge, and is on its way back.</summary>
    protected bool IsBeyondEdge => Overshoot(Vector2.Zero) != Vector2.Zero;

    /// <summary>How long the finger that drags the content has not moved.</summary>
    protected double SecondsOfRest => _motion.SecondsOfRest;

    /// <summary>Whether there is more than the window shows, in a direction that the player can move.</summary>
    public bool HasMore => Allowed(Hidden) != Vector2.Zero;

    public void StopMovement() => Velocity = Vector2.Zero;

    public virtual void OnPointerDown(PointerEvent pointer) => StopMovement();

    public virtual void OnBeginDrag(PointerEvent pointer) => (_isDragging, _start) = (true, Offset);

    public virtual void OnDrag(PointerEvent pointer)
    {
        if (_isDragging)
        {
            var target = _start + Allowed((pointer.Position - pointer.PressPosition) / Scale);
            var over = Overshoot(target - Offset);
            MoveTo(target - (over * 0.5f));
            _motion.Track(Allowed(pointer.Delta / Scale));
        }
    }

    public virtual void OnEndDrag(PointerEvent pointer)
    {
        _isDragging = false;
        _motion.Release(Inertia && pointer.Delta != Vector2.Zero);
    }

    /// <summary>Where there is only the way sideways, turning the wheel down means onward.</summary>
    public virtual bool OnWheel(PointerEvent pointer)
    {
        var wheel = pointer.Wheel;
        return MoveOn(Step * (Vertical ? new Vector2(wheel.X, -wheel.Y) : new Vector2(wheel.X - wheel.Y, 0)));
    }

    /// <summary>Arrows move by a step, the others by nearly what the window shows, or to an end.</summary>
    public virtual bool OnKey(Key key)
    {
        var page = 0.9f * Viewport.Size;
        var along = key switch { Key.PageUp => -page, Key.PageDown => page, Key.Home => -Hidden, Key.End => Hidden, _ => Vector2.Zero };
        return MoveOn(key switch
        {
            Key.Left => new Vector2(-Step, 0),
            Key.Right => new Vector2(Step, 0),
            Key.Up => new Vector2(0, -Step),
            Key.Down => new Vector2(0, Step),
            _ => Vertical ? along with { X = 0 } : along,
        });
    }

    /// <param name="way">Rightward and downward positive.</param>
    private bool MoveOn(Vector2 way)
    {
        if (_isDragging || !HasMore || Allowed(way) == Vector2.Zero)
        {
            return false;
        }

        var whole = _motion.Way + Allowed(way * new Vector2(-1, 1));
        StopMovement();

        // What has been thrown over an edge springs back by itself.
        _motion.Way = whole - Overshoot(whole - Overshoot(Vector2.Zero));
        return true;
    }

    protected override void OnLaidOut()
    {
        if (!_isDragging && _motion.Step(Overshoot(Vector2.Zero), FrameTime.DeltaTime) is var moved && moved != Vector2.Zero)
        {
            MoveTo(Offset + moved);
        }

        if (Vertical && Viewport.GetComponent<Clip>() is { } window)
        {
            var below = -ContentMin.Y;
            window.Fade = (Math.Clamp(Room.Y - below, 0, Fade), Math.Clamp(below, 0, Fade));
        }
    }

    protected override void OnDisabled()
    {
        _isDragging = false;
        StopMovement();
    }

    private Vector2 Allowed(Vector2 movement) => new(Horizontal ? movement.X : 0, Vertical ? movement.Y : 0);

    /// <summary>How far the content would leave the window's edges after a movement; zero while it covers the window.</summary>
    private Vector2 Overshoot(Vector2 movement)
    {
        var min = ContentMin + movement;
        var room = Room;
        return Allowed(new Vector2(Beyond(min.X, room.X, keepsEnd: false), Beyond(min.Y, room.Y, keepsEnd: true)));
    }

    /// <summary>Content smaller than the window rests at the left or at the top.</summary>
    private static float Beyond(float min, float room, bool keepsEnd)
    {
        var (lowest, highest) = room > 0 ? (-room, 0) : keepsEnd ? (-room, -room) : (0, 0);
        return min < lowest ? min - lowest : min > highest ? min - highest : 0;
    }

    /// <summary>
    /// Whoever says where the content shall be wants neither the rest of the wheel's turn nor that it glides on from there. A finger that drags it
    /// meanwhile goes on from the new place.
    /// </summary>
    private void PlaceAt(Vector2 offset)
    {
        StopMovement();
        _start += offset - Offset;
        MoveTo(offset);
    }

    private void MoveTo(Vector2 offset)
    {
        if (offset != Offset)
        {
            Content.AnchoredPosition = offset;
            Changed.Invoke(NormalizedPosition);
        }
    }
}
