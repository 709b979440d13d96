/*
 * Keeps battle energies and arena rerolls in step with the server while the player is connected.
 * Update drives two like paths: each waits while a request is open or the patience after a failure
 * lasts, then looks about once a second, and asks if something is due or forced. Answers write
 * amounts and timestamps into the player model before the refill bus announces them. Energies
 * carried by other answers come in through the bus and take the same way into the model.
 */
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>
/// Watches the clock for resources that refill with time. The server adds what has grown; the game only asks when something should have.
/// </summary>
public sealed class RefillController : IController
{
    /// <summary>Milliseconds between two questions about the same energy.</summary>
    private const long EnergyRequestsCooldown = 10_000;

    private const float SecondsBetweenLooks = 1f;

    private readonly BusConnections _connections = new();
    private readonly RefillEventBus _refillEventBus = ApplicationFacade.GetEventBus<RefillEventBus>();
    private readonly LoginModel _loginModel = ApplicationFacade.GetModel<LoginModel>();
    private readonly PlayerModel _playerModel = ApplicationFacade.GetModel<PlayerModel>();
    private readonly LeasedSwitch _sendingEnergies = new();
    private readonly LeasedSwitch _sendingReroll = new();
    private readonly Patience _energiesPatience = new();
    private readonly Patience _rerollPatience = new();
    /// <summary>
    /// Server time of the last successful answer, not of the sending. It starts at 0, so the
    /// cooldown does not hold back the first question.
    /// </summary>
    private long _lastEnergyRequestTimestamp;
    private float _elapsedSinceLastEnergiesRefresh;
    /// <summary>
    /// Stays set until an answer succeeds, so a forced question that fails is asked again once the
    /// patience is over.
    /// </summary>
    private bool _forceUpdateEnergies;
    private float _elapsedSinceLastRerollRefresh;
    private bool _forceUpdateArenaReroll;

    public RefillController()
    {
        _connections.Connect(_refillEventBus.ForceUpdateEnergies, () => _forceUpdateEnergies = true);
        _connections.Connect(_refillEventBus.UpdateBattleEnergies, UpdateBattleEnergies);
        _connections.Connect(_refillEventBus.ForceUpdateArenaReroll, () => _forceUpdateArenaReroll = true);
        _connections.Connect(ApplicationFacade.GetEventBus<LoginEventBus>().PostLoginSuccess, _energiesPatience.Recover);
        _connections.Connect(ApplicationFacade.GetEventBus<LoginEventBus>().PostLoginSuccess, _rerollPatience.Recover);
        _connections.Connect(ApplicationFacade.GetEventBus<NotificationEventBus>().SchedulePushNotifications, RemindOfArenaEnergy);
    }

    private static IBackend Backend => ApplicationFacade.GetManager<IBackend>();

    private static long Now => ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp;

    public void Update()
    {
        if (_loginModel.IsConnected())
        {
            UpdateEnergies();
            UpdateReroll();
        }
    }

    public void Dispose() => _connections.Dispose();

    private void RemindOfArenaEnergy()
    {
        var energy = _playerModel.GetEnergyData(ResourceType.PvPEnergy);
        var missing = energy.MaxValue - _playerModel.GetResourceAmount(ResourceType.PvPEnergy);
        if (missing > 0 && _playerModel.IsFeatureOpen(Feature.Arena) && ApplicationFacade.GetModel<ArenaModel>().GetSeasonState() == ArenaSeasonState.Active)
        {
            // The refill is counted from the energy's own timestamp, not from now. With 3 missing
            // at 600 seconds each, it is full 1,800 seconds after the timestamp; if 600 of them
            // have passed, the reminder is set for 1,200 seconds ahead.
            var fullAt = energy.Timestamp + (missing * energy.FillingRate * TimeModel.SecondsToMsLong);
            Reminders.Add("global_notif_progress_arena_energy", NotificationFlag.Progress, TimeSpan.FromMilliseconds(fullAt - Now), TrackingFeature.Arena);
        }
    }

    private void UpdateEnergies()
    {
        if (_sendingEnergies.IsHeld || !_energiesPatience.IsOver(Now))
        {
            return;
        }

        // Time adds up only past the check above, so a pending request or a wait does not count
        // towards the next look.
        _elapsedSinceLastEnergiesRefresh += FrameTime.UnscaledDeltaTime;
        if (_elapsedSinceLastEnergiesRefresh <= SecondsBetweenLooks && !_forceUpdateEnergies)
        {
            return;
        }

        _elapsedSinceLastEnergiesRefresh = 0;
        // A forced update asks about all energy keys and skips IsDue, with its cap, refill time
        // and cooldown.
        var due = _playerModel.GetEnergyKeys().FindAll(kind => _forceUpdateEnergies || IsDue(kind));
        if (due.Count > 0)
        {
            SendRefillEnergyRequest(due);
        }
    }

