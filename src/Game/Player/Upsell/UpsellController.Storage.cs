/*
 * Sells room for eggs and dragons in exchange for runes. CheckHasEnoughCapacity adds what is
 * coming to what the player holds, and either runs the proceed callback at once or opens an offer,
 * or a notice when the limit leaves too little to sell. ForceCapacityUpsell opens the same popups
 * without asking whether room is needed. An accepted offer passes through the rune check to a
 * backend request, and the player model here is written from that request's answer alone, before
 * proceed runs.
 */
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Zodireru.Mvc;
using static Kelvar.UpsellPopupHandler;

namespace Kelvar;

/// <content>Room for eggs and for dragons, which runes extend up to a limit.</content>
public sealed partial class UpsellController
{
    private const string Egg = "egg";
    private const string Roster = "roster";

    /// <summary>The tutorials of hatching and breeding hand out a dragon whatever the room.</summary>
    private static bool IsRosterUnlimited =>
        ApplicationFacade.GetModel<TutorialsModel>() is var tutorials && (tutorials.IsInHatcheryTutorial() || tutorials.IsInBreedingTutorial());

    /// <summary>
    /// A capacity state that is still null counts as zero extra VIP room, so the first two
    /// conditions alone decide then.
    /// </summary>
    private static bool CanVipAddRoom =>
        Player.IsFeatureAvailable(Feature.Subscription)
        && Player.IsFeatureUnlocked(Feature.Subscription)
        && (Player.CapacityState?.ExtraVipRosterStorage ?? 0) < 1;

    private static void CheckHasEnoughCapacity(string storageType, int amount, Action? proceed, Action? cancel)
    {
        if (storageType is not (Egg or Roster))
        {
            return;
        }

        var now = GetCapacity(storageType, 0, 0);
        // Counts the slots that are lacking after the addition: 48 held of 50 with 5 coming gives
        // 3, while 2 coming gives 0, which still fits.
        var excess = now.CurrentAmount + amount - now.CurrentCapacity;
        if (excess <= 0 || (storageType == Roster && IsRosterUnlimited))
        {
            proceed?.Invoke();
        }
        else if (!CanBuyExtraStorage(storageType, excess))
        {
            // The whole excess must be for sale. With 3 slots lacking and 2 left below the limit,
            // the player gets this notice and no partial offer.
            ShowMaxExtraCapacityPopup(storageType, cancel);
        }
        else if (storageType == Egg)
        {
            ShowEggCapacityUpsellPopup(excess, proceed, cancel);
        }
        else
        {
            ShowRosterCapacityUpsellPopup(excess, amount, showVip: false, proceed, cancel);
        }
    }

    /// <summary>Offers the next step of room, whether the player needs it now or not.</summary>
    private static void ForceCapacityUpsell(string storageType, Action? proceed, Action? cancel)
    {
        if (storageType is not (Egg or Roster))
        {
            return;
        }

        // The configured step is cut to what the limit leaves, and never falls below zero: a step
        // of 5 with 3 left offers 3.
        var step = Math.Max(Math.Min(GetStorageForSale(storageType), OrvaneConfig.GetExtraStorageAmount(storageType)), 0);
        if (storageType == Egg && step > 0)
        {
            ShowEggCapacityUpsellPopup(step, proceed, cancel);
        }
        else if (storageType == Roster && (step > 0 || CanVipAddRoom))
        {
            // With a step of 0 this opens for the VIP room alone, and the popup then hides its
            // confirm button.
            ShowRosterCapacityUpsellPopup(step, amountOfDragons: 0, CanVipAddRoom, proceed, cancel);
        }
        else
        {
            ShowMaxExtraCapacityPopup(storageType, cancel);
        }
    }

    private static bool CanBuyExtraStorage(string storageType, int amount) => amount <= GetStorageForSale(storageType);

    private static int GetStorageForSale(string storageType) =>
        OrvaneConfig.GetMaxExtraStorage(storageType) - (Player.CapacityState?.GetExtraStorage(storageType) ?? 0);

    private static CapacityStruct GetCapacity(string storageType, int amountToBeLost, int extra)
    {
        var (held, capacity) = storageType == Egg
            ? (Player.GetResourceAmount(ResourceType.Egg), Player.GetEggCapacity())
            : (Player.Dragons.Count, Player.GetRosterCapacity());
        // With an extra of 0 both capacities are equal, which is how the plain check reads the
        // present state.
        return new CapacityStruct(default, amountToBeLost, held, capacity, capacity + extra);
    }

    private static void ShowEggCapacityUpsellPopup(int amount, Action? proceed, Action? cancel)
    {
        var popup = OfferStorage(PopupState.EggCapacity, Egg, amount, proceed, cancel);
        (popup.TitleText, popup.MessageText) = (Localize("hatch_storage_full_title"), Localize("hatch_storage_full_content_a"));
        popup.Capacity = GetCapacity(Egg, amount, amount);
    }

    private static void ShowRosterCapacityUpsellPopup(int extraSlotsNeeded, int amountOfDragons, bool showVip, Action? proceed, Action? cancel)
    {
        var popup = OfferStorage(PopupState.RosterCapacity, Roster, extraSlotsNeeded, proceed, cancel);
        (popup.TitleText, popup.MessageText) = (Localize("popup_title_roster_space"), Localize("popup_roster_full_content_b"));
        (popup.ShowConfirmButton, popup.ShowVip) = (extraSlotsNeeded > 0, showVip);
        popup.Capacity = GetCapacity(Roster, amountOfDragons, extraSlotsNeeded);
    }

    private static void ShowMaxExtraCapacityPopup(string storageType, Action? cancel)
    {
        var (title, message) = storageType == Egg
            ? ("popup_title_hatchery_space", "popup_egg_space_maxed")
            : ("popup_title_roster_space", "popup_roster_space_maxed");
        ShowRefusal(title, message, cancel);
    }

    private static UpsellPopupHandler OfferStorage(PopupState state, string storageType, int amount, Action? proceed, Action? cancel)
    {
        // Cost and amount are fixed here and captured by the button, so that the player pays the
        // price the popup shows.
        var cost = OrvaneConfig.GetCostForExtraStorage(storageType) * amount;
        var popup = ShowUpsellPopup(state, cancel);
        popup.ButtonText = Format("popup_upgrade_content_runes_btn", cost);
        popup.ButtonCallback = () => CheckHasEnough(ResourceType.Rune, cost, () => BuyExtraStorageRequest(storageType, amount, proceed), cancel);
        return popup;
    }

    private static void BuyExtraStorageRequest(string storageType, int amount, Action? proceed) => Backend
        .UpsellBuyExtraStorage(new UpsellBuyExtraStorageRequest { StorageType = storageType, Amount = amount })
        .AddFulfilled(answer => OnBuyExtraStorageSuccess(answer, proceed))
        .AddFailed(OnBackendError);

    private static void OnBuyExtraStorageSuccess(UpsellBuyExtraStorageResponse answer, Action? proceed)
    {
        // Resources and capacity are stored before the event, so its listeners read the new
        // values. The callback comes last because it may fill the new room at once.
        Player.SetResources(answer.UpdatedResources);
        Player.CapacityState = answer.CapacityStorage;
        ApplicationFacade.GetEventBus<ApplicationEventBus>().PlayerGameUpdated.Invoke();
        proceed?.Invoke();
    }
}
