/*
 * Starts a task for each guild request to the server, and reacts when the model reports that the
 * player's guild has changed. The guild screens go through it to reach the game, by way of the
 * four interfaces passed to the constructor. Open picks the panel for the guild tab and announces
 * it on the view bus, where the controllers listen. When a guild is lost, the question still open
 * is cancelled and a visible tab is opened anew; news of an admission is passed on to the game.
 * Dispose ends the bus connections, the login task and the name routine.
 */
using System.Collections;
using Kelvar.Core;
using Kelvar.Engine;
using OmbrelNet.GameServer;
using OmbrelNet.WebServices;
using Social.GamerId;
using Question = Kelvar.Question;
using Task = OmbrelNet.Utilities.Task;

namespace Social;

/// <summary>
/// Everything about guilds that needs the server, and the choice of what the guild tab shows. Each operation returns at once;
/// a callback that takes a code gets none when the server hasn't answered.
/// </summary>
public sealed class GuildManager : IDisposable
{
    private const float SecondsUntilNamesAreRefreshed = 60;

    private readonly BusConnections _connections = new();
    private readonly SocialManager _socialManager;
    private readonly GuildModel _model;
    private readonly GuildViewEventBus _views;
    private readonly GetCurrentGuildTask _getCurrentGuildTask;
    private readonly Routine _refreshGamerIdRoutine;
    /// <summary>
    /// Whether the player had a guild at the last OnNewGuild; compared with the present state to
    /// notice a loss.
    /// </summary>
    private bool _wasGuilded;

    /// <summary>What the player was asked last about his guild.</summary>
    private Question? _question;

    /// <summary>
    /// The models and buses must exist in the SocialManager already, as they are fetched here. Work
    /// begins at once: the handlers are attached, the login task is registered and the name routine
    /// starts.
    /// </summary>
    public GuildManager(SocialManager socialManager, IGuildNavigation navigation, IGuildIcon icon, IGuildPurchase purchase, IGuildCommand command)
    {
        _socialManager = socialManager;
        Navigation = navigation;
        Icon = icon;
        Purchase = purchase;
        Command = command;
        (_model, _views) = (socialManager.GetModel<GuildModel>(), socialManager.GetEventBus<GuildViewEventBus>());
        _connections.Connect(_views.ShowGuildView, Open);
        _model.OnRefreshRequired += () => Start(new FindOutTask(_model));
        _model.OnNewGuild += OpenIfQuitGuild;
        _model.OnNewGuild += TellOfAdmission;
        // Kept in a field because Dispose must hand the same instance back to remove it from the
        // login tasks. It has no callback; its result reaches the game through the model.
        _getCurrentGuildTask = new GetCurrentGuildTask(_model, null);
        SocialManager.Services.AddBootstrapPostLoginTask(_getCurrentGuildTask);
        _refreshGamerIdRoutine = SocialManager.Services.StartRoutine(RefreshGuildGamerIds());
    }

    public IGuildNavigation Navigation { get; }

    public IGuildIcon Icon { get; }

    public IGuildPurchase Purchase { get; }

    public IGuildCommand Command { get; }

    private GamerIdModel Names => _socialManager.GetModel<GamerIdModel>();

    /// <summary>
    /// The account id is read when the request is made, so the founder is whoever is logged in at
    /// that moment.
    /// </summary>
    public void CreateGuild(CreateGuildBody body, Action responseCallback, Action<CreateGuildResponse.FailureReasonCode?> errorCallback) =>
        Start(new CreateGuildTask(_model, body, SocialManager.Services.GetAccountId(), responseCallback, errorCallback));

    public void EditGuild(EditGuildBody body, Action responseCallback, Action<EditGuildResponse.FailureReasonCode?> errorCallback) =>
        Start(new EditGuildTask(_model, body, responseCallback, errorCallback));

    public void RefreshGuildTextState(Action<RefreshGuildTextStateResult>? callback) => Start(new RefreshGuildTextStateTask(_model, callback));

