/*
 * Lays out the form for typing a name and ties its widgets to a controller. Show hands over
 * bindings that act on the blocks and gets parameters back, from which the private Init fills the
 * field and attaches the listeners. From then on the controller steers the form through the
 * bindings and hears of the player through the parameters.
 */
using Kelvar.Engine;
using Social.GamerId;

namespace Kelvar;

/// <summary>The player types a name.</summary>
public partial class ChangeGamerIdPopupView : SocialPopupViewBase, ISocialPopupView<ChangeGamerIdBindings, ChangeGamerIdParameters>
{
    public const string TitleLocalizationKey = "gamerid_popup_change_title";
    public const string SubmitLocalizationKey = "gamerid_popup_change_send_button";

    [Authored] private TitleComponentBlock _title;
    [Authored] private InputComponentBlock _input;
    [Authored] private TextComponentBlock _message;
    [Authored] private ObjectComponentBlock _spinner;
    [Authored] private ConfirmationButtonBlock _confirmationButton;
    [Authored] private GameObject _close;

    /// <summary>
    /// The callback runs before Init does, so text that the controller sets through SetInput while
    /// it is being called is replaced by DefaultInputText.
    /// </summary>
    public void Show(Func<ChangeGamerIdBindings, ChangeGamerIdParameters> initializationCallback, Action close) => Init(initializationCallback(new()
    {
        SetInput = text => _input.InputContent = text,
        ShowWarning = _message.ShowWithLocalization,
        HideWarning = _message.HideAndReset,
        EnableSpinner = EnableSpinner,
        EnableConfirm = isEnabled => _confirmationButton.Interactable = isEnabled,
        ShowCloseButton = isShown => _close.Active = isShown,
        Close = close,
    }));

    protected override ComponentBlockBase[] GetBlocks() => [_title, _input, _message, _spinner, _confirmationButton];

    protected override void Init() => _title.ShowWithLocalization(TitleLocalizationKey);

    private void Init(ChangeGamerIdParameters parameters)
    {
        _input.DefaultLocalizedText = parameters.DefaultInputLocalizationKey;
        _input.Show();
        _input.InputContent = parameters.DefaultInputText;
        _input.AddListenerInputChanged(parameters.OnInput);
        _input.AddListenerSubmit(text =>
        {
            // Submitting from the field doesn't pass through the button or its Interactable flag,
            // so the length is checked here, and shorter text is ignored. OnConfirm takes no text:
            // the controller has to know it from OnInput.
            if (text.Length >= GamerIdModel.MinAliasLength)
            {
                parameters.OnConfirm();
            }
        });
        _confirmationButton.ShowButton(new(parameters.OnConfirm, SubmitLocalizationKey));
        if (parameters.InputAutoFocus)
        {
            _input.Focus();
        }
    }

    /// <summary>
    /// One flag drives both, in opposite directions: while the spinner turns, the field is locked.
    /// </summary>
    private void EnableSpinner(bool isEnabled) => (_spinner.GameObject.Active, _input.Interactable) = (isEnabled, !isEnabled);
}

/// <summary>The same where a feature needs a name, and one of the villagers asks for it.</summary>
public sealed class ChangeGamerIdTutorialPopupView : ChangeGamerIdPopupView;
