/*
 * Connects a guild's profile on screen with the guild model and with the requests that its buttons
 * make. Either OnOpenView shows a view, whose callback leads to OnCreateUi; this stores the guild
 * and the bindings and subscribes to the guild. Each change then runs OnModelChanged, which asks
 * for missing member data and sets lists and buttons anew. One profile is followed at a time, and
 * OnCloseView ends that.
 */
using OmbrelNet.GameServer;
using Social.GamerId;
using AdmitCode = OmbrelNet.WebServices.AcceptJoinRequest.FailureReasonCode;
using QuitCode = OmbrelNet.WebServices.QuitGuildResponse.FailureReasonCode;

namespace Social;

/// <summary>Fills the profile of the player's own guild or of another, and does what it offers.</summary>
public sealed class GuildProfileController : GuildController
{
    /// <summary>Whose names were asked for since the profile was opened. The guild changes several times before the first answer.</summary>
    private readonly HashSet<PlayerInfo> _named = [];

    /// <summary>
    /// The guild and its bindings are set and cleared together. Null means that no profile is
    /// followed.
    /// </summary>
    private PublicGuildInfo? _guild;
    private BaseGuildProfileBindings? _bindings;

    public GuildProfileController(SocialManager socialManager) : base(socialManager)
    {
        // The first event carries no guild and opens the player's own profile; the second brings
        // the guild to show. The overload is chosen by that.
        Connections.Connect(Views.ShowGuildedView, OnOpenView);
        Connections.Connect(Views.ShowProfileView, OnOpenView);
        Connections.Connect(Views.HideGuildedView, OnCloseView);
        Connections.Connect(Views.HideProfileView, OnCloseView);
        Connections.Connect(Events.GuildJoined, OnGuildJoined);
        Model.OnNewGuild += FollowToNewGuild;
    }

    private void OnOpenView()
    {
        // Without a guild of his own there is nothing to show, and no view is opened.
        if (Model.GuildInfo is not { } own)
        {
            return;
        }

        Manager.Navigation.ShowGuildedView(bindings => new(OnCreateUi(own, bindings))
        {
            OnEdit = OnEdit,
            OnInvite = OnInvite,
            OnQuit = OnQuit,
            OnAcceptJoinRequest = OnAcceptJoinRequest,
            OnRejectJoinRequest = OnRejectJoinRequest,
        });
        // OnCreateUi only stores the bindings. The lists and buttons are set here for the first
        // time, and then at each change.
        OnModelChanged();
    }

    private void OnOpenView(PublicGuildInfo guild)
    {
        Manager.Navigation.ShowPublicGuildProfileView(bindings => new(OnCreateUi(guild, bindings)) { OnJoin = () => OnJoin(guild) });
        Manager.RefreshProfile(guild);
        OnModelChanged();
    }

    private BaseGuildProfileParameters OnCreateUi(PublicGuildInfo guild, BaseGuildProfileBindings bindings)
    {
        // One profile can open over another. The former guild has to be let go first, or its
        // changes would go on redrawing a profile that isn't its own.
        _guild?.OnChanged -= OnModelChanged;
        (_guild, _bindings) = (guild, bindings);
        guild.OnChanged += OnModelChanged;
        // Makes everybody a newcomer again, so each opening asks for the members anew.
        _named.Clear();
        Manager.RefreshScores([guild]);
        return new(guild, OnOpenScoreTooltip, () => OnReport(guild), OnSelect, Manager.Icon.GetGuildIcon, Social.GetManager<GamerIdManager>().Icon.GetGamerIcon);
    }

    private void OnCloseView()
    {
        _guild?.OnChanged -= OnModelChanged;
        _bindings?.Close();
        (_guild, _bindings) = (null, null);
    }

    private void FollowToNewGuild()
    {
        // Only the player's own profile moves on to the new guild; that of another guild stays as
        // it is. If the guild is the same one, nothing is opened again.
        if (_bindings is PrivateGuildProfileBindings && _guild != Model.GuildInfo)
        {
            OnOpenView();
        }
    }

