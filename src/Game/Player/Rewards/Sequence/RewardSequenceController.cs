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
/// </summary>
public sealed class RewardSequenceController : IController
{
    /// <summary>From so many on nobody can tell any more what he has got.</summary>
    private const int CardsToSumUp = 6;

    private readonly BusConnections _connections = new();
    private readonly RewardSequenceEventBus _sequenceEvents = ApplicationFacade.GetEventBus<RewardSequenceEventBus>();
    private readonly NavigationEventBus _navigationEvents = ApplicationFacade.GetEventBus<NavigationEventBus>();
    private readonly RewardSequenceModel _model = ApplicationFacade.GetModel<RewardSequenceModel>();

    /// <summary>What has come since the sequence began. Its cards follow those that are on the screen.</summary>
    private readonly Queue<RewardSequencePayload> _next = new();
    private bool _takesMore;
    private Routine? _sequence;
    private bool _isPlayingCards;
    private RewardPayload? _shown;

    /// <summary>What will be shown once the player has answered a question.</summary>
    private RewardPayload? _waiting;

    /// <summary>The steps of the sequence that has yet to tell its end.</summary>
    private RewardSequenceStep? _unfinished;

    public RewardSequenceController()
    {
        _connections.Connect(_sequenceEvents.Play, Play);
        _connections.Connect(_sequenceEvents.FocusLost, OnSequenceFocusLost);
        _connections.Connect(ApplicationFacade.GetEventBus<RewardVideoEventBus>().OnVideoEnded, _model.TakeTime);
    }

    private static KelvarNavigationManager Navigation => ApplicationFacade.GetManager<KelvarNavigationManager>();

    public void Update()
    {
    }

    public void Dispose() => _connections.Dispose();

    /// <summary>Has the pictures of all cards fetched side by side. One that is missing holds nothing up.</summary>
    private static List<PromiseBase?> LoadRewardAssets(List<RewardCard> cards) =>
        cards.ConvertAll(static PromiseBase? (card) => card.Picture?.Load()?.AddFulfilled(static picture => Sprites.Prepare(picture)));

    private void Play(RewardSequencePayload? payload, RewardSequenceStep steps)
    {
        payload?.Rewards.FetchLeftovers();
        if (payload != null && steps.HasFlag(RewardSequenceStep.Execute))
        {
            if (_takesMore && _sequence is { IsRunning: true })
            {
                _next.Enqueue(payload);
                _unfinished |= steps & RewardSequenceStep.MoveSequence;
                return;
            }

            // There is one screen for the cards. It is either still to come or on its way out, and one end counts for both.
            if (_unfinished is { } earlier)
            {
                RuntimeHook.StopRoutine(_sequence);
                _isPlayingCards = false;
                TellWaiting();
                steps |= (earlier & RewardSequenceStep.MoveSequence) | RewardSequenceStep.ShowView;
            }

            _unfinished = steps;
        }

        // A call that only opens the view ends at once, and must not take the place of a sequence that is running.
        if (RuntimeHook.StartRoutine(PlaySequence(payload, steps).ToRecursive()) is { IsRunning: true } running)
        {
            _sequence = running;
        }
    }

    private IEnumerator PlaySequence(RewardSequencePayload? payload, RewardSequenceStep steps)
    {
        if (payload != null && ClosesQuestion(payload))
        {
            // What follows from his answer may be on its way by then.
            _waiting = payload.Rewards;
            while (ClosesQuestion(payload) || !ScreenGate.IsAtRest)
            {
                yield return null;
            }

            _waiting = null;
        }

        _model.SequenceWillPlay = true;
        var opening = steps.HasFlag(RewardSequenceStep.ShowView) && !ScreenGate.IsFighting ? Navigation.GoToView<RewardSequenceView>() : null;
        if (steps.HasFlag(RewardSequenceStep.Execute) && payload != null)
        {
            yield return Execute(payload, opening);
            yield break;
        }

        MoveOn(steps);
        _model.SequenceWillPlay = false;
    }

    /// <summary>In lessons nothing is asked but by them, and they wait for the cards.</summary>
    private static bool ClosesQuestion(RewardSequencePayload payload) => payload.HasNewQuestion?.Invoke() == true
        && !Navigation.Model.IsViewLoaded<RewardSequenceView>()
        && !ApplicationFacade.GetModel<TutorialsModel>().IsTutorialActive();

    /// <summary>The answer has brought him something else, whose cards come now.</summary>
    private void TellWaiting()
    {
        TellOf(_waiting);
        _waiting = null;
    }

    /// <summary>No card of these was seen.</summary>
    private void TellOfNext()
    {
        while (_next.TryDequeue(out var next))
        {
            TellOf(next.Rewards);
        }
    }

    private static void TellOf(RewardPayload? rewards)
    {
        if (rewards is { HasRewards: true })
        {
            RewardSequenceEventBus.Tell(rewards);
        }
    }

