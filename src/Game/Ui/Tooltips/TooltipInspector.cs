using Kelvar.Engine;

namespace Kelvar;

/// <summary>Asks for a tooltip about what its element stands for, when the element is tapped or held.</summary>
public abstract class TooltipInspector<T> : Component where T : class
{
    private UIHoldableButton? _button;
    private T? _inspectRef;

    protected abstract bool TooltipOnClick { get; }

    protected abstract bool TooltipOnHold { get; }

    public void ReadyInspection(T data) => _inspectRef = data;

    public void ResetInspector() => _inspectRef = null;

    /// <summary>The button on this element or below it; without one, the element becomes one.</summary>
    public UIHoldableButton GetButton() =>
        GetComponentInChildren<UIHoldableButton>(includeInactive: true) ?? GameObject.AddComponent<UIHoldableButton>();

    public void OnToolTipTriggered()
    {
        if (_inspectRef != null)
        {
            Inspect(_inspectRef);
        }
    }

    protected abstract void Inspect(T data);

    protected override void OnEnabled()
    {
        _button = GetButton();
        if (TooltipOnHold)
        {
            _button.OnHoldEnterEvent += OnToolTipTriggered;
        }

        if (TooltipOnClick)
        {
            _button.Click.AddListener(OnToolTipTriggered);
        }
    }

    protected override void OnDisabled()
    {
        _button!.OnHoldEnterEvent -= OnToolTipTriggered;
        _button.Click.RemoveListener(OnToolTipTriggered);
    }
}
