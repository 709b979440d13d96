/*
 * Connects the popup of a player's profile with the social managers. A show event opens the popup,
 * which calls back into OnCreateUi for its contents and actions, while a hide event or disposal
 * ends in Close. In between, the shown player and the popup's bindings stay in two fields that are
 * set and cleared together, and changes to that player or to the guild reach the popup through
 * those bindings.
 */
using Kelvar;
using Kelvar.Core;
using OmbrelNet.GameServer;
using Social.Chat;
using Social.GamerId;

namespace Social;

/// <summary>Opens the profile of any player, keeps it current, and does what it offers.</summary>
public sealed class PlayerPublicProfileController : IDisposable
{
    private readonly BusConnections _connections = new();
    private readonly SocialManager _socialManager;
    private PlayerInfo? _playerInfo;
    private PublicProfileBindings? _bindings;

    /// <summary>What only a leader is asked.</summary>
    private Question? _question;

    public PlayerPublicProfileController(SocialManager socialManager)
    {
        _socialManager = socialManager;
        var events = socialManager.GetEventBus<PlayerProfileEventBus>();
        _connections.Connect(events.ShowPlayerPublicProfileView, Open);
        _connections.Connect(events.HidePlayerPublicProfileView, Close);
    }

    private GamerIdManager Names => _socialManager.GetManager<GamerIdManager>();

    private GuildManager Guilds => _socialManager.GetManager<GuildManager>();

    private GuildChatViewEventBus Chat => _socialManager.GetEventBus<GuildChatViewEventBus>();

    private GuildModel Guild => _socialManager.GetModel<GuildModel>();

    /// <summary>
    /// False while no profile is shown, for the player's own account, and for anybody outside the
    /// guild that the player is master of.
    /// </summary>
    private bool HasMasterPrivilege => _playerInfo is { AccountId: var id }
        && id != SocialManager.Services.GetAccountId() && Guild.GuildInfo is { IsGuildMaster: true } own && own.GetMember(id) != null;

    public void Dispose()
    {
        Close();
        _connections.Dispose();
    }

    private void Open(PlayerInfo info, bool hideGamerIdTag)
    {
        if (info.GamerInfo == null)
        {
            Names.GetGamerId(info.AccountId, null);
        }

        _socialManager.GetManager<PlayerProfileManager>().Navigation.ShowPublicProfile(info.AccountId, bindings => OnCreateUi(bindings, info, hideGamerIdTag));
    }

    private PublicProfileParameters OnCreateUi(PublicProfileBindings bindings, PlayerInfo info, bool hideGamerIdTag)
    {
        // Lets go of the profile shown before while the fields still name its player; otherwise
        // its handlers would stay connected.
        Close();
        (_playerInfo, _bindings) = (info, bindings);
        info.OnChanged += Refresh;
        info.ChatInfo.OnChanged += OnMuted;
        Guild.OnChanged += Refresh;
        // The privilege is worked out from _playerInfo, so the fields have to be set before this.
        bindings.ShowKickPromote?.Invoke(HasMasterPrivilege);
        return new()
        {
            PlayerInfo = info,
            HideGamerIdTag = hideGamerIdTag,
            OnGetIcon = Names.Icon.GetGamerIcon,
            OnGetGuildIcon = Guilds.Icon.GetGuildIcon,
            OnKick = () => _question = Guilds.Navigation.ShowKickConfirmationView().Then(() => Guilds.Kick(info.AccountId, OnLeaderAnswered)),
            OnPromote = () => _question = Guilds.Navigation.ShowPromoteConfirmationView().Then(() => Guilds.Promote(info.AccountId, OnLeaderAnswered)),
            OnMute = () => Chat.ShowMuteView.Invoke(info, true),
            OnUnmute = () => Chat.ShowMuteView.Invoke(info, false),
            OnReport = () => _socialManager.GetEventBus<GamerIdViewEventBus>().ShowReportView.Invoke(info),
        };
    }

    private void Refresh()
    {
        _bindings?.Refresh?.Invoke();
        _bindings?.ShowKickPromote?.Invoke(HasMasterPrivilege);
        // The right can vanish while a question is open, for example when the shown player leaves
        // the guild and GetMember finds nobody.
        if (!HasMasterPrivilege)
        {
            _question?.End(Hindrance.Lost);
        }
    }

    private void OnMuted(bool isMuted) => _bindings?.ShowMute?.Invoke(true);

    private void OnLeaderAnswered(Exception? error)
    {
        // Runs after success and failure alike, and does nothing to the popup if that has closed
        // meanwhile.
        Refresh();
        if (error != null)
        {
            Guilds.ShowFailure(error);
        }
    }

    private void Close()
    {
        // The handlers must go before the fields are cleared. With no profile shown this does
        // nothing, so it may be called repeatedly.
        _playerInfo?.OnChanged -= Refresh;
        _playerInfo?.ChatInfo.OnChanged -= OnMuted;
        Guild.OnChanged -= Refresh;
        (_playerInfo, _bindings) = (null, null);
    }
}
