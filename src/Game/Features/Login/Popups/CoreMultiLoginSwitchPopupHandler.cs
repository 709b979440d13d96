/*
 * Puts the logged-in account beside the one a sign-in has met, and lets the player switch or
 * cancel. SetInfo sorts the accounts by customer key and keeps the resolution to be used for a
 * switch. Switching does not resolve the conflict yet: it passes the remote account's details to
 * the confirmation popup, which sends the resolution. Cancelling resolves it at once.
 */
using Kelvar.Engine;
using OmbrelNet.Authentication;
using OmbrelNet.Localization;

namespace Kelvar;

/// <summary>Shows the two accounts between which a sign-in makes the player choose.</summary>
public sealed partial class CoreMultiLoginSwitchPopupHandler : LoginPopup
{
    [Authored] private Label _localSave;
    [Authored] private Label _localSupportKey;
    [Authored] private Label _remoteSave;
    [Authored] private Label _remoteSupportKey;

    /// <summary>
    /// Cancel until SetInfo supplies another, so an unfilled popup cannot ask for a switch.
    /// </summary>
    private ConflictResolution _resolution = ConflictResolution.Cancel;
    private AccountDetails? _remote;

    /// <param name="own">The customer key of the account that is logged in.</param>
    public void SetInfo(string own, IReadOnlyList<AccountDetails> accounts, ConflictResolution resolution)
    {
        _resolution = resolution;
        // Blanks all four labels first, so a side with no matching account shows nothing from an
        // earlier call.
        _localSave.Text = _localSupportKey.Text = _remoteSave.Text = _remoteSupportKey.Text = "";
        foreach (var account in accounts)
        {
            // With own "A" and accounts A and B, A fills the local side and B the remote one. If
            // several keys differ from own, the last in the list wins.
            if (account.CustomerKey == own)
            {
                WriteSave(account, _localSave, _localSupportKey);
            }
            else
            {
                _remote = account;
                WriteSave(account, _remoteSave, _remoteSupportKey);
            }
        }
    }

    /// <summary>
    /// The save description is taken from the label, so the confirmation repeats exactly what is
    /// displayed here.
    /// </summary>
    public void OnSwitchAccount() => LoginEvents.ShowMultiLoginConfirmationPopup.Invoke(
        true, new MultiLoginConfirmationDisplayInfo(_remote?.CustomerKey ?? "", _remoteSave.Text, _resolution));

    public void OnCancelConflict() => LoginEvents.ResolveConflict.Invoke(ConflictResolution.Cancel);

    private static void WriteSave(AccountDetails details, Label save, Label customerKey)
    {
        // Two lines, level above gamer id; the labels come straight before the values, so any
        // spacing must be in the localized texts.
        save.Text = $"{Localize("global_multilogin_level")}{details.PlayerLevel}\n{Localize("global_multilogin_gamerid")}{details.GamerId}";
        customerKey.Text = Localize("global_multilogin_customerkey") + details.CustomerKey;
    }

    private static string Localize(string key) => LocalizationManager.GetLocalizedValue(key);
}

/// <summary>What the player has to know before he gives an account up for another.</summary>
public sealed record MultiLoginConfirmationDisplayInfo(string CustomerKey, string SaveDescription, ConflictResolution Resolution);
