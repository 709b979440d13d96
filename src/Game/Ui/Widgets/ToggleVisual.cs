/*
 * Sets both objects once at creation and again on each change of the toggle, without which
 * creation throws.
 */
using Kelvar.Engine;

namespace Kelvar;

/// <summary>Shows one of two objects, as the toggle beside it stands.</summary>
public sealed partial class ToggleVisual : Component
{
    [Authored] private GameObject _on;
    [Authored] private GameObject? _off;

    public void SetState(bool isOn)
    {
        _on.Active = isOn;
        _off?.Active = !isOn;
    }

    protected override void OnCreated()
    {
        var toggle = GetComponent<Toggle>() ?? throw new InvalidOperationException($"{this} stands beside no toggle.");
        // Applies the state that the toggle already has, without waiting for a change.
        SetState(toggle.IsOn);
        toggle.Changed.AddListener(SetState);
    }
}
