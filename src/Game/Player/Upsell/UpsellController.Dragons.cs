/*
 * Checks that enough copies of a dragon are free to be used up. CheckHasEnoughDragonCopies counts
 * all copies and those in breeding spots, and then goes one of three ways: a popup for too few
 * copies, proceed for enough free ones, or an offer to speed up a breeding that holds one back.
 */
using Kelvar.Data.OnlineOptions;
using Zodireru.Mvc;

namespace Kelvar;

/// <content>The copies of a dragon that its training uses up.</content>
public sealed partial class UpsellController
{
    private static void CheckHasEnoughDragonCopies(string dragonUid, int required, Action? proceed, Action? cancel)
    {
        var dragon = Player.Dragons[dragonUid];
        var copies = new List<PlayerDragonData>();
        Player.Dragons.GetAllCopies(dragon, copies);
        // A copy with a breeding spot is busy and doesn't count as free. With 3 copies, 1 of them
        // busy, a need of 2 goes on, a need of 3 leads to the breeding offer, and a need of 4 to
        // the upsell popup.
        var busySpots = copies.Select(copy => copy.BreedSpot).Where(spot => !string.IsNullOrEmpty(spot)).ToList();
        if (copies.Count < required)
        {
            ShowDragonUpsellPopup(dragon.Id, required, cancel);
        }
        else if (copies.Count - busySpots.Count >= required)
        {
            proceed?.Invoke();
        }
        else
        {
            // The spending ends here, before the offer opens. Speeding up the breeding doesn't
            // resume it.
            cancel?.Invoke();
            // There is at least one busy spot here, since all copies together suffice and the free
            // ones don't. Only the first is offered.
            OfferToEndBreeding(busySpots[0]!);
        }
    }

    /// <summary>Dragons are drawn in the shop only, so there is no button for them here.</summary>
    private static void ShowDragonUpsellPopup(string dragonId, int required, Action? cancel)
    {
        var popup = ShowUpsellPopup(UpsellPopupHandler.PopupState.DragonCopy, cancel);
        popup.TitleText = Format("nur_train_dragon_required_title", Localize("popup_title_runes"));
        popup.MessageText = Localize("nur_train_dragon_required_content");
        (popup.DragonCopyId, popup.DragonCopyAmount, popup.ShowConfirmButton) = (dragonId, required, false);
    }

    /// <summary>
    /// A spot that is no longer found counts as having no time left when the price is worked out.
    /// </summary>
    private static void OfferToEndBreeding(string spotId) => SpeedUpUtil.ShowSpeedUpPopup(
        "breed_in_progress_title",
        "breed_cannot_upgrade_during_breed_content",
        OrvaneConfig.GetSpeedUpCost(Player.BreedSpots.GetValueOrDefault(spotId)?.TimeLeft ?? 0),
        () => ApplicationFacade.GetEventBus<BreedingEventBus>().SpeedUpBreeding.Invoke(spotId, null));
}
