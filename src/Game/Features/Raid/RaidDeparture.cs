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
    private readonly RuntimeHook.TimedEvent _watch;
    private readonly Action _backOut;
    private readonly Action<int, DragonClass> _showHealth;
    private WorldAlphaConnectingPopupHandler? _worldAlphaPopup;

    /// <param name="backOut">Closes the screen, once the raid is over.</param>
    public RaidDeparture(Action backOut, Action<int, DragonClass> showHealth)
    {
        (_backOut, _showHealth) = (backOut, showHealth);
        _connections.Connect(_eventBus.CloseWorldAlphaPopup, CloseWorldAlphaPopup);
        _connections.Connect(_eventBus.GuildStorageUpdated, OnWorldAlphaRefresh);
        _watch = new RuntimeHook.TimedEvent(LeaveWhenOver, 0.5f, firstInvoke: false);
    }

    private static KelvarNavigationManager Navigation => ApplicationFacade.GetManager<KelvarNavigationManager>();

    public void Depart()
    {
        Navigation.ShowPopup<WorldAlphaConnectingPopupHandler>(out _worldAlphaPopup);
        _eventBus.GoToAlphaBattle.Invoke();
    }

    /// <summary>Who leaves the screen for anything but the battle leaves the loop too.</summary>
    public void Dispose()
    {
        _watch.Dispose();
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

    /// <summary>
    /// A team that is on its way is not called back: the server lets it in or says why not.
    /// When the game restarts, the screen outlives all that it asks for a moment.
    /// </summary>
    private void LeaveWhenOver()
    {
        if (!ApplicationFacade.HasManager<KelvarNavigationManager>())
        {
            return;
        }

        var isRunning = _raids.FindBattle(_setup.WorldAlphaEventId) is { State: WorldAlphaState.InProgress } raid && raid.EndTimestamp > _time.ServerUnixMillisecondTimestamp;
        if (!isRunning && ScreenGate.IsOnTop(Navigation.Model.GetView<BattleInfoView>()))
        {
            _backOut();
        }
    }
}