    private void OnModelChanged()
    {
        // The first call after opening can come before the bindings are stored, and then there is
        // nothing to fill.
        if (_guild == null || _bindings == null)
        {
            return;
        }

        // Not null only for a guild that the player leads, so it serves below as the test for the
        // leader.
        var master = (_guild as GuildInfo)?.GuildMasterInfo;
        // HashSet.Add is true only the first time, so Count both counts and remembers the new
        // ones. With 20 members and 2 applicants the first pass gives 22, the same list again
        // gives 0, and one more applicant gives 1. If Members is null the whole chain gives null
        // and nobody is remembered.
        var newcomers = _guild.Members?.Concat(master?.JoinRequests.Select(static request => request.PlayerInfo) ?? []).Count(_named.Add);
        // Zero newcomers must not ask again, or each answer that changes the guild would cause
        // another request. A list not yet read is asked for only in the player's own guild; for
        // another, OnOpenView has already asked for the profile.
        if (newcomers > 0 || (newcomers == null && _guild is GuildInfo))
        {
            Manager.RefreshMembers(_guild);
        }

        // The leader isn't offered a report on his own guild. Joining, below, is offered only
        // while there is room and no request to this guild is pending.
        _bindings.ShowReport(SocialUtil.AreAgeGatesOff && master == null);
        _bindings.SetMemberList(_guild.Members ?? []);
        (_bindings as PublicGuildProfileBindings)?.ShowJoin(!_guild.IsFull && !Model.RequestedJoin.Exists(request => request.Guild.Id == _guild.Id));
        // Edit and quit exclude each other: the leader can edit but not quit, any other member the
        // reverse. Who doesn't lead gets an empty request list, which hides that group.
        if (_bindings is PrivateGuildProfileBindings own)
        {
            own.ShowInvite(!_guild.IsFull && SocialUtil.AreAgeGatesOff);
            own.ShowEdit(master != null);
            own.ShowQuit(master == null);
            own.SetJoinRequestList(master?.JoinRequests ?? []);
        }
    }

    private void OnOpenScoreTooltip() => Social.Navigation.OpenScoreTooltip();

    private void OnReport(PublicGuildInfo guild) => Views.ShowReportView.Invoke(guild);

    private void OnSelect(PlayerInfo player) => Social.GetEventBus<PlayerProfileEventBus>().ShowPlayerPublicProfileView.Invoke(player, false);

    private void OnEdit() => Views.ShowEditGuildView.Invoke();

    private void OnInvite() => Views.ShowInviteMemberView.Invoke();

    private void OnQuit() => Manager.ShowQuitConfirmation(OnConfirmQuit);

    private void OnConfirmQuit() => Manager.QuitGuild(OnQuitResponse);

    /// <summary>After a success the model has changed, and the screen with it.</summary>
    private void OnQuitResponse(QuitCode? code)
    {
        // A null code brings the general error, a refusal with a code the refresh popup.
        if (code == null)
        {
            Manager.Navigation.ShowError(GuildErrorType.Default);
        }
        else if (code != QuitCode.None)
        {
            Manager.ShowRefreshPopup();
        }
    }

    /// <summary>
    /// The invitation is looked up inside the action, so it is judged when WithGamerId runs it and
    /// not when the button is pressed.
    /// </summary>
    private void OnJoin(PublicGuildInfo guild) => WithGamerId(() => OnJoinAction(guild));

    private void OnJoinAction(PublicGuildInfo guild)
    {
        // Who already holds an invitation from this guild accepts it and skips the question about
        // joining.
        if (Model.Invitation.Find(invitation => invitation.Guild.Id == guild.Id) is { } held)
        {
            AcceptInvitation(held);
        }
        else
        {
            Views.ShowRequestJoinView.Invoke(guild);
        }
    }

    /// <summary>
    /// Comes back to OnOpenView, which shows the guild that the model now holds.
    /// </summary>
    private void OnGuildJoined() => Views.ShowGuildedView.Invoke();

    private void OnAcceptJoinRequest(PlayerInfo player) => Manager.AcceptJoinGuild(player.AccountId, OnJoinRequestAccepted);

    private void OnRejectJoinRequest(PlayerInfo player) => Manager.DeclineJoinGuild(player.AccountId, null);

    private void OnJoinRequestAccepted(long accountId, AdmitCode? code)
    {
        if (code == AdmitCode.None)
        {
            return;
        }

        // A null code, too, ends in the default error.
        Manager.Navigation.ShowError(code switch
        {
            AdmitCode.AlreadyInGuild => GuildErrorType.UserAlreadyInAnotherGuild,
            AdmitCode.GuildFull => GuildErrorType.AcceptJoinGuildFull,
            AdmitCode.RequestNotFound => GuildErrorType.AcceptJoinNotFound,
            AdmitCode.InternalError => GuildErrorType.AcceptJoinInternalError,
            _ => GuildErrorType.Default,
        });
        // An applicant who is in another guild can't be admitted, so the request is declined to
        // clear it from the list.
        if (code == AdmitCode.AlreadyInGuild)
        {
            Manager.DeclineJoinGuild(accountId, null);
        }
        else
        {
            // The row has slid away, and a request that stays has to come back.
            OnModelChanged();
        }
    }
}
