/*
 * Shows the two input fields, the warning, the spinner and the button of the invitation popup. It
 * decides nothing itself: Show hands InviteMemberController delegates that change these blocks,
 * and connects the callbacks it gets back to the inputs and the button.
 */
using Kelvar.Engine;
using Social;

namespace Kelvar;

public sealed class InviteMemberPopupHandler : SocialPopupHandler<InviteMemberPopupView, InviteMemberBindings, InviteMemberParameters>;

/// <summary>Asks for a player's name and the digits behind it.</summary>
public sealed partial class InviteMemberPopupView : SocialPopupViewBase, ISocialPopupView<InviteMemberBindings, InviteMemberParameters>
{
    [Authored] private InputComponentBlock _nameInput;
    [Authored] private InputComponentBlock _tagInput;
    [Authored] private TextComponentBlock _warning;
    [Authored] private ObjectComponentBlock _spinner;
    [Authored] private ConfirmationButtonBlock _confirmationButton;

    public void Show(Func<InviteMemberBindings, InviteMemberParameters> initializationCallback, Action close)
    {
        // The controller already uses the bindings during this call, to hide the warning and set
        // the button, so they must work before the fields are shown.
        var parameters = initializationCallback(new(
            SetAlias: text => _nameInput.InputContent = text,
            SetTag: text => _tagInput.InputContent = text,
            EnableConfirm: isOn => _confirmationButton.Interactable = isOn,
            ShowWarning,
            EnableSpinner: isOn => _spinner.GameObject.Active = isOn,
            close));
        _confirmationButton.ShowButton(new(parameters.OnConfirm, GuildLocalizationKey.InviteGuildButton, WhyNot: "guild_invite_incomplete"));
        // Overrides whatever the callback set. From here the first change in either field decides
        // through the controller's check.
        _confirmationButton.Interactable = false;
        _nameInput.DefaultLocalizedText = GuildLocalizationKey.NameTitle;
        _nameInput.Show();
        _tagInput.Show();
        _nameInput.AddListenerInputChanged(parameters.OnAliasChanged);
        _tagInput.AddListenerInputChanged(parameters.OnTagChanged);
        _tagInput.AddListenerSubmit(_ =>
        {
            // Submitting calls OnConfirm directly, past the button, so an incomplete id has to be
            // stopped here.
            if (_confirmationButton.Interactable)
            {
                parameters.OnConfirm();
            }
        });
    }

    protected override ComponentBlockBase[] GetBlocks() => [_nameInput, _tagInput, _warning, _spinner, _confirmationButton];

    private void ShowWarning(string? key)
    {
        // Clears the earlier text first, so a null key simply leaves the warning hidden.
        _warning.HideAndReset();
        if (key != null)
        {
            _warning.ShowWithLocalization(key);
        }
    }
}