    public void DeleteGuild(Action<Exception?> callback) => Start(new DeleteGuildTask(_model, callback));

    public void InviteMember(
        string gamerId, Action<SendGuildInviteByGamerIdResponse> responseCallback, Action<SendGuildInviteByGamerIdResponse.FailureReasonCode?> errorCallback) =>
        Start(new GuildInviteByGamerIdTask(_model, gamerId, responseCallback, errorCallback));

    public void RequestJoinGuild(
        PublicGuildInfo guild,
        Action<JoinGuildResponse.FailureReasonCode?> joinGuildResponseCallback,
        Action<QuitJoinGuildResponse.FailureReasonCode?> quitJoinGuildResponseCallback) =>
        Start(new JoinGuildTask(_model, guild, joinGuildResponseCallback, quitJoinGuildResponseCallback));

    /// <summary>
    /// Searches by name. The callback's null stands for a guild that wasn't found, while
    /// onUnanswered lets a caller tell a missing answer apart from that.
    /// </summary>
    public void FindGuild(string alias, Action<PublicGuildInfo?> callback, Action? onUnanswered = null) => Start(new FindGuildTask(_model, alias, callback, onUnanswered));

    public void FindGuild(long guildId, Action<PublicGuildInfo?> callback) => Start(new FindGuildTask(_model, guildId, callback));

    /// <summary>Reads the profile of a known guild anew.</summary>
    public void RefreshProfile(PublicGuildInfo guild) => Start(new FindGuildTask(_model, guild));

    /// <summary>
    /// The callback gets whether the guild was read; ShowRefreshPopup relies on this to choose
    /// between its two replies.
    /// </summary>
    public void RefreshCurrentGuild(Action<bool>? callback) => Start(new GetCurrentGuildTask(_model, callback));

    public void BrowseRandomGuilds(bool forceRefresh, Action<List<PublicGuildInfo>?> callback) => Start(new BrowseRandomGuildsTask(_model.Cache, forceRefresh, callback));

    /// <summary>
    /// Knows nothing of what the storages contain: deserializationFunction gets the collections,
    /// and callback hears how the request ended.
    /// </summary>
    public void GetGuildOnlineStorages(
        List<long> guildIds, List<string> guildStorageKeys, Action<List<GuildOnlineCollectionData>> deserializationFunction, Action<bool>? callback) =>
        Start(new GuildOnlineStoragesTask(guildIds, guildStorageKeys, deserializationFunction, callback));

    /// <summary>The points of these guilds and of their members land in their records.</summary>
    public void RefreshScores(IEnumerable<PublicGuildInfo> guilds, Action<bool>? callback = null) => GetGuildOnlineStorages(
        [.. guilds.Select(static guild => guild.Id).Distinct()], Command.GetGuildOnlineStorageScoreKey(), Command.OnGuildOnlineStorageContentReceived, callback);

    public void AcceptJoinGuild(long accountId, Action<long, AcceptJoinRequest.FailureReasonCode?>? callback) => Start(new AcceptJoinGuildTask(_model, accountId, callback));

    public void DeclineJoinGuild(long accountId, Action<bool>? callback) => Start(new DeclineJoinGuildTask(_model, accountId, callback));

    public void Kick(long accountId, Action<Exception?> callback) => Start(new KickGuildMemberTask(_model, accountId, callback));

    public void Promote(long accountId, Action<Exception?> callback) => Start(new PromoteToLeaderTask(_model, accountId, callback));

    public void QuitGuild(Action<QuitGuildResponse.FailureReasonCode?> callback) => Start(new QuitGuildTask(_model, callback));

    public void AcceptGuildInvite(GuildInvitationInfo info, Action<AcceptGuildInviteResponse.FailureReasonCode?>? callback) =>
        Start(new AcceptGuildInviteTask(_model, info, callback));

    public void DeclineGuildInvite(GuildInvitationInfo info, Action<bool>? callback) => Start(new DeclineGuildInviteTask(_model, info, callback));

    public void RefreshMembers(PublicGuildInfo guild) => Start(new RefreshGuildMembersTask(_model, guild, Names));

