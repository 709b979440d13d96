/*
 * Shows the popup for a guild search and leaves the search itself to whoever supplies the
 * callback. Show hands out bindings for the warning, the spinner and closing, and gets back what
 * typing and confirming should run. While the spinner is on, input and button are locked, so no
 * second search can be sent from them.
 */
using Kelvar.Engine;
using Social;

namespace Kelvar;

public sealed class FindGuildPopupHandler : SocialPopupHandler<FindGuildPopupView, FindGuildBindings, FindGuildParameters>;

/// <summary>Asks for the name of a guild.</summary>
public sealed partial class FindGuildPopupView : SocialPopupViewBase, ISocialPopupView<FindGuildBindings, FindGuildParameters>
{
    [Authored] private InputComponentBlock _aliasInput;
    [Authored] private TextComponentBlock _warning;
    [Authored] private ObjectComponentBlock _spinner;
    [Authored] private ConfirmationButtonBlock _confirmationButton;

    public void Show(Func<FindGuildBindings, FindGuildParameters> initializationCallback, Action close)
    {
        // The handler is captured so that an answer arriving after this popup was dismissed, or
        // after another handler took over the view, finds IsOpen false.
        var handler = CurrentHandler;
        var parameters = initializationCallback(new(_warning.ShowWithLocalization, EnableSpinner, () => handler is { IsDismissed: false } && CurrentHandler == handler, close));
        _aliasInput.DefaultLocalizedText = "guild_search_hint";
        _aliasInput.Show();
        _aliasInput.AddListenerInputChanged(parameters.OnAliasChanged);
        _aliasInput.AddListenerSubmit(_ => parameters.OnConfirm());
        _confirmationButton.ShowButton(new(parameters.OnConfirm, "global_ok"));
        EnableSpinner(false);
    }

    protected override ComponentBlockBase[] GetBlocks() => [_aliasInput, _warning, _spinner, _confirmationButton];

    private void EnableSpinner(bool isWaiting) => (_aliasInput.Interactable, _confirmationButton.Interactable, _spinner.GameObject.Active) = (!isWaiting, !isWaiting, isWaiting);
}
