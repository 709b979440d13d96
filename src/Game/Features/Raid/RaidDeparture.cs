/*
 * Links the team screen to the raid in the battle setup. While it lives it listens to the raid's
 * event bus: a storage update passes the alpha's remaining health to the callback, and a close
 * event takes down the popup that Depart has opened. The owner has to dispose it, which ends the
 * listening and, outside an alpha battle, leaves a loop that is still active.
 */
using Kelvar.Battle;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Navigation;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>The raid's share of the team screen: follows the alpha while the player chooses, and sees the team off into the loop.</summary>
internal sealed class RaidDeparture : IDisposable
{
    private readonly BusConnections _connections = new();
    private readonly WorldAlphaEventBus _eventBus = ApplicationFacade.GetEventBus<WorldAlphaEventBus>();
    private readonly WorldAlphaModel _raids = ApplicationFacade.GetModel<WorldAlphaModel>();
    private readonly BattleModel.BattleSetupInfo _setup = ApplicationFacade.GetModel<BattleModel>().SetupInfo;
    private readonly TimeModel _time = ApplicationFacade.GetModel<TimeModel>();
    private readonly Action<int, DragonClass> _showHealth;
    private WorldAlphaConnectingPopupHandler? _worldAlphaPopup;

    public RaidDeparture(Action<int, DragonClass> showHealth)
    {
        _showHealth = showHealth;
        _connections.Connect(_eventBus.CloseWorldAlphaPopup, CloseWorldAlphaPopup);
        _connections.Connect(_eventBus.GuildStorageUpdated, OnWorldAlphaRefresh);
    }

    /// <summary>
    /// Asks the clock too, so a battle still marked InProgress stops counting as running at the
    /// very millisecond of its end. An unknown battle isn't running.
    /// </summary>
    public bool IsRaidRunning =>
        _raids.FindBattle(_setup.WorldAlphaEventId) is { State: WorldAlphaState.InProgress } raid && raid.EndTimestamp > _time.ServerUnixMillisecondTimestamp;

    private static KelvarNavigationManager Navigation => ApplicationFacade.GetManager<KelvarNavigationManager>();

    public void Depart()
    {
        // Opened before the event, so that the handler is already held should the close event come
        // during the Invoke. The player can't back out of it.
        Navigation.ShowPopup<WorldAlphaConnectingPopupHandler>(out _worldAlphaPopup);
        _eventBus.GoToAlphaBattle.Invoke();
    }

    /// <summary>Who leaves the screen for anything but the battle leaves the loop too.</summary>
    public void Dispose()
    {
        // Cut first, so that whatever leaving the loop sets off no longer reaches this object.
        _connections.Dispose();
        if (!WorldAlphaController.IsInAlphaBattle() && _raids.LoopState != WorldAlphaLoopState.Inactive)
        {
            _eventBus.LeaveAlphaBattle.Invoke();
        }
    }

    private void CloseWorldAlphaPopup()
    {
        _worldAlphaPopup?.Close();
        _worldAlphaPopup = null;
    }

    private void OnWorldAlphaRefresh()
    {
        if (_raids.FindBattle(_setup.WorldAlphaEventId) is { } raid && DragonDatabase.Get().GetDragonById(raid.AlphaId) is { } alpha)
        {
            _showHealth((int)(raid.AlphaHp - raid.TotalDamage), alpha.ClassType);
        }
    }
}