    public void ReportGuild(ReportGuildBody body, Action<bool> callback) => Start(new ReportGuildTask(_model.Cache, body, callback));

    public void GetGuildLoopToken(Action<Exception?, GetGuildLoopTokenResponse.FailureReasonCode> responseCallback) => Start(new GuildLoopTokenTask(_model, responseCallback));

    /// <summary>
    /// GuildRefreshed is raised before the callback and whatever the result, so listeners must not
    /// take it as proof of new data.
    /// </summary>
    public void RefreshActiveGuild(Action<bool> callback) => RefreshCurrentGuild(isFresh =>
    {
        GuildRefreshed();
        callback(isFresh);
    });

    /// <summary>Members may have changed their names since these were cached.</summary>
    public void GetGuildGamerIds()
    {
        if (_model.GuildInfo is { } guild)
        {
            // A guild whose member list is null gives an empty list of ids. forceGet asks for the
            // names even if they are cached, as cached ones may be out of date.
            Start(new GetGamerIdsTask(Names, [.. guild.Members?.Select(static member => member.AccountId) ?? []], null, forceGet: true));
        }
    }

    /// <summary>
    /// The checks run from the strongest to the weakest. A locked feature or maintenance wins over
    /// everything: unlocked but in maintenance gives ShowLockedView(false, true). Next comes a
    /// player without a guild who has yet to see the lock open, with ShowLockedView(true, false).
    /// Only then does having a guild decide between the guild's own panel and the browser.
    /// </summary>
    public void Open()
    {
        var (isUnlocked, inMaintenance) = (Navigation.IsGuildUnlocked(), Navigation.IsGuildInMaintenance());
        if (!isUnlocked || inMaintenance)
        {
            _views.ShowLockedView.Invoke(false, inMaintenance);
        }
        else if (Navigation.IsInGuildFtue() && !_model.IsGuilded)
        {
            _views.ShowLockedView.Invoke(true, false);
        }
        else
        {
            (_model.IsGuilded ? _views.ShowGuildedView : _views.ShowGuildBrowserView).Invoke();
        }
    }

    public void ShowProfile(PublicGuildInfo guild) => _views.ShowProfileView.Invoke(guild);

    public void ShowDeleteConfirmation(Action onAgree) =>
        ShowConfirmation(GuildLocalizationKey.DeleteConfirmationTitle, Localization.Get(GuildLocalizationKey.DeleteConfirmationContent), isLoss: true, onAgree);

    /// <summary>
    /// The text gets the number of attempts used so far, but at least 1. With all attempts left the
    /// difference is 0 and the text says 1; with two of them gone it says 2.
    /// </summary>
    public void ShowRenameConfirmation(int remainingTries, Action onAgree) => ShowConfirmation(
        GuildLocalizationKey.RenameConfirmationTitle,
        Localization.Format(GuildLocalizationKey.RenameConfirmationContent, Math.Max(GuildMasterInfo.AliasAttempts - remainingTries, 1)),
        isLoss: false,
        onAgree);

    public void ShowQuitConfirmation(Action onAgree) =>
        ShowConfirmation(GuildLocalizationKey.QuitConfirmationTitle, Localization.Get(GuildLocalizationKey.QuitConfirmationContent), isLoss: true, onAgree);

    public void ShowReportConfirmation(bool hasArrived) => _socialManager.Navigation.ShowReportConfirmation(hasArrived);

    /// <summary>
    /// The message is the invited player's id itself, so it goes in as text and not as a key to be
    /// translated.
    /// </summary>
    public void ShowInviteConfirmation(string gamerId) => _socialManager.Navigation.ShowOutcome(new()
    {
        Illustration = "icons/guild",
        TitleLocalizationKey = GuildLocalizationKey.InviteConfirmationTitle,
        MessageText = gamerId,
        ButtonLocalizationKey = "global_ok",
    });

