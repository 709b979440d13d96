using Kelvar.Core;
using Kelvar.Data;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Keeps the book of dragons.</summary>
public sealed class BookController : IController
{
    private readonly BusConnections _connections = new();
    private readonly BookEventBus _bookEventBus = ApplicationFacade.GetEventBus<BookEventBus>();
    private readonly LeasedSwitch _claiming = new();

    public BookController()
    {
        _connections.Connect(_bookEventBus.RegisterRoster, SendRegisterRosterRequest);
        _connections.Connect(_bookEventBus.ClaimReward, SendClaimBookReward);
        _connections.Connect(ApplicationFacade.GetEventBus<TutorialsEventBus>().TutorialStatesReceived, RegisterRoster);
    }

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    private static IBackend Backend => ApplicationFacade.GetManager<IBackend>();

    public void Update()
    {
    }

    public void Dispose() => _connections.Dispose();

    /// <summary>The dragons of the first tutorial enter the book when it is over.</summary>
    private void RegisterRoster()
    {
        var basic = ApplicationFacade.GetModel<TutorialsModel>().TutorialStates.GetValueOrDefault(TutorialsModel.BasicTutorialId);
        if (Player.Dragons.OwnedCount == 0 && basic?.OverallState == TutorialOverallState.Done)
        {
            _bookEventBus.RegisterRoster.Invoke();
        }
    }

    private static void SendRegisterRosterRequest() => Backend.GetBookState(new GetBookStateRequest()).AddFulfilled(answer =>
    {
        Player.ResetOwnedDragons(answer.OwnedDragons);
        Player.SetBookState(answer.BookState);
    });

    private void SendClaimBookReward(string familyId, int count)
    {
        if (_claiming.IsHeld)
        {
            return;
        }

        _claiming.HoldUntilAnswered(Backend.ClaimBookReward(new ClaimBookRewardRequest { DragonId = familyId, Count = count }))
            .AddFulfilled(OnClaimBookReward)
            .AddFailed(error => NetworkUtil.HandleErrorWithRetry(
                error, () => SendClaimBookReward(familyId, count), inBootstrap: false, whenDone: () => _bookEventBus.OnRewardClaimed.Invoke(familyId, count, new RewardPayload())));
    }

    private void OnClaimBookReward(ClaimBookRewardResponse answer)
    {
        // The row of the book shows a single resource itself. It may be gone by now, so everything else is done here.
        var playsSequence = !answer.Rewards.IsSingleResource;
        var gain = new RewardSequencePayload(answer.Rewards, Player.UpdateDragons(answer.Rewards.PlayerDragonsGiven, updateCache: true), Player.CaptureTrust());
        using var counters = playsSequence ? ApplicationFacade.GetEventBus<NavigationEventBus>().SetTopBarResourcesLocked.Hold() : null;
        Player.SetResources(answer.UpdatedResources);
        Player.SetOwnedDragons(answer.OwnedDragons);
        Player.SetBookState(answer.BookState);
        _bookEventBus.OnRewardClaimed.Invoke(answer.FamilyId, answer.Count, answer.Rewards);
        ApplicationFacade.GetEventBus<NotificationEventBus>().RefreshNotificationBadges.Invoke();
        if (playsSequence)
        {
            ApplicationFacade.GetEventBus<RewardSequenceEventBus>().Play.Invoke(gain, RewardSequenceStep.PlayAllSteps);
        }
    }
}
