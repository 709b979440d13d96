using Kelvar.Engine;

namespace Kelvar;

/// <summary>Lets the player ask what something is, by a tap or a hold.</summary>
public sealed partial class ResourceInspector : Component
{
    private Action? _onInspectAction;
    private UIHoldableButton? _button;

    /// <summary>The button on this object or below it; without one, this object becomes one.</summary>
    public UIHoldableButton GetButton() =>
        GetComponentInChildren<UIHoldableButton>(includeInactive: true) ?? GameObject.AddComponent<UIHoldableButton>();

    public void ReadyInspection(Action onInspectAction) => _onInspectAction = onInspectAction;

    public void ResetInspector() => _onInspectAction = null;

    public void OnPress() => _onInspectAction?.Invoke();

    public void OnHoldEnter() => _onInspectAction?.Invoke();

    protected override void OnEnabled()
    {
        _button = GetButton();
        _button.OnHoldEnterEvent += OnHoldEnter;
        _button.Click.AddListener(OnPress);
    }

    protected override void OnDisabled()
    {
        _button!.OnHoldEnterEvent -= OnHoldEnter;
        _button.Click.RemoveListener(OnPress);
    }
}
