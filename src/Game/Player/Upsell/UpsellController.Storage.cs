using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Navigation;
using Zodireru.Mvc;

namespace Kelvar;

/// <content>Room for eggs and for dragons, which runes extend up to a limit.</content>
public sealed partial class UpsellController
{
    private const string Egg = "egg";
    private const string Roster = "roster";

    private static void CheckHasEnoughCapacity(string storageType, int amount, Action? proceed, Action? cancel)
    {
        if (GetRoom(storageType) is not { } room)
        {
            return;
        }

        if (amount <= room)
        {
            proceed?.Invoke();
        }
        else
        {
            OfferStorage(storageType, amount - room, proceed, cancel);
        }
    }

    /// <summary>Offers the next step of room, whether the player needs it now or not.</summary>
    private static void ForceCapacityUpsell(string storageType, Action? proceed, Action? cancel)
    {
        if (GetRoom(storageType) is not null)
        {
            OfferStorage(storageType, Math.Min(GetStorageForSale(storageType), OrvaneConfig.GetExtraStorageAmount(storageType)), proceed, cancel);
        }
    }

    /// <summary>Below 0 when there is more than fits; null for a storage that doesn't exist.</summary>
    private static int? GetRoom(string storageType) => storageType switch
    {
        Egg => Player.GetEggCapacity() - Player.GetResourceAmount(ResourceType.Egg),
        Roster => Player.GetRosterCapacity() - Player.Dragons.Count,
        _ => null,
    };

    private static int GetStorageForSale(string storageType) =>
        OrvaneConfig.GetMaxExtraStorage(storageType) - (Player.CapacityState?.GetExtraStorage(storageType) ?? 0);

    private static void OfferStorage(string storageType, int amount, Action? proceed, Action? cancel)
    {
        var navigation = ApplicationFacade.GetManager<KelvarNavigationManager>();
        if (amount <= 0 || amount > GetStorageForSale(storageType))
        {
            navigation.ShowPopup<ConfirmationPopupHandler>(out var maxed);
            (maxed.TitleLocalizationKey, maxed.MessageLocalizationKey) = storageType == Egg
                ? ("popup_title_hatchery_space", "popup_egg_space_maxed")
                : ("popup_title_roster_space", "popup_roster_space_maxed");
            (maxed.ButtonLocalizationKey, maxed.ButtonCallback, maxed.CloseCallback) = ("global_ok", cancel, cancel);
            return;
        }

        var cost = OrvaneConfig.GetCostForExtraStorage(storageType) * amount;
        navigation.ShowPopup<UpsellPopupHandler>(out var offer);
        (offer.TitleLocalizationKey, offer.MessageLocalizationKey) = storageType == Egg
            ? ("hatch_storage_full_title", "hatch_storage_full_content_a")
            : ("popup_title_roster_space", "popup_roster_full_content_b");
        offer.ButtonText = Format("popup_upgrade_content_runes_btn", cost);
        offer.ButtonCallback = () => CheckHasEnoughResources(ResourceType.Rune, cost, () => SendBuyExtraStorage(storageType, amount, proceed), null);
        offer.CloseCallback = cancel;
    }

    private static void SendBuyExtraStorage(string storageType, int amount, Action? proceed)
    {
        var promise = ApplicationFacade.GetManager<IBackend>().UpsellBuyExtraStorage(
            new UpsellBuyExtraStorageRequest { StorageType = storageType, Amount = amount });
        promise.AddFailed(error => NetworkUtil.HandleOnlyIfServerError(error, null));
        promise.AddFulfilled(answer =>
        {
            Player.SetResources(answer.UpdatedResources);
            Player.CapacityState = answer.CapacityStorage;
            ApplicationFacade.GetEventBus<ApplicationEventBus>().PlayerGameUpdated.Invoke();
            proceed?.Invoke();
        });
    }
}
