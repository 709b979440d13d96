using System.Numerics;
using System.Reflection;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The button of the bottom bar that belongs to the current screen, and the one that sorts its list.</summary>
public sealed partial class BottomBarContextualButton : Component
{
    [Authored] private Button _contextualButton;
    [Authored] private Button? _sortButton;
    [Authored] private Label _contextualButtonLabel;
    [Authored] private ButtonFaceBlock _face;
    [Authored] private Picture _upgradeArrow;
    [Authored] private Material _restingMaterial;
    [Authored] private Label _obstacle;
    [Authored] private TimerComponent _obstacleTimer;

    private MethodInfo? _deed;

    public string ButtonLabel
    {
        set => _contextualButtonLabel.Text = value;
    }

    public void SetOnClickContextualAction(Action? action, double secondsToLook)
    {
        // Screens renew their buttons often, and from one to the next it may turn from a way out into a price.
        if (action?.Method != _deed)
        {
            _deed = action?.Method;
            _contextualButton.Renew(secondsToLook);
        }

        SetAction(_contextualButton, action);
    }

    public void SetReason(string? key) => _contextualButton.SetReason(key);

    public void SetOnClickSortAction(Action? action) => SetAction(_sortButton, action);

    public void SetContextualButtonButtonInteractable(bool interactable) => _contextualButton.Interactable = interactable;

    public void SetContextualButtonColor(Color color) => _face.ShowWithColor(color);

    public void SetUpgradeArrowVisibility(bool visible) => _upgradeArrow.GameObject.Active = visible;

    /// <summary>Beside the button stands what has to pass first, and its arrow rests like those of the village.</summary>
    public void SetObstacle(UpgradeObstacle? obstacle)
    {
        _upgradeArrow.Material = obstacle == null ? null : _restingMaterial;
        _obstacleTimer.SetTime(obstacle?.Seconds ?? 0, TimerComponent.JustGo, obstacle?.Text ?? "");
        if (obstacle is { Seconds: 0 })
        {
            _obstacle.Text = obstacle.Text;
            _obstacle.GameObject.Active = true;
        }
    }

    /// <summary>What is said beside the button stands next to it, or before the one that sorts.</summary>
    public void MakeRoomForSorting(bool hasSorting) =>
        _obstacle.Transform.AnchoredPosition = new Vector2(hasSorting ? -548 : -420, _obstacle.Transform.AnchoredPosition.Y);

    private static void SetAction(Button? button, Action? action)
    {
        button?.Click.RemoveAllListeners();
        if (action != null)
        {
            button?.Click.AddListener(action);
        }
    }
}
