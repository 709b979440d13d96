using System.Globalization;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Navigation;
using Kelvar.Shop;
using OmbrelNet.Localization;
using Zodireru.Mvc;
using static Kelvar.UpsellPopupHandler;

namespace Kelvar;

/// <summary>Checks before a spending that the player has enough, and otherwise offers a way to get it.</summary>
public sealed class UpsellController : IController
{
    private const string Egg = "egg";
    private const string Roster = "roster";

    private readonly BusConnections _connections = new();

    public UpsellController()
    {
        var checks = ApplicationFacade.GetEventBus<UpsellEventBus>();
        _connections.Connect(checks.CheckHasEnoughResources, CheckHasEnoughResources);
        _connections.Connect(checks.CheckHasEnoughResourceList, CheckHasEnoughResourceList);
        _connections.Connect(checks.CheckHasEnoughCapacity, CheckHasEnoughCapacity);
        _connections.Connect(checks.CheckHasEnoughDragonCopies, CheckHasEnoughDragonCopies);
        _connections.Connect(checks.CheckHasEnoughStorageCapacity, CheckHasEnoughStorageCapacity);
        _connections.Connect(checks.ForceCapacityUpsell, ForceCapacityUpsell);
    }

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    private static IBackend Backend => ApplicationFacade.GetManager<IBackend>();

    private static KelvarNavigationManager Navigation => ApplicationFacade.GetManager<KelvarNavigationManager>();

    public void Update()
    {
    }

    public void Dispose() => _connections.Dispose();

    private static void CheckHasEnoughResources(ResourceType resource, int amount, Action? proceed, Action? cancel) =>
        CheckHasEnoughResourceList(new Dictionary<ResourceType, int> { [resource] = amount }, proceed, cancel);

    /// <summary>Any number of scales, and at most one other resource. Scales can't be had for runes, so that what lacks of them comes first.</summary>
    private static void CheckHasEnoughResourceList(IReadOnlyDictionary<ResourceType, int> resources, Action? proceed, Action? cancel)
    {
        var others = resources.Where(needed => !needed.Key.IsScale()).ToList();
        if (resources.Any(needed => needed.Key.IsScale() && Player.GetResourceAmount(needed.Key) < needed.Value))
        {
            ShowDragonScaleUpsellPopup(cancel);
        }
        else if (others.Count > 1)
        {
            NetworkUtil.ShowError(new BackendError(ErrorType.UpsellRequiredResources, "Not supposed to have more than one \"non-dragon-scale\" resource"), null);
        }
        else if (others.Count == 1)
        {
            CheckHasEnough(others[0].Key, others[0].Value, proceed, cancel);
        }
        else
        {
            proceed?.Invoke();
        }
    }

    private static void CheckHasEnough(ResourceType resource, int amount, Action? proceed, Action? cancel)
    {
        var missing = amount - Player.GetResourceAmount(resource);
        switch (resource)
        {
            case var _ when missing <= 0:
                Confirm(resource, amount, proceed, cancel);
                break;
            case ResourceType.PuzzleEnergy or ResourceType.GuildEnergy or ResourceType.PvPEnergy:
                ShowNotEnoughEnergyPopup(resource, missing, proceed, cancel);
                break;
            case ResourceType.Rune:
                ShowBuyRunesPopup(missing, cancel);
                break;
            case ResourceType.Medal:
                ShowNotEnoughMedalPopup(cancel);
                break;
            default:
                ShowResourceUpsellPopup(resource, missing, proceed, cancel);
                break;
        }
    }

    private static UpsellPopupHandler ShowUpsellPopup(UpsellPopupHandler.PopupState state, Action? cancel)
    {
        Navigation.ShowPopup<UpsellPopupHandler>(out var popup);
        (popup.State, popup.CloseCallback) = (state, cancel);
        return popup;
    }

    /// <summary>Tells of a dead end. Whoever asked learns of it however the popup is left.</summary>
    private static ConfirmationPopupHandler ShowRefusal(string titleKey, string messageKey, Action? cancel)
    {
        Navigation.ShowPopup<ConfirmationPopupHandler>(out var popup);
        (popup.TitleLocalizationKey, popup.MessageLocalizationKey, popup.ButtonLocalizationKey) = (titleKey, messageKey, "global_ok");
        popup.ButtonCallback = popup.CloseCallback = cancel;
        return popup;
    }

    private static void OnBackendError(BackendError error, Action? proceed) => NetworkUtil.HandleOnlyIfServerError(error, null, whenDone: proceed);

