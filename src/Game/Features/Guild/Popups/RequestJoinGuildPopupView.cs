/*
 * Asks the player to confirm joining a guild, in words that depend on whether the guild is open.
 * Show hands the controller its bindings, gets back IsOpen and the two answers, and puts them on
 * the buttons. The controller then uses EnableSpinner around its request.
 */
using Kelvar.Engine;
using Social;

namespace Kelvar;

public sealed class RequestJoinGuildPopupHandler : SocialPopupHandler<RequestJoinGuildPopupView, RequestJoinGuildBindings, RequestJoinGuildParameters>;

/// <summary>The question before joining a guild.</summary>
public sealed partial class RequestJoinGuildPopupView : SocialPopupViewBase, ISocialPopupView<RequestJoinGuildBindings, RequestJoinGuildParameters>
{
    [Authored] private TextComponentBlock _message;
    [Authored] private ObjectComponentBlock _spinner;
    [Authored] private YesNoButtonBlock _yesNoButton;

    public void Show(Func<RequestJoinGuildBindings, RequestJoinGuildParameters> initializationCallback, Action close)
    {
        var parameters = initializationCallback(new(EnableSpinner, close));
        // An open guild is joined at once and a closed one is only applied to, so message and
        // buttons change together.
        var (message, yes, no) = parameters.IsOpen
            ? ("guild_join_open", "global_guild_join_button", "global_cancel_btn")
            : (GuildLocalizationKey.RequestJoinDescription, GuildLocalizationKey.RequestJoinYes, GuildLocalizationKey.RequestJoinNo);
        _message.ShowWithLocalization(message);
        _yesNoButton.ShowButtons(new(parameters.OnConfirm, yes), new(parameters.OnCancel, no));
        EnableSpinner(false);
    }

    protected override ComponentBlockBase[] GetBlocks() => [_message, _spinner, _yesNoButton];

    /// <summary>
    /// Buttons and spinner are opposites: during the wait neither yes nor no can be pressed, and
    /// when it ends without closing the popup the player can try again.
    /// </summary>
    private void EnableSpinner(bool isWaiting) => (_yesNoButton.Interactable, _spinner.GameObject.Active) = (!isWaiting, isWaiting);
}
