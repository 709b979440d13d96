using Kelvar.Engine;

namespace Kelvar;

/// <summary>A title and a message. The banner stays for as long as a finger holds it.</summary>
public sealed partial class BannerNotificationComponentBlock : NotificationComponentBlock
{
    [Authored] private TextComponentBlock _title;
    [Authored] private TextComponentBlock _message;
    [Authored] private UIHoldableButton _button;

    public void OnShow(string title, string message)
    {
        _title.Show(title);
        _message.Show(message);
        _message.GameObject.Active = message.Length > 0;
        _button.OnHoldEnterEvent = () => ToggleCanClose(false);
        _button.OnHoldExitEvent = () => ToggleCanClose(true);
        OnShow();
    }

    public void AddOnPressAction(Action action) => _button.Click.AddListener(action);

    public void ToggleCanClose(bool toggle) => _canClose = toggle;

    /// <summary>The next banner that is shown here does something else when it is pressed.</summary>
    public override void ResetState()
    {
        base.ResetState();
        _button.OnHoldEnterEvent = _button.OnHoldExitEvent = null;
        _button.Click.RemoveAllListeners();
    }
}
