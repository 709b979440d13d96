using System.Collections;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>
/// Shows what the player has gained, one card after the other. It changes nothing of the player's: the features do that before.
/// In a game without the screen for the cards a sequence has none to wait for, and ends as any other does.
/// </summary>
public sealed class RewardSequenceController : IController
{
    private const string ViewName = "RewardSequenceView";

    private readonly BusConnections _connections = new();
    private readonly RewardSequenceEventBus _sequenceEvents = ApplicationFacade.GetEventBus<RewardSequenceEventBus>();
    private readonly NavigationEventBus _navigationEvents = ApplicationFacade.GetEventBus<NavigationEventBus>();
    private readonly RewardSequenceModel _model = ApplicationFacade.GetModel<RewardSequenceModel>();
    private Routine? _sequence;
    private bool _isPlayingCards;

    public RewardSequenceController()
    {
        _connections.Connect(_sequenceEvents.Play, Play);
        _connections.Connect(_sequenceEvents.FocusLost, OnSequenceFocusLost);
    }

    private static KelvarNavigationManager Navigation => ApplicationFacade.GetManager<KelvarNavigationManager>();

    public void Update()
    {
    }

    public void Dispose() => _connections.Dispose();

    private void Play(RewardSequencePayload? payload, RewardSequenceStep steps) =>
        _sequence = RuntimeHook.StartRoutine(PlaySequence(payload, steps).ToRecursive());

    private IEnumerator PlaySequence(RewardSequencePayload? payload, RewardSequenceStep steps)
    {
        _model.SequenceWillPlay = true;
        var view = KelvarNavigationManager.FindView(ViewName);
        if (view != null)
        {
            ShowRewardView(view, steps);
        }

        if (steps.HasFlag(RewardSequenceStep.Execute) && payload != null)
        {
            yield return Execute(payload, view);
        }

        if (steps.HasFlag(RewardSequenceStep.MoveSequence))
        {
            ApplicationFacade.GetEventBus<ShopEventBus>().MoveSequence.Invoke();
        }

        _model.SequenceWillPlay = false;
    }

    private void ShowRewardView(Type view, RewardSequenceStep steps)
    {
        _navigationEvents.EnableTopBannerNotifications.Invoke(false);
        if (steps.HasFlag(RewardSequenceStep.ShowView))
        {
            Navigation.GoToView(view);
        }
    }

    private IEnumerator Execute(RewardSequencePayload payload, Type? view)
    {
        yield return view == null ? PassWithoutCards(payload) : PlayOn(view, payload);
        _model.AutoExitNextSequence = true;
        _navigationEvents.EnableTopBannerNotifications.Invoke(true);
        ApplicationFacade.GetEventBus<DraftsEventBus>().ShowDraftNotification.Invoke(payload.PreviousDraftMeterPoint);
        _sequenceEvents.SequenceDone.Invoke();
    }

    private IEnumerator PlayOn(Type view, RewardSequencePayload payload)
    {
        _isPlayingCards = true;
        while (!Navigation.Model.IsViewLoaded(view))
        {
            yield return null;
        }

        if (payload.Rewards.RawResourcesGiven.ContainsKey((int)ResourceType.Medal))
        {
            _navigationEvents.SetTopBarLayout.Invoke(ZazAvadadTopBar.Layout.All);
        }

        yield return PlayCards(new RewardCards(payload).Deal());
        yield return TryRateGame(payload);

        // From here on the view loses its focus because this closes it.
        _isPlayingCards = false;
        if (payload.AutoExit && _model.AutoExitNextSequence)
        {
            yield return Navigation.RemoveView(view).GetYieldInstruction();
        }
    }

    /// <summary>Does what the screen does when it goes: the counters that were held for the cards show the gain.</summary>
    private IEnumerator PassWithoutCards(RewardSequencePayload payload)
    {
        // Whoever plays a sequence may begin to listen for its end after the call.
        yield return null;
        yield return TryRateGame(payload);
        _navigationEvents.SetTopBarResourcesLocked.Invoke(false);
        _sequenceEvents.ViewRemoved.Invoke();
    }

    private static IEnumerator TryRateGame(RewardSequencePayload payload)
    {
        var isAsking = payload.CanRate;
        if (isAsking)
        {
            ApplicationFacade.GetEventBus<ApplicationEventBus>().TryRateGame.Invoke(() => isAsking = false);
        }

        while (isAsking)
        {
            yield return null;
        }
    }

    private IEnumerator PlayCards(List<RewardCard> cards)
    {
        if (cards.Count <= 1)
        {
            _sequenceEvents.HideCardCount.Invoke();
        }

        for (var i = 0; i < cards.Count; i++)
        {
            // Listens before it sends, because the view may answer at once.
            var seen = _sequenceEvents.PlayNextInSequence.GetYieldInstruction();
            cards[i].Show(cards.Count - i - 1);
            yield return seen;
            cards[i].Shown?.Invoke();
        }
    }

    /// <summary>Another screen has covered the cards: those that are left are dropped.</summary>
    private void OnSequenceFocusLost()
    {
        if (!_isPlayingCards)
        {
            return;
        }

        RuntimeHook.StopRoutine(_sequence);
        _isPlayingCards = false;
        _model.SequenceWillPlay = false;
        _navigationEvents.EnableTopBannerNotifications.Invoke(true);
        _sequenceEvents.SequenceDone.Invoke();
    }
}
