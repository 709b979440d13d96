using System.Numerics;

namespace Kelvar.Engine;

/// <summary>What all controls have in common: they can be switched off, and show whether the pointer is over them or presses them.</summary>
public abstract partial class Widget : Component, IPointerEnterHandler, IPointerExitHandler, IPointerDownHandler, IPointerUpHandler
{
    /// <summary>A control was clicked that has a sound. The program decides whether and how it is heard.</summary>
    public static event Action<SoundClip>? Sounded;

    /// <summary>A control was clicked that would have a sound, but shows that it is switched off.</summary>
    public static event Action? Refused;

    private double _seenAt = double.NegativeInfinity;
    private double _expectedFrom = double.NegativeInfinity;
    private int _lastFrame = -1;
    private bool _isOver;
    private bool _isPressed;
    private bool _isDown;

    /// <summary>Whether it can be used. Otherwise it shows its disabled look and ignores the pointer.</summary>
    [Authored]
    public bool Interactable
    {
        get;
        set
        {
            field = value;
            Refresh(instant: false);
        }
    } = true;

    /// <summary>The graphic that shows the state. None takes the one on the same object.</summary>
    [Authored]
    public Graphic? TargetGraphic { get; set; }

    [Authored]
    public WidgetTransition Transition { get; set; }

    [Authored]
    public ColorBlock Colors { get; set; } = new();

    /// <summary>A drawing for the pressed state, whose face lies deeper. Without one the graphic is tinted.</summary>
    [Authored]
    public Sprite? PressedArt { get; set; }

    /// <summary>A drawing for the disabled state. Without one the graphic is tinted.</summary>
    [Authored]
    public Sprite? DisabledArt { get; set; }

    /// <summary>How far the content sinks with the pressed drawing, in stage units.</summary>
    [Authored]
    public float PressedDepth { get; set; } = 12;

    /// <summary>What a click sounds like, as far as somebody plays it: see <see cref="Sounded"/>.</summary>
    [Authored]
    public SoundClip? ClickSound { get; set; }

    public WidgetState State =>
        !Interactable ? WidgetState.Disabled
        : _isPressed && (_isOver || HoldsOn) ? WidgetState.Pressed
        : _isOver ? WidgetState.Highlighted
        : WidgetState.Normal;

    /// <summary>When it came, or began to do what it does, by <see cref="FrameTime.WatchedTime"/>.</summary>
    public double ShownAt { get; private set; } = double.NegativeInfinity;

    /// <summary>For how many seconds the player could see it there, and doing the same.</summary>
    public double Age => FrameTime.WatchedTime - ShownAt;

    /// <summary>For how many seconds even somebody has had it before his eyes who goes on clicking in one place.</summary>
    public double SeenFor => FrameTime.WatchedTime - _seenAt;

    /// <summary>Whether it does something else than before that should be looked at first.</summary>
    public bool WantsLook => _seenAt > ShownAt;

    /// <summary>All that is part of a thing does something else from now on.</summary>
    /// <param name="secondsToLook"><inheritdoc cref="Renew" path="/param[@name='secondsToLook']"/></param>
    /// <param name="isUnasked"><inheritdoc cref="Renew" path="/param[@name='isUnasked']"/></param>
    public static void RenewAll(GameObject thing, double secondsToLook = 0, bool isUnasked = false) =>
        thing.GetComponentsInChildren<Widget>(includeInactive: true).ForEach(widget => widget.Renew(secondsToLook, isUnasked));

    /// <summary>It does something else from now on. What is hidden and shown again meanwhile leaves nobody less time to look.</summary>
    /// <param name="secondsToLook">What somebody who goes on clicking in one place needs until he sees it.</param>
    /// <param name="isUnasked">It has come by itself, so that everybody needs that time, wherever he clicks.</param>
    public void Renew(double secondsToLook = 0, bool isUnasked = false)
    {
        _seenAt = Math.Max(_seenAt, FrameTime.WatchedTime + secondsToLook);
        _expectedFrom = isUnasked ? _seenAt : _expectedFrom;
        ShownAt = Math.Max(_expectedFrom, FrameTime.WatchedTime);
    }

    public virtual void OnPointerEnter(PointerEvent pointer)
    {
        _isOver = true;
        Refresh(instant: false);
    }

    public virtual void OnPointerExit(PointerEvent pointer)
    {
        _isOver = false;
        Refresh(instant: false);
    }

    public virtual void OnPointerDown(PointerEvent pointer)
    {
        _isPressed = Interactable;
        Refresh(instant: false);
    }

    public virtual void OnPointerUp(PointerEvent pointer)
    {
        _isPressed = false;
        Refresh(instant: false);
    }

    /// <summary>Whether it stays pressed while the finger is beside it. Where letting go there does nothing, it rises, and says so.</summary>
    protected virtual bool HoldsOn => false;

    protected void SoundClick()
    {
        if (ClickSound is not null)
        {
            Sounded?.Invoke(ClickSound);
        }
    }

    protected void SoundRefusal()
    {
        if (ClickSound is not null && Transition != WidgetTransition.None)
        {
            Refused?.Invoke();
        }
    }

    /// <summary>Shows a state. By default the target graphic changes its drawing, or its tint where there is no drawing for the state.</summary>
    protected virtual void OnStateChanged(WidgetState state, bool instant)
    {
        if (Transition == WidgetTransition.None || (TargetGraphic ?? GetComponent<Graphic>()) is not { } graphic)
        {
            return;
        }

        var art = state switch { WidgetState.Pressed => PressedArt, WidgetState.Disabled => DisabledArt, _ => null };
        var tint = art is null ? Colors.Of(state) * new Color(Colors.Multiplier, Colors.Multiplier, Colors.Multiplier) : Color.White;
        graphic.FadeTint(tint, instant ? 0 : Colors.FadeDuration);
        if (graphic is Picture picture)
        {
            picture.StateArt = art;
            Sink(state == WidgetState.Pressed && art is not null, instant);
        }
    }

    private void Sink(bool isDown, bool instant)
    {
        if (isDown == _isDown)
        {
            return;
        }

        _isDown = isDown;
        Transform.ContentShift = new Vector2(0, isDown ? -PressedDepth : 0);
        if (instant)
        {
            Transform.Squash = Vector2.One;
        }
        else if (isDown)
        {
            Spring.Press(Transform);
        }
        else
        {
            Spring.Release(Transform);
        }
    }

    /// <summary>Many a screen that has news hides everything, and shows at once again what still holds. For the player that has never gone.</summary>
    protected override void OnEnabled()
    {
        if (_lastFrame != FrameTime.FrameCount)
        {
            Renew();
        }

        Refresh(instant: true);
    }

    protected override void OnDisabled()
    {
        _lastFrame = FrameTime.FrameCount;
        _isOver = _isPressed = false;
    }

    private void Refresh(bool instant)
    {
        if (Running)
        {
            OnStateChanged(State, instant);
        }
    }
}
