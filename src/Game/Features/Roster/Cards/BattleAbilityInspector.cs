using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Lets the player hold a card to learn more about what it stands for. A tap is the card's own, which tells the same where it has no other use.</summary>
public sealed class BattleAbilityInspector : Component
{
    private IInspectable? _inspectRef;
    private Action<IInspectable>? _onInspect;
    private UIHoldableButton? _button;

    public bool HasAnswer => _inspectRef != null && _onInspect != null;

    /// <summary>The button on this object or below it; without one, this object becomes one.</summary>
    public UIHoldableButton GetButton() =>
        _button ??= GetComponentInChildren<UIHoldableButton>(includeInactive: true) ?? GameObject.AddComponent<UIHoldableButton>();

    public void ReadyInspection(IInspectable? item, Action<IInspectable>? action) => (_inspectRef, _onInspect) = (item, action);

    public void ResetInspector() => ReadyInspection(null, null);

    public void OnHoldEnter()
    {
        if (!ApplicationFacade.GetEventBus<DraftBoxEventBus>().SetUiLocked.IsHeld && _inspectRef != null)
        {
            _onInspect?.Invoke(_inspectRef);
        }
    }

    protected override void OnEnabled() => GetButton().OnHoldEnterEvent += OnHoldEnter;

    protected override void OnDisabled() => GetButton().OnHoldEnterEvent -= OnHoldEnter;
}
