using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Navigation;
using Zodireru.Mvc;

namespace Kelvar.Battle;

/// <summary>Tells the raid's loop that a battle is over. Where the loop has been lost, it is joined again first.</summary>
internal sealed class RaidReport : IDisposable
{
    private const int MostLoops = 3;

    private readonly BusConnections _connections = new();
    private readonly WorldAlphaEventBus _eventBus = ApplicationFacade.GetEventBus<WorldAlphaEventBus>();
    private readonly WorldAlphaModel _raids = ApplicationFacade.GetModel<WorldAlphaModel>();
    private readonly BattleModel _battle = ApplicationFacade.GetModel<BattleModel>();
    private readonly LeasedSwitch _sending = new();
    private readonly Action _giveUp;
    private Action? _onAnswered;
    private WorldAlphaConnectingPopupHandler? _worldAlphaPopup;
    private int _refusals;

    /// <summary>Sends it.</summary>
    /// <param name="onAnswered">Runs once, when the battle's model has the result.</param>
    /// <param name="giveUp">Leaves the battle, when the server has refused the report in every loop.</param>
    public RaidReport(Action onAnswered, Action giveUp)
    {
        (_onAnswered, _giveUp) = (onAnswered, giveUp);
        _connections.Connect(_eventBus.CloseWorldAlphaPopup, WorldAlphaLoopRejoined);
        SendUpdateLoopRequest();
    }

    public void Dispose()
    {
        _onAnswered = null;
        _connections.Dispose();
        _worldAlphaPopup?.Close();
    }

    /// <summary>After a lost connection both the loop and the login ask for it again; the first of them counts.</summary>
    private void SendUpdateLoopRequest()
    {
        if (_sending.IsHeld || _onAnswered == null)
        {
            return;
        }

        var request = new EndAlphaBattleRequest { LoopUuid = _raids.LoopUuid ?? "", TotalDamage = _battle.BattleEndData.AlphaDealtDamage };
        _sending.HoldUntilAnswered(ApplicationFacade.GetManager<IBackend>().UpdateAlphaLoop(request))
            .AddFulfilled(UpdateLoopSuccess)
            .AddFailed(error => UpdateLoopFailed(request.Response, error));
    }

    private void UpdateLoopSuccess(EndAlphaBattleResponse response)
    {
        if (_onAnswered is not { } onAnswered)
        {
            return;
        }

        Dispose();
        ApplicationFacade.GetModel<PlayerModel>().SetResources(response.UpdatedResource ?? []);
        _raids.GuildWorldAlphaStorage = response.GuildWorldAlphaStorage ?? _raids.GuildWorldAlphaStorage;

        // However long he reads the result, the guild's fight goes on.
        _eventBus.LeaveAlphaBattle.Invoke();
        _battle.RewardsGained = response.Rewards;

        // Nothing counts in a raid whose alpha has got away, and the others have fought on meanwhile.
        var setup = _battle.SetupInfo;
        var damage = (int)Math.Max(_raids.GetOwnDamage(setup.WorldAlphaEventId) - setup.OwnAlphaDamage, 0);
        var wounds = Math.Max(setup.AlphaDamageDealt + damage, _raids.FindBattle(setup.WorldAlphaEventId)?.TotalDamage ?? 0);
        _battle.GuildAlphaBattleEndData = new(
            _battle.GetWaveData(0).Dragons[0].Data,
            damage,
            (int)Math.Max(setup.AlphaHp - wounds, 0),
            response.Rewards?.RawResourcesGiven.GetValueOrDefault((int)ResourceType.AlphaKeys) ?? 0);
        onAnswered();
    }

    private void UpdateLoopFailed(EndAlphaBattleResponse? response, BackendError error)
    {
        if (_onAnswered == null)
        {
            return;
        }

        if (error.ErrorType == ErrorType.PreferencesInsufficientSpace)
        {
            // No other loop has more room, but the player can make some.
            NetworkUtil.AskAgain(error, SendUpdateLoopRequest);
        }
        else if (ErrorModel.IsServerError(error.ErrorType) && ++_refusals > MostLoops)
        {
            _giveUp();
        }
        else if (response is { LoopUuid: null })
        {
            ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<WorldAlphaConnectingPopupHandler>(out _worldAlphaPopup);
            _eventBus.RetryLoopSequence.Invoke(SendUpdateLoopRequest);
        }
        else
        {
            NetworkUtil.HandleErrorWithRetry(error, SendUpdateLoopRequest, inBootstrap: false);
        }
    }

    private void WorldAlphaLoopRejoined()
    {
        _worldAlphaPopup?.Close();
        _worldAlphaPopup = null;
        SendUpdateLoopRequest();
    }
}
