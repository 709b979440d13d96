/*
 * Draws a bottom bar tab and wires its click. SetAction derives everything from whether there is
 * an action: without one the tab takes no clicks and is dimmed, while the highlight is set apart
 * from it through IsCurrent.
 */
using Kelvar.Engine;

namespace Kelvar;

/// <summary>A tab of the bottom bar. One that leads nowhere yet is dimmed.</summary>
public sealed partial class BottomBarTab : Component
{
    private const float Dimmed = 0.55f;

    [Authored] private Button _button;
    [Authored] private GameObject _highlight;
    [Authored] private Picture _icon;
    [Authored] private Label _label;
    [Authored] private Material _dimmedMaterial;

    public bool IsCurrent
    {
        set => _highlight.Active = value;
    }

    public void SetAction(Action? action)
    {
        _button.Click.RemoveAllListeners();
        _button.Interactable = action != null;
        _icon.Material = action == null ? _dimmedMaterial : null;
        // Only the alpha changes here, so the icon keeps its tint; the label goes back to white.
        _icon.Color = _icon.Color.WithAlpha(action == null ? Dimmed : 1);
        _label.Color = Color.White.WithAlpha(action == null ? Dimmed : 1);
        if (action != null)
        {
            _button.Click.AddListener(action);
        }
    }
}