    private IEnumerator Execute(RewardSequencePayload payload, PromiseBase? opening)
    {
        _takesMore = true;
        var cards = new RewardCards(payload).Deal();
        var pictures = LoadRewardAssets(cards);

        // Nothing may tell what the cards will, and the view holds it back only from when it is there.
        using (_navigationEvents.SetTopBarResourcesLocked.Hold())
        using (_navigationEvents.EnableTopBannerNotifications.Hold())
        {
            // Whoever plays a sequence may begin to listen for its end after the call.
            do
            {
                yield return null;
                if (ScreenGate.IsFighting)
                {
                    TellInBattle(payload.Rewards);
                    yield break;
                }
            }
            while (opening is { IsDone: false });
        }

        (_isPlayingCards, _shown) = (true, payload.Rewards);
        if (Navigation.Model.GetView<RewardSequenceView>() is not { GameObject.Active: true })
        {
            // This stops the routine here, and has told its end.
            OnSequenceFocusLost();
            yield return null;
        }

        yield return PlayCards(payload, cards, pictures);
        var (exits, previousPoints) = (payload.AutoExit, payload.PreviousDraftMeterPoint);
        while (_next.TryDequeue(out var next))
        {
            _shown = next.Rewards;
            cards = new RewardCards(next).Deal();
            yield return PlayCards(next, cards, LoadRewardAssets(cards));
            (exits, previousPoints) = (exits && next.AutoExit, previousPoints ?? next.PreviousDraftMeterPoint);
        }

        // From here on the view loses its focus because this closes it.
        (_isPlayingCards, _takesMore) = (false, false);
        if (exits && _model.AutoExitNextSequence && Navigation.Model.IsViewLoaded<RewardSequenceView>())
        {
            if (RewardSequenceView.LiesOverCloseButton)
            {
                _navigationEvents.SetBottomBarBackgroundOnly.Invoke();
                yield return null;
            }

            yield return Navigation.RemoveView<RewardSequenceView>().GetYieldInstruction();
        }

        _model.AutoExitNextSequence = true;
        ApplicationFacade.GetEventBus<DraftsEventBus>().ShowDraftNotification.Invoke(previousPoints);
        End();
    }

    /// <summary>An answer that is late tears nobody out of a fight that he has begun meanwhile.</summary>
    private void TellInBattle(RewardPayload rewards)
    {
        TellOf(rewards);
        TellOfNext();
        End();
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

    private IEnumerator PlayCards(RewardSequencePayload payload, List<RewardCard> cards, List<PromiseBase?> pictures)
    {
        var isSummedUp = (cards.Count >= CardsToSumUp || payload.HatchesMoreOfTheSame) && !payload.WasListed;
        _model.Begin(payload, isSummedUp);
        if (payload.Rewards.RawResourcesGiven.ContainsKey((int)ResourceType.Medal))
        {
            _navigationEvents.SetTopBarLayout.Invoke(ZazAvadadTopBar.Layout.All);
        }

        if (cards.Count <= 1)
        {
            _sequenceEvents.HideCardCount.Invoke();
        }

        if (payload.ChestId != null && cards.Count > 0)
        {
            var opened = _sequenceEvents.PlayNextInSequence.GetYieldInstruction();
            _sequenceEvents.OpenChest.Invoke();
            yield return opened;
        }

        for (var i = 0; i < cards.Count; i++)
        {
            while (pictures[i] is { IsDone: false })
            {
                yield return null;
            }

            // Listens before it sends, because the view may answer at once.
            var seen = _sequenceEvents.PlayNextInSequence.GetYieldInstruction();
            cards[i].Show(cards.Count - i - 1);
            yield return seen;
            cards[i].Shown?.Invoke();
        }

        _model.End(payload);
        if (_model.ShowsRestAtOnce || isSummedUp)
        {
            var seen = _sequenceEvents.PlayNextInSequence.GetYieldInstruction();
            _sequenceEvents.PlayOverview.Invoke();
            yield return seen;
        }

        _model.KnowsOfMail |= payload.Rewards.RawResourceOverflow.Values.Any(static left => left > 0);
        yield return TryRateGame(payload);
    }

    /// <summary>Another screen has covered the cards, maybe before the first of them: those that are left are dropped.</summary>
    private void OnSequenceFocusLost()
    {
        if (!_isPlayingCards)
        {
            return;
        }

        RuntimeHook.StopRoutine(_sequence);
        if (ScreenGate.IsFighting)
        {
            // The battle was on its way already when the cards came.
            TellOf(_shown);
        }

        TellOfNext();
        End();
    }

    /// <summary>Tells who waits for it that this presentation is over, whether or not all of it was seen.</summary>
    private void End()
    {
        var steps = _unfinished;
        _isPlayingCards = false;
        _takesMore = false;
        _unfinished = null;
        _model.SequenceWillPlay = false;
        _sequenceEvents.SequenceDone.Invoke();
        MoveOn(steps);
    }

    private static void MoveOn(RewardSequenceStep? steps)
    {
        if (steps?.HasFlag(RewardSequenceStep.MoveSequence) == true)
        {
            ApplicationFacade.GetEventBus<ShopEventBus>().MoveSequence.Invoke();
        }
    }
}
