using Kelvar.Engine;
using OmbrelNet.Localization;

namespace Kelvar;

/// <summary>Tells the player that the boot gets no answer, and offers to try again or to quit.</summary>
public sealed partial class BootWaitPanel : Component
{
    [Authored] private Label _message;
    [Authored] private Label _retryText;
    [Authored] private Label _quitText;

    /// <summary>Shows the panel for a step that doesn't answer, and hides it when there is none.</summary>
    public void Show(string? waitingFor)
    {
        if (GameObject.Active == (waitingFor != null))
        {
            return;
        }

        GameObject.Active = waitingFor != null;
        if (waitingFor != null)
        {
            _message.Text = LocalizationManager.GetLocalizedValue("global_boot_waiting");
            _retryText.Text = LocalizationManager.GetLocalizedValue("global_boot_retry");
            _quitText.Text = LocalizationManager.GetLocalizedValue("global_boot_quit");
        }
    }

    public void OnRetry() => Startup.DoRebootstrap();

    public void OnQuit() => Stage.Current.Quit();
}
