using System.Numerics;
using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>A title and a message. The banner stays for as long as a finger holds it.</summary>
public sealed partial class BannerNotificationComponentBlock : NotificationComponentBlock
{
    [Authored] private TextComponentBlock _title;
    [Authored] private TextComponentBlock _message;
    [Authored] private UIHoldableButton _button;

    /// <summary>Its edges stay between these, so that the counters above can be read: players look there when they have won something.</summary>
    [Authored] private float _highest;
    [Authored] private float _lowest;

    /// <summary>Whether it has found its place on a screen that had come to rest.</summary>
    private bool _isPlaced;

    /// <summary>Where it comes to rest, on the stage.</summary>
    public Rect Place { get; private set; }

    public void OnShow(string title, string message)
    {
        _title.Show(title);
        _message.Show(message);
        _message.GameObject.Active = message.Length > 0;
        _button.OnHoldEnterEvent = () => ToggleCanClose(false);
        _button.OnHoldExitEvent = () => ToggleCanClose(true);
        OnShow();
        Arrange();
    }

    public void AddOnPressAction(Action action) => _button.Click.AddListener(action);

    public void ToggleCanClose(bool toggle) => _canClose = toggle;

    protected override void OnFrame()
    {
        if (!_isPlaced && ApplicationFacade.GetModel<KelvarNavigationModel>().NavigationQueue.Count == 0)
        {
            _isPlaced = true;
            Arrange();
        }
    }

    /// <summary>Where it hides the least of the screen as it is now.</summary>
    private void Arrange()
    {
        Place = default;
        var (size, sight) = (_button.Transform.Size, new ClearSight());
        foreach (var note in ApplicationFacade.GetModel<FloatingNotificationModel>().NotificationRoot?.GetComponentsInChildren<FloatingNotification>() ?? [])
        {
            sight.KeepFree(note.Place, ClearSight.WeightOfPaper);
        }

        Place = sight.FindPlace(new Rect(new Vector2(-size.X / 2, _highest - size.Y), size), _lowest, _highest);
        Transform.AnchoredPosition = new Vector2(0, Place.Max.Y);
    }

    /// <summary>The next banner that is shown here does something else when it is pressed.</summary>
    public override void ResetState()
    {
        base.ResetState();
        _isPlaced = false;
        _button.OnHoldEnterEvent = _button.OnHoldExitEvent = null;
        _button.Click.RemoveAllListeners();
    }
}
