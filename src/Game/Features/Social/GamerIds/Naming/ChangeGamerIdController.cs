/*
 * Keeps the typed name in _input, cleaned at every change, and writes it back to the field when
 * cleaning altered it. The popup calls OnCreateUi when it opens, OnPlayerInputChanged while the
 * player types and OnConfirm at the end, from where the base class sends the name.
 */
using OmbrelNet.GameServer;

namespace Social.GamerId;

/// <summary>Lets the player type a name, and takes out what a name can't hold while it is typed.</summary>
public sealed class ChangeGamerIdController : ChangeGamerIdBaseController
{
    private ChangeGamerIdBindings _bindings = null!;
    private string _input = "";

    public ChangeGamerIdController(SocialManager socialManager) : base(socialManager) =>
        Connections.Connect(socialManager.GetEventBus<GamerIdViewEventBus>().ShowChangeView, OnOpenView);

    protected override ChangeGamerIdBaseBindings Bindings => _bindings;

    protected override void NewName()
    {
        _bindings.SetInput(_input = "");
        _bindings.EnableConfirm(true);
    }

    private static string Correct(string before, string input) => SocialUtil.FitChange(before, string.Concat(input.Where(char.IsAsciiLetterOrDigit)), GamerIdModel.MaxAliasLength);

    private void OnOpenView(ChangeGamerIdContext context)
    {
        Context = context;
        Manager.Navigation.ShowChangeGamerIdView(context, OnCreateUi);
    }

    private ChangeGamerIdParameters OnCreateUi(ChangeGamerIdBindings bindings)
    {
        _bindings = bindings;
        // A rename starts empty. Otherwise the suggested name goes through the same cleaning as
        // typed text, since it may hold spaces or other signs.
        _input = Context == ChangeGamerIdContext.Rename ? "" : Correct("", GamerIdModel.Autofill());
        OnViewCreated();
        return new()
        {
            DefaultInputText = _input,
            DefaultInputLocalizationKey = "gamerid_popup_change_default_input",
            OnInput = OnPlayerInputChanged,
            OnConfirm = OnConfirm,
            OnClose = OnCloseView,
            CanClose = CanClose,
            InputAutoFocus = true,
        };
    }

    private void OnPlayerInputChanged(string input)
    {
        _bindings.HideWarning();
        _bindings.EnableConfirm(true);
        _input = Correct(_input, input);
        if (_input != input)
        {
            // Writing the field comes back here first, with a text that is in order.
            _bindings.SetInput(_input);
            // Judges the raw input. ValidateAlias tests characters before length, so a text that
            // is too long and also holds a '!' gets the warning about characters.
            var isTooLong = GamerIdModel.ValidateAlias(input) == GamerIdValidationResult.TooLong;
            _bindings.ShowWarning(isTooLong ? "global_error_gamerid_too_long" : "global_error_gamerid_unsupported_char");
            // The warning and this line have to come after SetInput, whose nested call hides the
            // warning and enables the button.
            _bindings.EnableConfirm(false);
        }
    }

    private void OnConfirm()
    {
        // Only the lower limit is tested, as Correct deals with characters and the upper limit
        // while the player types.
        if (GamerIdModel.ValidateAlias(_input) == GamerIdValidationResult.TooShort)
        {
            _bindings.ShowWarning("global_error_gamerid_too_small");
        }
        else if (!Processing && !RefuseIfCurrent(_input))
        {
            OnSubmit(_input);
        }
    }
}