    /// <summary>
    /// Due once a single unit should have grown, not when all is full. At a rate of 300 seconds,
    /// that is more than 300,000 ms after the timestamp. A full energy is not due, however old its
    /// timestamp.
    /// </summary>
    private bool IsDue(int kind)
    {
        var energy = _playerModel.GetEnergyData(kind);
        return _playerModel.GetResourceAmount((ResourceType)kind) < energy.MaxValue
            && Now > energy.Timestamp + (energy.FillingRate * TimeModel.SecondsToMsLong)
            && Now - _lastEnergyRequestTimestamp > EnergyRequestsCooldown;
    }

    private void SendRefillEnergyRequest(List<int> kinds) => _sendingEnergies
        .HoldUntilAnswered(Backend.AutoRefillBattleEnergies(new BattleEnergiesAutoRefillRequest { EnergiesToCheck = kinds }))
        .AddFulfilled(OnRefillEnergySuccess)
        .AddFailed(_ => _energiesPatience.Wait(Now));

    private void OnRefillEnergySuccess(BattleEnergiesAutoRefillResponse answer)
    {
        _energiesPatience.Recover();
        _forceUpdateEnergies = false;
        _lastEnergyRequestTimestamp = Now;
        UpdateBattleEnergies(answer.UpdatedResources);
        _refillEventBus.EnergiesUpdated.Invoke();
    }

    private void UpdateBattleEnergies(List<BattleEnergyResourceData> energies)
    {
        energies.ForEach(energy => _playerModel.GetEnergyData(energy.Type).Timestamp = energy.Timestamp);
        // The old amounts must be taken before SetResources, or there would be nothing to compare
        // the new ones with.
        var before = _playerModel.CaptureResources();
        _playerModel.SetResources(energies);
        foreach (var energy in energies)
        {
            var spent = before.GetValueOrDefault(energy.Type) - energy.Amount;
            // Only a drop counts as spending: from 10 to 7 reports 3, while a refill from 5 to 6
            // gives -1 and is not tracked.
            if (spent > 0)
            {
                ApplicationFacade.GetEventBus<TrackingEventBus>().SpendEnergy.Invoke(energy.Type, spent);
            }
        }
    }

    private void UpdateReroll()
    {
        if (_sendingReroll.IsHeld || !_rerollPatience.IsOver(Now))
        {
            return;
        }

        _elapsedSinceLastRerollRefresh += FrameTime.UnscaledDeltaTime;
        if (_forceUpdateArenaReroll || _elapsedSinceLastRerollRefresh > SecondsBetweenLooks)
        {
            _elapsedSinceLastRerollRefresh = 0;
            // Forcing skips both the pause between looks and IsRerollDue, but not an open request
            // or the patience.
            if (_forceUpdateArenaReroll || IsRerollDue())
            {
                SendRefillArenaRerollRequest();
            }
        }
    }

    /// <summary>
    /// Without a loaded arena config or private arena data nothing is due. Otherwise the rerolls
    /// must be below their cap and one fill period must have passed since the timestamp.
    /// </summary>
    private bool IsRerollDue() =>
        OrvaneConfig.LoadedConfig?.ArenaConfig is { } rules
        && _playerModel.ArenaData.Private is { } arena
        && _playerModel.GetResourceAmount(ResourceType.ArenaReroll) < rules.MaxRerollCapacity
        && Now > arena.RerollTimestamp + (rules.RerollFillRate * TimeModel.SecondsToMsLong);

    private void SendRefillArenaRerollRequest() =>
        _sendingReroll.HoldUntilAnswered(Backend.ArenaRerollAutoRefillRequest(new ArenaRerollAutoRefillRequest()))
            .AddFulfilled(OnRefillArenaRerollSuccess)
            .AddFailed(_ => _rerollPatience.Wait(Now));

    private void OnRefillArenaRerollSuccess(ArenaRerollAutoRefillResponse answer)
    {
        _rerollPatience.Recover();
        _forceUpdateArenaReroll = false;
        _playerModel.SetResources(answer.UpdatedResources);
        if (_playerModel.ArenaData.Private is { } arena)
        {
            // The next IsRerollDue counts from this time. Left at the old value, it would find a
            // reroll due again at once while below the cap.
            arena.RerollTimestamp = answer.Timestamp;
        }

        _refillEventBus.ArenaRerollUpdated.Invoke();
    }
}
