/*
 * Shows the drawn name with buttons to confirm, reroll and close, and leaves the drawing to its
 * controller. Show passes actions that change the blocks and gets the button callbacks back. The
 * tutorial popup adds no code of its own and is only a type to tell it apart.
 */
using Kelvar.Engine;
using Social.GamerId;

namespace Kelvar;

/// <summary>The player draws a name of two words.</summary>
public partial class ChangeGamerIdCoppaPopupView : SocialPopupViewBase, ISocialPopupView<ChangeGamerIdCoppaBindings, ChangeGamerIdCoppaParameters>
{
    private const string RerollLocalizationKey = "gamerid_popup_changecoppa_reroll_button";

    [Authored] private TitleComponentBlock _title;
    [Authored] private TextComponentBlock _name;
    [Authored] private ObjectComponentBlock _spinner;
    [Authored] private ConfirmationButtonBlock _confirmationButton;
    [Authored] private ButtonGroup _rerollButton;
    [Authored] private GameObject _closeButton;

    public void Show(Func<ChangeGamerIdCoppaBindings, ChangeGamerIdCoppaParameters> initializationCallback, Action close)
    {
        // Comes before the callback, which already sets whether this button can be pressed; a
        // later reset could undo that.
        _rerollButton.ResetState();
        // The controller uses these actions before it returns, to show the first name and turn the
        // spinner off, so they can't rely on parameters. The spinner and the reroll button are
        // opposites: no new name can be drawn while one is being sent.
        var parameters = initializationCallback(new()
        {
            SetName = (adjective, noun) => _name.Show(adjective + noun),
            EnableSpinner = isEnabled => (_spinner.GameObject.Active, _rerollButton.Button.Interactable) = (isEnabled, !isEnabled),
            EnableConfirm = isEnabled => _confirmationButton.Interactable = isEnabled,
            ShowCloseButton = isShown => _closeButton.Active = isShown,
            Close = close,
        });
        _confirmationButton.ShowButton(new(parameters.OnConfirm, ChangeGamerIdPopupView.SubmitLocalizationKey));
        _rerollButton.Text.ShowWithLocalization(RerollLocalizationKey);
        _rerollButton.Button.Click.AddListener(parameters.OnReroll);
    }

    /// <summary>
    /// The reroll button isn't listed here; Show resets it itself.
    /// </summary>
    protected override ComponentBlockBase[] GetBlocks() => [_title, _name, _spinner, _confirmationButton];

    protected override void Init() => _title.ShowWithLocalization(ChangeGamerIdPopupView.TitleLocalizationKey);
}

/// <summary>The same where a feature needs a name, and one of the villagers asks for it.</summary>
public sealed class ChangeGamerIdCoppaTutorialPopupView : ChangeGamerIdCoppaPopupView;
