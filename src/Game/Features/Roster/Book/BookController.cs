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
        _connections.Connect(_bookEventBus.ClaimAllRewards, SendClaimAllBookRewards);
        _connections.Connect(ApplicationFacade.GetEventBus<TutorialsEventBus>().TutorialStatesReceived, RegisterRoster);
    }

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    private static IBackend Backend => ApplicationFacade.GetManager<IBackend>();

    public void Update()
    {
    }

    public void Dispose() => _connections.Dispose();

    /// <summary>The dragons of the first tutorial enter the book when it is over, and those that a check point has taken back leave it.</summary>
    private void RegisterRoster()
    {
        var tutorials = ApplicationFacade.GetModel<TutorialsModel>();
        var basic = tutorials.TutorialStates.GetValueOrDefault(TutorialsModel.BasicTutorialId);
        if (tutorials.TutorialProgressWasReset || (Player.Dragons.OwnedCount == 0 && basic?.OverallState == TutorialOverallState.Done))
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
        if (!_claiming.IsHeld)
        {
            Claim(familyId, count, new Gifts());
        }
    }

    private void SendClaimAllBookRewards()
    {
        if (!_claiming.IsHeld && GetFirstStep() is var (family, count))
        {
            Claim(family, count, new Gifts { AreOfWholeBook = true });
        }
    }

    private void ClaimRestOf(string familyId)
    {
        if (Player.GetNextBookReward(familyId) is { } next)
        {
            SendClaimBookReward(familyId, next.DragonCount);
        }
    }

    /// <summary>None when the whole book is claimed.</summary>
    private static (string Family, int Count)? GetFirstStep() => Player.GetClaimableFamilies()
        .Select(static family => Player.GetNextBookReward(family.Id!) is { } step ? (family.Id!, step.DragonCount) : ((string, int)?)null)
        .FirstOrDefault(static step => step != null);

    /// <param name="gifts">What the steps before this one have brought.</param>
    private void Claim(string familyId, int count, Gifts gifts)
    {
        var request = _claiming.HoldUntilAnswered(Backend.ClaimBookReward(new ClaimBookRewardRequest { DragonId = familyId, Count = count }))
            .AddFulfilled(answer => OnClaimBookReward(answer, gifts))
            .AddFailed(error =>
            {
                if (gifts.Rewards.HasRewards)
                {
                    Show(familyId, count - 1, gifts);
                }

                // The player's wish isn't fulfilled by the one step whose answer was lost.
                Action goOn = gifts.AreOfWholeBook ? SendClaimAllBookRewards : () => ClaimRestOf(familyId);
                NetworkUtil.HandleErrorWithRetry(error, goOn, inBootstrap: false, whenDone: () =>
                {
                    _bookEventBus.OnRewardClaimed.Invoke(familyId, count, new RewardPayload());
                    goOn();
                });
            });

        // The counters wait for the show.
        ApplicationFacade.GetEventBus<NavigationEventBus>().SetTopBarResourcesLocked.HoldDuring(request);
    }

    /// <summary>
    /// One tap takes all that the family or the whole book has ready, step by step, and shows it at once. The player has it before the next step, or it would
    /// pass for what that one has brought if its answer were lost.
    /// </summary>
    private void OnClaimBookReward(ClaimBookRewardResponse answer, Gifts gifts)
    {
        var step = BookDatabase.Get().GetFamilyById(answer.FamilyId)?.Rewards?.Find(step => step.DragonCount == answer.Count);
        gifts.ChestId = gifts.Rewards.HasRewards ? null : RewardUtil.GetSingleChestReward(step?.Reward)?.AdditionalData;
        gifts.NewKinds.AddRange(Player.UpdateDragons(answer.Rewards.PlayerDragonsGiven, updateCache: true));
        RewardPayload.Add(gifts.Rewards, answer.Rewards);
        Player.SetResources(answer.UpdatedResources);
        Player.SetOwnedDragons(answer.OwnedDragons);
        Player.SetBookState(answer.BookState);
        if (Player.GetNextBookReward(answer.FamilyId) is { } next)
        {
            Claim(answer.FamilyId, next.DragonCount, gifts);
        }
        else if (gifts.AreOfWholeBook && GetFirstStep() is var (family, count))
        {
            Claim(family, count, gifts);
        }
        else
        {
            Show(answer.FamilyId, answer.Count, gifts);
        }
    }

    private void Show(string familyId, int count, Gifts gifts)
    {
        _bookEventBus.OnRewardClaimed.Invoke(gifts.AreOfWholeBook ? "" : familyId, count, gifts.Rewards);
        ApplicationFacade.GetEventBus<NotificationEventBus>().RefreshNotificationBadges.Invoke();

        // The row of the book shows a single resource itself. It may be gone by now, so everything else is done here.
        if (gifts.AreOfWholeBook || !gifts.Rewards.IsSingleResource)
        {
            var gain = new RewardSequencePayload(gifts.Rewards, gifts.NewKinds, Player.CaptureTrust())
            {
                ComesTogether = true,
                HasNewQuestion = gifts.HasNewQuestion,
                ChestId = gifts.ChestId,
            };
            ApplicationFacade.GetEventBus<RewardSequenceEventBus>().Play.Invoke(gain, RewardSequenceStep.PlayAllSteps);
        }
    }

    /// <summary>What the steps have brought so far.</summary>
    private sealed class Gifts
    {
        /// <summary>And not of a single family, whose row would show them.</summary>
        public bool AreOfWholeBook { get; init; }

        public RewardPayload Rewards { get; } = new();

        public List<string> NewKinds { get; } = [];

        /// <summary>The chest that all of it was in. None if there was more than that.</summary>
        public string? ChestId { get; set; }

        /// <summary>Only the first command is the player's own.</summary>
        public Func<bool> HasNewQuestion { get; } = ScreenGate.RememberQuestions();
    }
}
