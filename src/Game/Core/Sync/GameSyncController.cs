/*
 * Starts due refreshes from Update and feeds their outcome back into the model's schedule. The
 * constructor installs the two guild refreshes and listens for logins and arriving gamer ids; a
 * login sets the flag without which CanSync lets nothing start. Guild info reports through the
 * callback it is started with, gamer ids through an event bus, and either outcome sets when that
 * entry is next due. A new guild shifts the schedule as well.
 */
using Kelvar.Battle;
using Kelvar.Core;
using OmbrelNet.GameServer;
using Social;
using Social.GamerId;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Starts the refreshes that are due, as long as the server can be reached and no battle is being played.</summary>
public sealed class GameSyncController : IController
{
    private readonly GameSyncModel _model = ApplicationFacade.GetModel<GameSyncModel>();
    private readonly TimeModel _timeModel = ApplicationFacade.GetModel<TimeModel>();
    private readonly IGameServer? _gameServer = ApplicationFacade.GetService<IGameServer>();
    private readonly GuildModel _guild = SocialManager.Instance.GetModel<GuildModel>();
    private readonly BusConnections _connections = new();

    public GameSyncController()
    {
        var (social, guilds) = (SocialManager.Instance, SocialManager.Instance.GetManager<GuildManager>());
        Entry(GameSyncType.GuildInfo).Install(() => guilds.RefreshActiveGuild(OnGuildInfoSyncCompleted), CanRefreshGuildInfo);
        // Without a condition the entry's default, which is true, stands. The entry begins
        // inactive, so it waits until OnGamerIdsSyncCompleted has switched it on.
        Entry(GameSyncType.GuildGamerIds).Install(guilds.GetGuildGamerIds);
        _connections.Connect(ApplicationFacade.GetEventBus<LoginEventBus>().PostLoginSuccess, EnableGameSync);
        _connections.Connect(social.GetEventBus<GamerIdEventBus>().GamerIdsReceived, OnGamerIdsSyncCompleted);

        // The guild's model ends with this controller, and takes its listener with it.
        _guild.OnNewGuild += OnGuildUpdated;
    }

    private static bool IsBattleRunning =>
        ApplicationFacade.TryGetModel<BattleModel>(out var battle) && battle.BattleInstanceData?.CurrentState == BattleGameState.Started;

    public void Update()
    {
        var now = _timeModel.ServerUnixMillisecondTimestamp;
        if (_gameServer is not { IsConnected: true } || IsBattleRunning || !_model.CanSync(now))
        {
            return;
        }

        // Starting a refresh doesn't move the model's earliest time, so the loop may run at each
        // Update until an answer comes. SyncRequired skips what is still on its way.
        foreach (var data in _model.GameSyncData.Values)
        {
            if (data.SyncRequired(now))
            {
                data.DoSync(now);
            }
        }
    }

    public void Dispose() => _connections.Dispose();

    private GameSyncData Entry(GameSyncType syncType) => _model.GameSyncData[syncType];

    /// <summary>Nobody tells a player without a guild that an invitation or his request has lapsed.</summary>
    private bool CanRefreshGuildInfo()
    {
        var now = _timeModel.ServerUnixMillisecondTimestamp;
        return _guild.IsGuilded || _guild.IsInDoubt
            || _guild.Invitation.Exists(invitation => invitation.ExpirationDateInMillis < now) || _guild.RequestedJoin.Exists(request => request.ExpirationDateInMillis < now);
    }

    /// <summary>What has failed is due at once: it may have been the connection.</summary>
    private void EnableGameSync()
    {
        _model.IsActive = true;
        // Forcing changes neither HasFailed nor the set of entries, so the lazy query can go on
        // while it happens.
        foreach (var (type, _) in _model.GameSyncData.Where(static entry => entry.Value.HasFailed))
        {
            _model.ForceSync(type);
        }
    }

    private void OnGuildInfoSyncCompleted(bool isFresh)
    {
        if (isFresh)
        {
            _model.SyncReceived(GameSyncType.GuildInfo);
        }
        else
        {
            // No error is passed, so the player isn't told. The retry comes after 5 seconds, then
            // 10, then 20, but at most one period later.
            _model.SyncFailed(GameSyncType.GuildInfo);
        }
    }

    private void OnGamerIdsSyncCompleted()
    {
        Entry(GameSyncType.GuildGamerIds).IsActive = true;
        _model.SyncReceived(GameSyncType.GuildGamerIds);
    }

    private void OnGuildUpdated()
    {
        Entry(GameSyncType.GuildInfo).Reset(_timeModel.ServerUnixMillisecondTimestamp);
        // An inactive entry is never required, so forcing alone wouldn't start it.
        Entry(GameSyncType.WorldAlpha).IsActive = true;
        _model.ForceSync(GameSyncType.WorldAlpha);
    }
}
