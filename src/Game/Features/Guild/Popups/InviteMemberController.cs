/*
 * Runs the popup that invites a player by name and digits. OnCreateUi receives the view's bindings
 * and returns the callbacks for typing and confirming. Each edit is cleaned, written back to its
 * field and then checked, which sets the warning and the confirm button. OnConfirm sends the
 * invitation through the manager, and its answer closes the popup or shows an error in it.
 */
using OmbrelNet.GameServer;
using Social.GamerId;
using InviteCode = OmbrelNet.WebServices.SendGuildInviteByGamerIdResponse.FailureReasonCode;

namespace Social;

/// <param name="ShowWarning">Takes the key of a text; none hides it.</param>
public sealed record InviteMemberBindings(
    Action<string> SetAlias, Action<string> SetTag, Action<bool> EnableConfirm, Action<string?> ShowWarning, Action<bool> EnableSpinner, Action Close);

public sealed record InviteMemberParameters(Action<string> OnAliasChanged, Action<string> OnTagChanged, Action OnConfirm);

/// <summary>Invites the player whose name and digits are typed into a popup.</summary>
public sealed class InviteMemberController : GuildController
{
    /// <summary>
    /// Belongs to the popup opened last; OnCreateUi replaces it each time.
    /// </summary>
    private InviteMemberBindings _bindings = null!;
    private string _alias = "";
    private string _tag = "";

    public InviteMemberController(SocialManager socialManager) : base(socialManager) =>
        Connections.Connect(Views.ShowInviteMemberView, () => Manager.Navigation.ShowInviteMemberView(OnCreateUi));

    private string GamerId => $"{_alias}{PublicGamerInfo.TagSeparator}{_tag}";

    private InviteMemberParameters OnCreateUi(InviteMemberBindings bindings)
    {
        _bindings = bindings;
        _alias = "";
        _tag = "";
        Check(null);
        return new(OnAliasChanged, OnTagChanged, OnConfirm);
    }

    /// <summary>Setting a field brings the cleaned text here once more, so the warning comes after it.</summary>
    private void OnAliasChanged(string text)
    {
        // The field gets the cleaned text, but the check below looks at the raw one. From "Bob!"
        // the filter keeps "Bob", while ValidateAlias still sees "Bob!" and can warn about it.
        _bindings.SetAlias(_alias = SocialUtil.FitChange(_alias, string.Concat(text.Where(char.IsAsciiLetterOrDigit)), GamerIdModel.MaxAliasLength));
        Check(GamerIdModel.ValidateAlias(text) switch
        {
            GamerIdValidationResult.InvalidCharacters => "global_error_gamerid_unsupported_char",
            GamerIdValidationResult.TooLong => "global_error_gamerid_too_long",
            _ => null,
        });
    }

    private void OnTagChanged(string text)
    {
        _bindings.SetTag(_tag = SocialUtil.FitChange(_tag, string.Concat(text.Where(char.IsAsciiDigit)), GamerIdModel.TagLength));
        // ValidateTag returns its finding as an exception object, matched here by type. Any other
        // finding shows no warning, though the confirm button may still stay off.
        Check(GamerIdModel.ValidateTag(text) switch
        {
            TagInvalidCharsException => GuildLocalizationKey.ErrorUnsupportedChar,
            TagTooLongException => GuildLocalizationKey.ErrorTagSize,
            _ => null,
        });
    }

    private void Check(string? warning)
    {
        _bindings.ShowWarning(warning);
        // Depends on both fields together, so one without a warning doesn't enable it alone.
        _bindings.EnableConfirm(GamerIdModel.ValidateGamerId(GamerId) == null);
    }

    private void OnConfirm()
    {
        // Copied because typing or reopening the popup changes the fields before the answer comes.
        var (gamerId, asked) = (GamerId, _bindings);
        asked.EnableSpinner(true);
        asked.EnableConfirm(false);
        Manager.InviteMember(gamerId, _ => OnDone(gamerId, asked), code => OnError(code, asked));
    }

    /// <param name="asked">The popup that waits for it. The player may be typing into another by now.</param>
    private void OnDone(string gamerId, InviteMemberBindings asked)
    {
        asked.Close();
        Manager.ShowInviteConfirmation(gamerId);
    }

    private void OnError(InviteCode? code, InviteMemberBindings asked)
    {
        // An error for an earlier popup must not touch the current one. The bindings are a record,
        // so their delegates are compared one by one, and those made by another view instance
        // differ.
        if (asked != _bindings)
        {
            return;
        }

        _bindings.EnableSpinner(false);
        // The popup is of no use without a guild, so it closes and the player is offered a refresh
        // instead of a warning.
        if (code == InviteCode.NotInGuild)
        {
            _bindings.Close();
            Manager.ShowRefreshPopup();
            return;
        }

        // Besides showing the warning, Check turns the confirm button, which OnConfirm disabled,
        // on again if the id is still valid. A missing code gives the generic error.
        Check(code switch
        {
            InviteCode.OtherPlayerLimit => GuildLocalizationKey.PlayerLimitReached,
            InviteCode.AlreadyExist => GuildLocalizationKey.InvitationAlreadyExists,
            InviteCode.GamerIdNotFound or InviteCode.BadGamerId => GuildLocalizationKey.PlayerNotFound,
            _ => GuildLocalizationKey.ErrorGeneric,
        });
    }
}
