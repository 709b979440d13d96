using System.Collections;

namespace Kelvar.Engine;

/// <summary>
/// Reports a click for a tap, and a hold for a press that stays. A press that was reported as a hold gives no click;
/// neither does one that a scroll view takes over.
/// </summary>
[Element("button", typeof(Picture))]
public partial class Button : Widget, IPointerClickHandler
{
    /// <summary>In seconds. Who taps twice did what he wanted, even where the first tap switched the button off. So did who held it until then.</summary>
    private const double DoubleTapTime = 1;

    private Routine? _waitForHold;
    private double _clickedAt = double.NegativeInfinity;
    private bool _wasHeld;

    [Authored]
    public WidgetEvent Click { get; } = new();

    /// <summary>It was tapped while it can't be used: the moment to say why.</summary>
    [Authored]
    public WidgetEvent Refusal { get; } = new();

    /// <summary>The press has lasted <see cref="HoldTime"/>. Once a press, while the finger is still down.</summary>
    [Authored]
    public WidgetEvent HoldEnter { get; } = new();

    [Authored]
    public WidgetEvent HoldExit { get; } = new();

    /// <summary>Seconds of real time.</summary>
    [Authored]
    public float HoldTime { get; set; } = 0.25f;

    /// <summary>Clicks that follow sooner than this many seconds of real time after the last one are dropped.</summary>
    [Authored]
    public float Throttle { get; set; }

    /// <summary>It leaves the screen or window that it stands on.</summary>
    [Authored]
    public bool Closes { get; set; }

    public bool IsHeld { get; private set; }

    public override void OnPointerDown(PointerEvent pointer)
    {
        base.OnPointerDown(pointer);
        _wasHeld = false;
        if (Interactable && HoldEnter.HasListeners)
        {
            _waitForHold?.Stop();
            _waitForHold = StartRoutine(WaitForHold());
        }
    }

    public override void OnPointerUp(PointerEvent pointer)
    {
        base.OnPointerUp(pointer);
        EndHold();
    }

    public override void OnPointerExit(PointerEvent pointer)
    {
        base.OnPointerExit(pointer);
        EndHold();
    }

    public virtual void OnPointerClick(PointerEvent pointer)
    {
        var now = FrameTime.RealtimeSinceStartup;
        if (Interactable && !_wasHeld && now - _clickedAt >= Throttle)
        {
            _clickedAt = now;
            SoundClick();
            Click.Invoke();
        }
        else if (!Interactable && !_wasHeld && now - _clickedAt > DoubleTapTime)
        {
            SoundRefusal();
            Refusal.Invoke();
        }
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        EndHold();
    }

    private IEnumerator WaitForHold()
    {
        yield return new WaitForSecondsRealtime(HoldTime);
        IsHeld = _wasHeld = true;
        HoldEnter.Invoke();
    }

    /// <summary>Forgets the press: it gives no hold any more, and one that was reported ends.</summary>
    protected void EndHold()
    {
        _waitForHold?.Stop();
        if (IsHeld)
        {
            IsHeld = false;
            HoldExit.Invoke();
        }
    }
}