    private static string Localize(string key) => LocalizationManager.GetLocalizedValue(key);

    private static string Format(string key, object value) => string.Format(Localize(key), value);

    // The question before a great spending of what is hard to come by.

    /// <summary>The player can switch off the questions about runes, but not those about medals.</summary>
    private static void Confirm(ResourceType resource, int amount, Action? proceed, Action? cancel)
    {
        var rules = OrvaneConfig.LoadedConfig?.GeneralConfig;
        if (resource == ResourceType.Medal && amount >= rules?.MinMedalConfirmationCost)
        {
            ShowMedalConfirmationPopup(amount, proceed, cancel);
        }
        else if (resource == ResourceType.Rune && GameSettings.Settings.RuneConfirmationEnabled && amount >= rules?.MinPurchaseConfirmationCost)
        {
            ShowRuneConfirmationPopup(amount, proceed, cancel);
        }
        else
        {
            proceed?.Invoke();
        }
    }

    private static void ShowMedalConfirmationPopup(int cost, Action? proceed, Action? cancel)
    {
        Navigation.ShowPopup<ConfirmationPopupHandler>(out var popup);
        (popup.TitleLocalizationKey, popup.MessageLocalizationKey) = ("popup_medal_confirmation_title", "popup_medal_confirmation_description");
        popup.ButtonText = Format("popup_medal_confirmation_btn", cost);
        (popup.ShowClose, popup.ButtonCallback, popup.CloseCallback) = (true, proceed, cancel);
    }

    private static void ShowRuneConfirmationPopup(int cost, Action? proceed, Action? cancel)
    {
        Navigation.ShowPopup<RuneConfirmationPopupHandler>(out var popup);
        (popup.RuneCost, popup.ButtonCallback, popup.CancelCallback) = (cost, proceed, cancel);
    }

    // The copies of a dragon that its training uses up.

