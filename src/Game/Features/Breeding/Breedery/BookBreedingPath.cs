/*
 * Opens the book's popup for one kind and, when its button is pressed, works through whatever
 * keeps the pair from the breeding spot. ShowPopup fills the popup, and a press asks
 * BreedingProposal afresh and hands the answer to OnGoToBreedingPressed. That either stops at the
 * breedery's own popup or queues the obstacles in a ConfirmationChain, whose last act raises
 * SetTwoBreedingDragons for BreedingController. Nothing is stored here: progress lives in the
 * chain, in the Question that OfferToEnd returns and in the player's model.
 */
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Navigation;
using Zodireru.Mvc;
using static Kelvar.DragonBreeding;

namespace Kelvar;

/// <summary>The way from a kind in the book to its parents on the breeding spot. What stands in the way is cleared first, one popup each.</summary>
public static class BookBreedingPath
{
    private const string BusyTitle = "battle_team_menu_dragons_breeding_title";

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    private static BreedingEventBus Events => ApplicationFacade.GetEventBus<BreedingEventBus>();

    private static KelvarNavigationManager Navigation => ApplicationFacade.GetManager<KelvarNavigationManager>();

    public static void ShowPopup(DragonData dragon)
    {
        ApplicationFacade.GetEventBus<TooltipEventBus>().HideTooltip.Invoke();
        var breeding = BreedingProposal.For(dragon);
        // A locked breedery ends the path before the popup exists, so the later steps only deal
        // with one that is too low or being upgraded.
        if (breeding.Status == BreedingStatus.BreederyLocked || !Player.BuildingsState.GetBuildingUnlocked(BuildingType.Breedery))
        {
            BuildingLockedPopupHandler.Show(BuildingType.Breedery);
            return;
        }

        Navigation.ShowPopup<BookOfDragonsPopupHandler>(out var popup);
        popup.Breeding = breeding;
        popup.DragonId = dragon.Id!;
        // Read once, when the popup is shown. A later Refresh redraws the parents but leaves the
        // button as it is.
        popup.IsVisible = IsGreen(breeding.Status);
        popup.ConfirmButtonLocalizationKey = "popup_goto_breedery";

        // The breedery may have grown and a parent been trained since the popup opened.
        popup.ConfirmCallback = () => OnGoToBreedingPressed(BreedingProposal.For(dragon), popup);
    }

    private static void OnGoToBreedingPressed(DragonBreeding breeding, BookOfDragonsPopupHandler popup)
    {
        // The proposal is newer than the button, so a parent may be gone by now.
        if (breeding is not { Dragon1: { } first, Dragon2: { } second })
        {
            return;
        }

        // The chain can't settle an upgrade or a level that is too low, so this comes before the
        // player is asked to pay or train.
        if (BuildingUtil.IsBuildingUpgrading(BuildingType.Breedery) || breeding.Status is BreedingStatus.BreederyTooLow or BreedingStatus.BreederyTooLowLocked)
        {
            ShowBreederyPopup(breeding.RarestParent);
            return;
        }

        var chain = new ConfirmationChain(() =>
        {
            popup.Close();
            Events.SetTwoBreedingDragons.Invoke(first.Uid, second.Uid, true);
        });
        // With one breeding in progress and parents of tier 0 and 2, two steps are queued: the
        // spot, then the first parent.
        foreach (var spot in Player.BreedSpots.Values.Where(static spot => spot.InProgress))
        {
            chain.Add(() => OfferToEnd(spot, popup));
        }

        foreach (var baby in new[] { first, second }.Where(static parent => parent.Tier == 0))
        {
            chain.Add(() => TrainingRequiredPopupHandler.Show(baby).Finally(() => Refresh(popup)));
        }

        chain.Run();
    }

    private static void Refresh(BookOfDragonsPopupHandler popup)
    {
        // Starts from the kind, not from the old parents, so a newly trained one counts. Without a
        // result it becomes null, and the popup then draws nothing new.
        popup.Breeding = popup.Breeding?.Result is { } kind ? BreedingProposal.For(kind) : null;
        popup.Refresh();
    }

    private static void ShowBreederyPopup(DragonRarity rarity)
    {
        var button = BuildingUtil.GenerateButtonAttributes(BuildingType.Breedery, BreedingView.ValidateCanUpgrade);
        Navigation.ShowPopup<ConfirmationPopupHandler>(out var popup);
        (popup.TitleLocalizationKey, popup.Illustration) = ("global_level_up_unlock_breedery_upgrade", "icons/hammer");
        popup.MessageText = BreedingCandidates.GetRequiredLevelText(rarity);
        popup.ShowClose = true;
        popup.MessageLocalizationKey = BuildingUtil.IsBuildingUpgrading(BuildingType.Breedery) ? "global_bod_breed_speedup" : null;
        (popup.ButtonText, popup.ButtonColor) = (button.ButtonLabel, button.ButtonColor);
        if (button is { IsInteractable: true, OnClickContextualAction: { } upgrade })
        {
            popup.Question.Then(upgrade);
        }
    }

    private static Question OfferToEnd(PlayerBreedSpotData spot, BookOfDragonsPopupHandler book)
    {
        var isFree = new Question();
        void End(Action ask)
        {
            // The order matters: GoOnWhenFree remembers the view that is current once the book is
            // closed, and must be listening before the command goes out.
            book.Close();
            GoOnWhenFree(spot.Id, isFree);
            ask();
        }

        if (spot.TimeLeft > 0)
        {
            SpeedUpUtil.ShowSpeedUpPopup(BusyTitle, "global_bod_breed_busy", () => spot.TimeLeft)
                .Then(() => End(() => Events.SpeedUpBreeding.Invoke(spot.Id))).Otherwise(isFree.End);
            return isFree;
        }

        Navigation.ShowPopup<ConfirmationPopupHandler>(out var popup);
        (popup.TitleLocalizationKey, popup.Illustration) = (BusyTitle, "icons/egg");
        popup.MessageLocalizationKey = "global_bod_breed_collect";
        popup.ButtonLocalizationKey = "global_collect_btn";
        popup.ShowClose = true;
        popup.Question.Then(() => End(() => Events.CollectEgg.Invoke(spot.Id))).Otherwise(isFree.End);
        return isFree;
    }

    /// <summary>
    /// After the child has been shown. The player may decline to pay or to make room, so the wait ends when they look at another dragon, and
    /// no other reward leads into the breedery.
    /// </summary>
    private static void GoOnWhenFree(string spotId, Question isFree)
    {
        var (waiting, book) = (new BusConnections(), Navigation.Model.CurrentView);
        waiting.Connect(Events.CollectEggCompleted, _ =>
        {
            waiting.Dispose();
            // A failed collection raises the same event with the spot still started, and isFree
            // then gets no answer. The spot is looked up again because BreedingController has put
            // a new object in its place.
            if (!Player.BreedSpots[spotId].IsStarted && Navigation.Model.CurrentView == book)
            {
                ApplicationFacade.GetEventBus<RewardSequenceEventBus>().FocusLost.ConnectOnce(isFree.Agree);
            }
        });
        waiting.Connect(ApplicationFacade.GetEventBus<TooltipEventBus>().ShowDragonTooltip, (_, _, _) => waiting.Dispose());
    }
}