    /// <summary>For when the server's answer shows that the guild is no longer as the game knows it.</summary>
    public void ShowRefreshPopup() => _socialManager.Navigation.ShowActionPopup(new()
    {
        MessageLocalizationKey = GuildLocalizationKey.ErrorOutOfSync,
        ButtonLocalizationKey = "global_guild_continue_button",
        Action = reply => RefreshCurrentGuild(isFresh =>
        {
            // A failed read ends here with SyncFailed, and the state of the texts isn't asked for.
            if (isFresh)
            {
                // The reply waits for this second request, so that the popup doesn't report
                // success while the texts are still being read. Its result is ignored: the sync
                // counts as done once the guild itself is fresh.
                RefreshGuildTextState(_ => reply(GuildLocalizationKey.SyncSuccess));
            }
            else
            {
                reply(GuildLocalizationKey.SyncFailed);
            }
        }),
    });

    /// <summary>Tells of a failed command of the leader: a refusal means that the game is behind.</summary>
    public void ShowFailure(Exception error)
    {
        // A refusal is an answer from the server that contradicts what the game shows, so a new
        // read is offered; other errors say nothing about the guild and get the general message.
        if (error.IsRefusal())
        {
            ShowRefreshPopup();
        }
        else
        {
            Navigation.ShowError(GuildErrorType.Default);
        }
    }

    public void Dispose()
    {
        _connections.Dispose();
        SocialManager.Services.RemoveBootstrapPostLoginTask(_getCurrentGuildTask);
        _refreshGamerIdRoutine.Stop();
    }

    /// <summary>
    /// Requests go through the SocialManager, so this is the one place to change how they are
    /// started.
    /// </summary>
    private void Start(Task task) => _socialManager.StartTask(task);

    private void GuildRefreshed() => _socialManager.GetEventBus<GuildEventBus>().GuildRefreshed.Invoke();

    /// <summary>Who has had no guild before either may be reading about others, and stays where he is.</summary>
    private void OpenIfQuitGuild()
    {
        // Read before _wasGuilded is overwritten, or a loss could not be seen. The remembered id
        // covers a guild that was lost while the game wasn't running, when _wasGuilded is still
        // false.
        var hadGuild = _wasGuilded || GuildModel.GetRememberedGuild() != 0;
        // Updated before the early return, so that joining a guild is noted too and a later loss
        // is recognised.
        _wasGuilded = _model.IsGuilded;
        // Goes on only from a guild to none; a first guild, a changed one or a repeated lack of
        // one ends here.
        if (!hadGuild || _model.IsGuilded)
        {
            return;
        }

        // A question about leaving, deleting or renaming makes no sense once the guild is gone,
        // and agreeing to it would send a request for it.
        _question?.Cancel();
        // A hidden tab is left alone, so that losing a guild doesn't raise panel events while the
        // player is elsewhere.
        if (Navigation.IsGuildViewVisible())
        {
            Open();
        }
    }

    private void TellOfAdmission()
    {
        // The model can report a new guild for other reasons as well, so the flag decides. The
        // game's side then waits for a fitting moment.
        if (_model.HasNewsOfAdmission)
        {
            Navigation.ShowAdmission();
        }
    }

    private IEnumerator RefreshGuildGamerIds()
    {
        // Waits once and doesn't repeat: one forced read of the names, 60 seconds after the
        // manager was created.
        yield return new WaitForSecondsRealtime(SecondsUntilNamesAreRefreshed);
        GetGuildGamerIds();
    }

    /// <summary>
    /// Stores the question so that OpenIfQuitGuild can cancel it. A later question takes its place
    /// in the field, and only that one can then be cancelled from here. The action runs only if the
    /// player agrees.
    /// </summary>
    private void ShowConfirmation(string titleKey, string message, bool isLoss, Action onAgree) => _question = _socialManager.Navigation.ShowConfirmationPopup(new()
    {
        Illustration = "icons/guild",
        TitleLocalizationKey = titleKey,
        MessageText = message,
        ButtonLocalizationKey = "global_ok",
        ShowClose = true,
        IsLoss = isLoss,
    }).Then(onAgree);
}
