/*
 * Presents the ways to log in, each with a button and a note on its last use. Offer is called once
 * per way; it picks the controls, wires the button to SetLoginMethod and reveals the group. The
 * login itself is left to the listeners of that event.
 */
using Kelvar.Engine;
using OmbrelNet.Localization;

namespace Kelvar;

/// <summary>Lets the player choose how to log in.</summary>
public sealed partial class CoreMultiLoginPopupHandler : LoginPopup
{
    [Authored] private ConfirmationButtonBlock _visitorButton;
    [Authored] private Label _visitorLastLoginInfo;
    [Authored] private ConfirmationButtonBlock _facebookButton;
    [Authored] private Label _facebookLastLoginInfo;
    [Authored] private ConfirmationButtonBlock _googlePlayButton;
    [Authored] private Label _googlePlayLastLoginInfo;

    /// <summary>Offers one way to log in.</summary>
    /// <param name="daysSinceLastLogin">None when it was never used on this device.</param>
    public void Offer(LoginType type, int? daysSinceLastLogin)
    {
        // A type without its own arm lands on the visitor's controls, though a press still sends
        // the type that was passed in.
        var (button, info, key) = type switch
        {
            LoginType.Facebook => (_facebookButton, _facebookLastLoginInfo, "global_multilogin_facebook"),
            LoginType.GooglePlay => (_googlePlayButton, _googlePlayLastLoginInfo, "global_multilogin_googleplay"),
            _ => (_visitorButton, _visitorLastLoginInfo, "global_multilogin_visitor"),
        };
        button.ShowButton(new(() => LoginEvents.SetLoginMethod.Invoke(type), key));
        // Activates the parent, not just the button. Nothing here deactivates it, so a way that is
        // not offered keeps its authored state.
        button.Transform.Parent!.GameObject.Active = true;
        // Zero days still shows the note; only null hides it.
        info.GameObject.Active = daysSinceLastLogin != null;
        if (daysSinceLastLogin is { } days)
        {
            // 0 and 1 use the singular text, 2 and above the plural.
            var text = days is 0 or 1 ? "global_multilogin_lastlogin_info" : "global_multilogin_lastlogin_info_plural";
            info.Text = Numbers.Fill(LocalizationManager.GetLocalizedValue(text), days);
        }
    }
}
