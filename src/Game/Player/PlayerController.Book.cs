/*
 * Keeps the player's book of dragons in step with the server. Roster and claim requests go to the
 * backend, and the PlayerModel changes only when an answer arrives; a claim's answer is then
 * announced on the book's event bus. The flag lets one claim run at a time.
 */
using Zodireru.Mvc;

namespace Kelvar;

/// <content>The book of dragons.</content>
public sealed partial class PlayerController
{
    private readonly BookEventBus _bookEventBus = ApplicationFacade.GetEventBus<BookEventBus>();
    private bool _bookOfDragonsClaimInProgress;

    /// <summary>The dragons of the first tutorial enter the book when it is over.</summary>
    private void RegisterRoster()
    {
        var basic = ApplicationFacade.GetModel<TutorialsModel>().TutorialStates.GetValueOrDefault(TutorialsModel.BasicTutorialId);
        // OwnedCount counts kinds ever owned, not dragons held, so a player who released some
        // dragons doesn't pass for a new one.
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
        if (_bookOfDragonsClaimInProgress)
        {
            return;
        }

        _bookOfDragonsClaimInProgress = true;
        Backend.ClaimBookReward(new ClaimBookRewardRequest { DragonId = familyId, Count = count })
            .AddFulfilled(OnClaimBookReward)
            .AddFailed(_ => _bookOfDragonsClaimInProgress = false)
            .AddCancelled(() => _bookOfDragonsClaimInProgress = false);
    }

    private void OnClaimBookReward(ClaimBookRewardResponse answer)
    {
        // Cleared before the event, so that a listener can send the next claim at once.
        _bookOfDragonsClaimInProgress = false;
        Player.SetResources(answer.UpdatedResources);
        // Adds to the known kinds, where the roster answer replaces them.
        Player.SetOwnedDragons(answer.OwnedDragons);
        Player.SetBookState(answer.BookState);
        _bookEventBus.OnRewardClaimed.Invoke(answer.FamilyId, answer.Count, answer.Rewards);
    }
}
