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
    private readonly BusConnections _connections = new();

    public GameSyncController()
    {
        _connections.Connect(ApplicationFacade.GetEventBus<LoginEventBus>().PostLoginSuccess, () => _model.IsActive = true);
        _connections.Connect(
            ApplicationFacade.GetEventBus<BrimloEventBus>().BrimloUpdated, () => _model.SyncReceived(GameSyncType.Brimlo));
        FollowGuild(SocialManager.Instance);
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

        foreach (var data in _model.GameSyncData.Values)
        {
            if (data.SyncRequired(now))
            {
                data.DoSync(now);
            }
        }
    }

    public void Dispose() => _connections.Dispose();

    /// <summary>The guild's model ends with this controller, and takes its listener with it.</summary>
    private void FollowGuild(SocialManager social)
    {
        var (guild, manager, entries) = (social.GetModel<GuildModel>(), social.GetManager<GuildManager>(), _model.GameSyncData);
        entries[GameSyncType.GuildInfo].Install(manager.RefreshActiveGuild, () => guild.IsGuilded);
        entries[GameSyncType.GuildGamerIds].Install(manager.GetGuildGamerIds);
        _connections.Connect(social.GetEventBus<GuildEventBus>().GuildRefreshed, () => _model.SyncReceived(GameSyncType.GuildInfo));
        _connections.Connect(social.GetEventBus<GamerIdEventBus>().GamerIdsReceived, () =>
        {
            entries[GameSyncType.GuildGamerIds].IsActive = true;
            _model.SyncReceived(GameSyncType.GuildGamerIds);
        });
        guild.OnNewGuild += () =>
        {
            entries[GameSyncType.GuildInfo].Reset(_timeModel.ServerUnixMillisecondTimestamp);
            entries[GameSyncType.WorldAlpha].IsActive = true;
            _model.ForceSync(GameSyncType.WorldAlpha);
        };
    }
}
