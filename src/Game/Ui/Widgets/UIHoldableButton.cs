using Kelvar.Engine;

namespace Kelvar;

/// <summary>Tells a tap from a long press, which is reported while the finger is still down.</summary>
public sealed partial class UIHoldableButton : Button
{
    private bool _isPressed;

    /// <summary>Where a press stands.</summary>
    public enum InteractiveState
    {
        Idle = 0,
        Pressed = 1,
        Held = 2,
    }

    public Action? OnHoldEnterEvent { get; set; }

    public Action? OnHoldExitEvent { get; set; }

    /// <summary>Whether it looks pressed like other buttons.</summary>
    [Authored]
    public bool AllowBaseBahavior { get; set; }

    public InteractiveState CurrentState =>
        IsHeld ? InteractiveState.Held : _isPressed ? InteractiveState.Pressed : InteractiveState.Idle;

    public void OnHoldEnter() => OnHoldEnterEvent?.Invoke();

    public void OnHoldExit() => OnHoldExitEvent?.Invoke();

    /// <summary>Forgets a press, such as when the button goes back to a pool.</summary>
    public void ResetInteraction()
    {
        _isPressed = false;
        EndHold();
    }

    public override void OnPointerDown(PointerEvent pointer)
    {
        _isPressed = Interactable;
        base.OnPointerDown(pointer);
    }

    public override void OnPointerUp(PointerEvent pointer)
    {
        _isPressed = false;
        base.OnPointerUp(pointer);
    }

    public override void OnPointerExit(PointerEvent pointer)
    {
        _isPressed = false;
        base.OnPointerExit(pointer);
    }

    protected override void OnCreated()
    {
        HoldEnter.AddListener(OnHoldEnter);
        HoldExit.AddListener(OnHoldExit);
    }

    protected override void OnStateChanged(WidgetState state, bool instant) =>
        base.OnStateChanged(state == WidgetState.Pressed && !AllowBaseBahavior ? WidgetState.Normal : state, instant);
}