    private static void CheckHasEnoughDragonCopies(string dragonUid, int required, Action? proceed, Action? cancel)
    {
        var dragon = Player.Dragons[dragonUid];
        var copies = new List<PlayerDragonData>();
        Player.Dragons.GetAllCopies(dragon, copies);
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
            cancel?.Invoke();
            OfferToEndBreeding(busySpots[0]!);
        }
    }

    private static void ShowDragonUpsellPopup(string dragonId, int required, Action? cancel)
    {
        var popup = ShowUpsellPopup(UpsellPopupHandler.PopupState.DragonCopy, cancel);
        popup.TitleText = Format("nur_train_dragon_required_title", Localize("popup_title_runes"));
        popup.MessageText = Localize("nur_train_dragon_required_content");
        (popup.DragonCopyId, popup.DragonCopyAmount) = (dragonId, required);
        (popup.ButtonLocalizationKey, popup.ButtonCallback) = ("popup_goto_store_btn", GoToGachaShop);
    }

    private static void GoToGachaShop() => ShopGachaView.Open();

    private static void OfferToEndBreeding(string spotId) => SpeedUpUtil.ShowSpeedUpPopup(
        "breed_in_progress_title",
        "breed_cannot_upgrade_during_breed_content",
        OrvaneConfig.GetSpeedUpCost(Player.BreedSpots.GetValueOrDefault(spotId)?.TimeLeft ?? 0),
        () => ApplicationFacade.GetEventBus<BreedingEventBus>().SpeedUpBreeding.Invoke(spotId, null));

    // The ways to a resource that is missing.

    private static void ShowDragonScaleUpsellPopup(Action? cancel) =>
        ShowUpsellPopup(PopupState.DragonScales, cancel).TitleText = Format("popup_not_enough_title_var", Localize("popup_title_dragon_scales"));

    /// <summary>Energy is sold until it is full, and beyond that if the spending asks for more.</summary>
    private static void ShowNotEnoughEnergyPopup(ResourceType energy, int missing, Action? proceed, Action? cancel) =>
        ShowResourceUpsellPopup(energy, Math.Max(missing, Player.GetEnergyCapacity(energy) - Player.GetResourceAmount(energy)), proceed, cancel);

    /// <summary>Offers what is missing for runes, unless it has no price.</summary>
    private static void ShowResourceUpsellPopup(ResourceType resource, int missing, Action? proceed, Action? cancel)
    {
        if (!Player.IsResourceUpsellable(resource))
        {
            ShowMissing(resource, missing, "popup_not_for_sale_content", cancel).ShowConfirmButton = false;
            return;
        }

        var cost = ConvertToRunes(resource, missing);
        var popup = ShowMissing(resource, missing, "popup_purchase_offer_content", cancel);
        popup.ButtonText = Format("popup_rune_cost_btn", cost);
        popup.ButtonCallback = () =>
            BuyResourceRequest(resource, missing, cost, proceed, back: () => ShowResourceUpsellPopup(resource, missing, proceed, cancel));
    }

    /// <summary>Proposes packs of runes. Whatever the player does, he comes back to where he was.</summary>
    private static void ShowBuyRunesPopup(int missing, Action? cancel)
    {
        var packs = ApplicationFacade.GetModel<ShopModel>().GetUpsellRuneOffers(missing);
        var popup = ShowMissing(ResourceType.Rune, missing, "popup_rune_upsell_subtitle", cancel);
        (popup.ButtonText, popup.ButtonCallback) = (Localize("popup_goto_store_btn"), () => GoToShop(cancel));
        if (packs.Count > 0 && ApplicationFacade.GetModel<IapModel>().State == IapState.Initialized)
        {
            (popup.State, popup.ShopOffers, popup.ButtonText) = (PopupState.ShopCards, packs, Localize("popup_rune_upsell_more"));
            popup.MessageText = Format("shop_runes_missing", missing);
        }
    }

    private static void GoToShop(Action? leaveShopCallback)
    {
        ApplicationFacade.GetModel<ShopModel>().LeaveShopCallback += leaveShopCallback;
        ShopView.OpenRuneShop(scrollToRunesSection: true);
        AnalyticsViewUtils.SendHudViewEvent(TrackingFeature.RuneShop, HudEntryPoint.UpsellHUD, ViewType.user_select);
    }

    /// <summary>Medals are won, not bought.</summary>
    private static void ShowNotEnoughMedalPopup(Action? cancel)
    {
        var popup = ShowRefusal("global_arena_shop_not_enough_title", "global_arena_shop_not_enough_description", cancel);
        (popup.ButtonLocalizationKey, popup.ShowClose) = ("popup_goto_pvp_btn", true);
        popup.ButtonCallback += GoToArena;
    }

    private static void GoToArena() => Navigation.LoadMenuViewsWith<ArenaView>(removeLoadScreen: true);

    private static UpsellPopupHandler ShowMissing(ResourceType resource, int missing, string messageKey, Action? cancel)
    {
        var popup = ShowUpsellPopup(PopupState.Resource, cancel);
        popup.TitleText = Format("popup_not_enough_title_var", ResourceToString(resource));
        popup.MessageText = Localize(messageKey);
        popup.ResourceList = new Dictionary<ResourceType, int> { [resource] = missing };
        return popup;
    }

    private static void BuyResourceRequest(ResourceType resource, int amount, int cost, Action? proceed, Action back) =>
        CheckHasEnough(ResourceType.Rune, cost, () => SendBuyResource(resource, amount, proceed), back);

    private static void SendBuyResource(ResourceType resource, int amount, Action? proceed)
    {
        var request = new UpsellBuyResourceRequest
        {
            ResourceID = ((int)resource).ToString(CultureInfo.InvariantCulture),
            ResourceAmount = amount.ToString(CultureInfo.InvariantCulture),
        };
        Backend.UpsellBuyResource(request).AddFulfilled(answer => OnBuyResourceSuccess(answer, proceed)).AddFailed(error => OnBackendError(error, proceed));
    }

    private static void OnBuyResourceSuccess(UpsellBuyResourceResponse answer, Action? proceed)
    {
        Player.SetResources(answer.UpdatedResources);
        ApplicationFacade.GetEventBus<ApplicationEventBus>().PlayerGameUpdated.Invoke();
        proceed?.Invoke();
    }

    private static int ConvertToRunes(ResourceType resource, int amount) =>
        (int)Math.Ceiling(OrvaneConfig.GetCurrencyConversionRateForResource(resource) * amount);

    private static string ResourceToString(ResourceType resource) => Localize(resource switch
    {
        ResourceType.Rune => "popup_title_runes",
        ResourceType.Coin => "popup_title_coins",
        ResourceType.Fish => "popup_title_fish",
        _ => $"global_{resource.ToString().ToLowerInvariant()}",
    });

    // Room for coins and fish, which grows with the building that produces them.

    /// <summary>The runes for having a building's next level now: for the rest of a running upgrade, or else for its coins and all its time.</summary>
    public static int GetRuneUpgradeOrSpeedUpPrice(BuildingType building)
    {
        var next = BuildingUtil.GetNextLevel(building)?.Upgrade ?? throw new ArgumentException($"The {building} has no further level.", nameof(building));
        return BuildingUtil.FindWorker(building) is { } worker
            ? OrvaneConfig.GetSpeedUpCost(BuildingUtil.GetTimeLeft(worker, next))
            : ConvertToRunes(ResourceType.Coin, next.Cost) + OrvaneConfig.GetSpeedUpCost(next.Time * TimeModel.MinutesToMsLong);
    }

    /// <param name="buy">Upgrades the building.</param>
    /// <param name="goOnWithout">Also runs when there is room enough, or no upgrade to offer.</param>
    private static void CheckHasEnoughStorageCapacity(ResourceType resource, int amount, Action? buy, Action? goOnWithout)
    {
        if (resource is not (ResourceType.Coin or ResourceType.Fish))
        {
            throw new ArgumentException($"No building stores {resource}; only coins and fish have a storage.", nameof(resource));
        }

        var building = BuildingUtil.GetGeneratorBuildingTypeForResource(resource);
        var level = BuildingUtil.GetLevel(building);
        var (current, next) = (BuildingDatabase.Get().GetGenerator(resource, level), BuildingDatabase.Get().GetGenerator(resource, level + 1));
        if (current?.Generator is { PlayerStorage: var currentMax }
            && next?.Generator is { PlayerStorage: var nextMax }
            && BuildingUtil.IsUpgradeAvailable(next, Player.GetCurrentLevel())
            && (long)Player.GetResourceAmount(resource) + amount > currentMax)
        {
            ShowResourceCapacityPopup(new CapacityStruct(resource, amount, 0, currentMax, nextMax), GetRuneUpgradeOrSpeedUpPrice(building), buy, goOnWithout);
        }
        else
        {
            goOnWithout?.Invoke();
        }
    }

    private static void ShowResourceCapacityPopup(CapacityStruct capacity, int cost, Action? buy, Action? goOnWithout)
    {
        var popup = ShowUpsellPopup(PopupState.ResourceStorage, goOnWithout);
        popup.Capacity = capacity;
        popup.ButtonText = Format("popup_upgrade_content_runes_btn", cost);
        popup.ButtonCallback = () => CheckHasEnough(ResourceType.Rune, cost, buy, () => ShowResourceCapacityPopup(capacity, cost, buy, goOnWithout));
    }

    // Room for eggs and for dragons, which runes extend up to a limit.

    /// <summary>The tutorials of hatching and breeding hand out a dragon whatever the room.</summary>
    private static bool IsRosterUnlimited =>
        ApplicationFacade.GetModel<TutorialsModel>() is var tutorials && (tutorials.IsInHatcheryTutorial() || tutorials.IsInBreedingTutorial());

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
        var excess = now.CurrentAmount + amount - now.CurrentCapacity;
        if (excess <= 0 || (storageType == Roster && IsRosterUnlimited))
        {
            proceed?.Invoke();
        }
        else if (!CanBuyExtraStorage(storageType, excess))
        {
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

        var step = Math.Max(Math.Min(GetStorageForSale(storageType), OrvaneConfig.GetExtraStorageAmount(storageType)), 0);
        if (storageType == Egg && step > 0)
        {
            ShowEggCapacityUpsellPopup(step, proceed, cancel);
        }
        else if (storageType == Roster && (step > 0 || CanVipAddRoom))
        {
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
        var cost = OrvaneConfig.GetCostForExtraStorage(storageType) * amount;
        var popup = ShowUpsellPopup(state, cancel);
        popup.ButtonText = Format("popup_upgrade_content_runes_btn", cost);
        popup.ButtonCallback = () => CheckHasEnough(ResourceType.Rune, cost, () => BuyExtraStorageRequest(storageType, amount, proceed), null);
        return popup;
    }

    private static void BuyExtraStorageRequest(string storageType, int amount, Action? proceed) => Backend
        .UpsellBuyExtraStorage(new UpsellBuyExtraStorageRequest { StorageType = storageType, Amount = amount })
        .AddFulfilled(answer => OnBuyExtraStorageSuccess(answer, proceed))
        .AddFailed(error => OnBackendError(error, proceed));

    private static void OnBuyExtraStorageSuccess(UpsellBuyExtraStorageResponse answer, Action? proceed)
    {
        Player.SetResources(answer.UpdatedResources);
        Player.CapacityState = answer.CapacityStorage;
        ApplicationFacade.GetEventBus<ApplicationEventBus>().PlayerGameUpdated.Invoke();
        proceed?.Invoke();
    }
}
