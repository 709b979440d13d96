/*
 * Completes a quest several times over without playing it. The bus event leads to a check of the
 * energy, whose callback sends the request; the answer updates energies, resources and mission
 * tracking and then starts the win sequence. _requestInProgress is set from sending until the
 * answer or the failure, and calls in between are dropped. News is held back before sending; this
 * class releases it only on failure and leaves it held when the win sequence starts.
 */
using Kelvar.Core;
using Kelvar.Data;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Sends the commands of the quests, one at a time.</summary>
public sealed class TieredQuestsController : IController
{
    private readonly BusConnections _connections = new();
    private readonly TieredQuestsEventBus _tieredQuestsEventBus = ApplicationFacade.GetEventBus<TieredQuestsEventBus>();
    private bool _requestInProgress;

    public TieredQuestsController() => _connections.Connect(_tieredQuestsEventBus.AutoCompleteQuestExploration, AutoCompleteQuestExploration);

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    public void Update()
    {
    }

    public void Dispose() => _connections.Dispose();

    // The egg quest of the map.

    private void AutoCompleteQuestExploration(TieredQuestEconomyData economy, int count) => ApplicationFacade.GetEventBus<UpsellEventBus>()
        .CheckHasEnoughResources.Invoke(ResourceType.PuzzleEnergy, economy.EnergyCost * count, () => SendAutoCompleteQuestExplorationRequest(count), null);

    private void SendAutoCompleteQuestExplorationRequest(int count)
    {
        if (_requestInProgress)
        {
            return;
        }

        _requestInProgress = true;
        HoldBackNews(true);
        // Taken before sending, because OnAutoCompleted overwrites the amounts and needs the old
        // ones to work out the gains.
        var before = Player.CaptureResources();
        ApplicationFacade.GetManager<IBackend>().AutoCompleteQuest(new AutoCompleteQuestRequest { RepetitionCount = count })
            .AddFulfilled(answer => OnAutoCompleted(answer, before))
            .AddFailed(error =>
            {
                // Reset before the retry is offered, since the retry runs this same method and
                // would stop at the guard. It doesn't repeat the energy check.
                _requestInProgress = false;
                HoldBackNews(false);
                NetworkUtil.HandleErrorWithRetry(error, () => SendAutoCompleteQuestExplorationRequest(count), inBootstrap: false);
            });
    }

    private void OnAutoCompleted(AutoCompleteQuestResponse answer, Dictionary<ResourceType, int> before)
    {
        _requestInProgress = false;
        var refill = ApplicationFacade.GetEventBus<RefillEventBus>();
        refill.UpdateBattleEnergies.Invoke(answer.UpdatedEnergy);
        refill.EnergiesUpdated.Invoke();
        Player.SetResources(answer.UpdatedResources);
        foreach (var resource in answer.UpdatedResources)
        {
            // The answer holds new totals, not gains: 120 now and 100 before counts as 20 earned.
            // A resource missing from the snapshot starts from 0, and one that fell or stayed the
            // same isn't tracked.
            if (resource.Amount - before.GetValueOrDefault(resource.Type) is > 0 and var earned)
            {
                ApplicationFacade.GetEventBus<TrackingEventBus>().BattleResourceEarned.Invoke(BattleType.TieredQuest, resource.Type, earned);
            }
        }

        ApplicationFacade.GetEventBus<BattleEventBus>().PlayAutoCompleteQuestWinSequence.Invoke(answer.Rewards, before, Player.CaptureTrust());
    }

    /// <summary>Banners and counters must not tell the rewards before their cards do.</summary>
    private static void HoldBackNews(bool holds)
    {
        // One event takes "enabled" and the other "locked", hence the single negation.
        var navigation = ApplicationFacade.GetEventBus<NavigationEventBus>();
        navigation.EnableTopBannerNotifications.Invoke(!holds);
        navigation.SetTopBarResourcesLocked.Invoke(holds);
    }
}
