using Kelvar.Battle;
using Kelvar.Core;
using OmbrelNet.GameServer;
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
}
