/*
 * Gives the bottom bar one setter for each trait of its contextual button. The setters are
 * independent: taking the action away does not grey the button out, so a caller sets both.
 */
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The button of the bottom bar that belongs to the current screen.</summary>
public sealed partial class BottomBarContextualButton : Component
{
    [Authored] private Button _contextualButton;
    [Authored] private Label _contextualButtonLabel;
    [Authored] private ButtonFaceBlock _face;
    [Authored] private GameObject _upgradeArrow;

    public string ButtonLabel
    {
        set => _contextualButtonLabel.Text = value;
    }

    public void SetOnClickContextualAction(Action? action)
    {
        // The button outlives the screens that use it, so the last screen's action must go first,
        // or one click would run both.
        _contextualButton.Click.RemoveAllListeners();
        if (action != null)
        {
            _contextualButton.Click.AddListener(action);
        }
    }

    public void SetContextualButtonButtonInteractable(bool interactable) => _contextualButton.Interactable = interactable;

    public void SetContextualButtonColor(Color color) => _face.ShowWithColor(color);

    public void SetUpgradeArrowVisibility(bool visible) => _upgradeArrow.Active = visible;
}
