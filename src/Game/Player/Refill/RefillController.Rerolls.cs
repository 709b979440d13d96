/*
 * Asks the server to top up arena rerolls, either because one should have grown or because an
 * update was forced. UpdateReroll adds up frame time, looks once enough has passed, and keeps to
 * one request at a time. The answer brings both the new amounts and the timestamp from which the
 * next reroll is counted.
 */
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;

namespace Kelvar;

/// <content>The choices of another opponent in the arena.</content>
public sealed partial class RefillController
{
    private float _elapsedSinceLastRerollRefresh;
    private bool _isSendingArenaRerollRequest;
    private bool _forceUpdateArenaReroll;

    private void UpdateReroll()
    {
        if (_isSendingArenaRerollRequest)
        {
            return;
        }

        _elapsedSinceLastRerollRefresh += FrameTime.UnscaledDeltaTime;
        if (_forceUpdateArenaReroll || _elapsedSinceLastRerollRefresh > SecondsBetweenLooks)
        {
            _elapsedSinceLastRerollRefresh = 0;
            if (_forceUpdateArenaReroll || IsRerollDue())
            {
                // Cleared before sending, so a forced request that fails is not forced again;
                // later tries depend on IsRerollDue.
                _forceUpdateArenaReroll = false;
                SendRefillArenaRerollRequest();
            }
        }
    }

    private bool IsRerollDue() =>
        OrvaneConfig.LoadedConfig?.ArenaConfig is { } rules
        && _playerModel.ArenaData.Private is { } arena
        && _playerModel.GetResourceAmount(ResourceType.ArenaReroll) < rules.MaxRerollCapacity
        && Now > arena.RerollTimestamp + (rules.RerollFillRate * TimeModel.SecondsToMsLong);

    private void SendRefillArenaRerollRequest()
    {
        _isSendingArenaRerollRequest = true;
        // Failure and cancellation must both free the flag, or UpdateReroll would return early
        // from then on.
        Backend.ArenaRerollAutoRefillRequest(new ArenaRerollAutoRefillRequest())
            .AddFulfilled(OnRefillArenaRerollSuccess)
            .AddFailed(_ => _isSendingArenaRerollRequest = false)
            .AddCancelled(() => _isSendingArenaRerollRequest = false);
    }

    private void OnRefillArenaRerollSuccess(ArenaRerollAutoRefillResponse answer)
    {
        _isSendingArenaRerollRequest = false;
        _playerModel.SetResources(answer.UpdatedResources);
        if (_playerModel.ArenaData.Private is { } arena)
        {
            arena.RerollTimestamp = answer.Timestamp;
        }

        _refillEventBus.ArenaRerollUpdated.Invoke();
    }
}
