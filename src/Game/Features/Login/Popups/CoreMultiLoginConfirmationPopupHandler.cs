/*
 * Shows the account the player is about to change to and sends the final decision over the login
 * event bus. SetInfo has to run first, because it fills the labels and keeps the resolution that
 * OnConfirm later sends. Neither button closes the popup directly; both only raise events.
 */
using Kelvar.Engine;
using OmbrelNet.Authentication;
using OmbrelNet.Localization;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Asks once more before the player changes to another account.</summary>
public sealed partial class CoreMultiLoginConfirmationPopupHandler : LoginPopup
{
    [Authored] private Label _saveDescription;
    [Authored] private Label _customerSupportKey;
    [Authored] private WarningComponentBlock _visitorWarning;

    private MultiLoginConfirmationDisplayInfo? _displayInfo;

    public void SetInfo(MultiLoginConfirmationDisplayInfo displayInfo)
    {
        _displayInfo = displayInfo;
        _saveDescription.Text = displayInfo.SaveDescription;
        _customerSupportKey.Text = LocalizationManager.GetLocalizedValue("global_multilogin_customerkey") + displayInfo.CustomerKey;
        _visitorWarning.Show(LocalizationManager.GetLocalizedValue("global_multilogin_visitor_warning"));
        // The warning appears for any change to the remote account, and otherwise only if the
        // known credentials are visitor-only; null credentials count as not visitor-only.
        _visitorWarning.GameObject.Active = displayInfo.Resolution == ConflictResolution.RemoteAccount
            || ApplicationFacade.GetService<CredentialManager>()!.KnownCredentials is { IsVisitorOnly: true };
    }

    /// <summary>
    /// Without a preceding SetInfo this resolves to Cancel, so no account change is requested by
    /// accident.
    /// </summary>
    public void OnConfirm() => LoginEvents.ResolveConflict.Invoke(_displayInfo?.Resolution ?? ConflictResolution.Cancel);

    /// <summary>
    /// Only asks for this popup to be hidden; the conflict itself stays unresolved.
    /// </summary>
    public void OnCancel() => LoginEvents.ShowMultiLoginConfirmationPopup.Invoke(false, null);
}
