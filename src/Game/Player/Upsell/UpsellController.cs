/*
 * Decides before a spending whether the player has enough, and reports through the Question it is
 * given: Agree lets the spending go on, End names the hindrance. The constructor ties each check
 * to its event on UpsellEventBus. A shortage opens a popup, whose answer leads to a purchase, to
 * another view or back to the caller's question. After a detour the check is often repeated
 * through an "again" callback, so that balances and prices are read anew. Purchases hold the
 * shared Buying switch until answered, and agree only after the player model has been updated.
 */
using System.Collections;
using System.Globalization;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Kelvar.Navigation;
using Kelvar.Shop;
using OmbrelNet.Localization;
using Zodireru.Mvc;
using Zodireru.Toolbox;
using static Kelvar.UpsellPopupHandler;

namespace Kelvar;

/// <summary>Checks before a spending that the player has enough, and otherwise offers a way to get it.</summary>
public sealed class UpsellController : IController
{
    public const string Roster = "roster";

    private const string Egg = "egg";

    /// <summary>
    /// Shared by all runs of TakeBackOnceFree, so that polling creates no new object each second.
    /// </summary>
    private static readonly WaitForSeconds Second = new(1);

    /// <summary>
    /// Collects the bus connections made in the constructor, so that Dispose can end them together.
    /// </summary>
    private readonly BusConnections _connections = new();

    public UpsellController()
    {
        _connections.Connect(Checks.CheckHasEnoughResources, CheckHasEnoughResources);
        // Runes go through the general check. The price function becomes its getAmount and is
        // called again at each step, instead of being fixed here.
        _connections.Connect(Checks.CheckHasEnoughRunes, static (price, spending) => CheckHasEnough(ResourceType.Rune, price, spending));
        _connections.Connect(Checks.CheckHasEnoughResourceList, CheckHasEnoughResourceList);
        _connections.Connect(Checks.CheckHasEnoughCapacity, CheckHasEnoughCapacity);
        _connections.Connect(Checks.CheckHasEnoughDragonCopies, CheckHasEnoughDragonCopies);
        _connections.Connect(Checks.CheckHasEnoughStorageCapacity, CheckHasEnoughStorageCapacity);
        _connections.Connect(Checks.ForceCapacityUpsell, ForceCapacityUpsell);
    }

    private static UpsellEventBus Checks => ApplicationFacade.GetEventBus<UpsellEventBus>();

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    private static IBackend Backend => ApplicationFacade.GetManager<IBackend>();

    private static KelvarNavigationManager Navigation => ApplicationFacade.GetManager<KelvarNavigationManager>();

    public void Update()
    {
    }

    public void Dispose() => _connections.Dispose();

    /// <summary>
    /// Wraps the single resource in a list, so that a scale and any other resource take the same
    /// route as in a longer list.
    /// </summary>
    private static void CheckHasEnoughResources(ResourceType resource, int amount, Question spending) =>
        CheckHasEnoughResourceList(new Dictionary<ResourceType, int> { [resource] = amount }, spending);

    /// <summary>Any number of scales, and at most one other resource. Scales can't be had for runes, so that what lacks of them comes first.</summary>
    private static void CheckHasEnoughResourceList(IReadOnlyDictionary<ResourceType, int> resources, Question spending)
    {
        // Kept whether or not the player has enough of them, so two such resources are refused
        // even if both could be paid.
        var others = resources.Where(needed => !needed.Key.IsScale()).ToList();
        // Keeps the scales that are short, with the full amount needed and not the gap: needing 10
        // with 4 held lists 10.
        var scales = resources.Where(needed => needed.Key.IsScale() && Player.GetResourceAmount(needed.Key) < needed.Value).ToDictionary();
        if (scales.Count > 0)
        {
            ShowDragonScaleUpsellPopup(scales, spending);
        }
        else if (others.Count > 1)
        {
            NetworkUtil.ShowError(new BackendError(ErrorType.UpsellRequiredResources, "Not supposed to have more than one \"non-dragon-scale\" resource"), null);
            // The error popup alone would leave the caller waiting, so the question is ended as
            // well.
            spending.End(Hindrance.Refused);
        }
        else if (others.Count == 1)
        {
            // The amount is constant on this route. It is wrapped in a function because the check
            // expects one that may change.
            CheckHasEnough(others[0].Key, () => others[0].Value, spending);
        }
        else
        {
            // Reached with an empty list too, or when it held nothing but scales and none was
            // short.
            spending.Agree();
        }
    }

    /// <summary>Made again after each errand for what is missing, because the player may bring anything back from there, and less may be needed by then.</summary>
    private static void CheckHasEnough(ResourceType resource, Func<int> getAmount, Question spending)
    {
        // A function, because both the price and the balance can change while a popup is open. The
        // variable "missing" below is a snapshot for the popup's text and offers.
        int GetMissing() => getAmount() - Player.GetResourceAmount(resource);
        var (missing, hasPacks) = (GetMissing(), ApplicationFacade.GetModel<ShopModel>().GetRunesForSale() > 0);
        void Again() => CheckHasEnough(resource, getAmount, spending);
        switch (resource)
        {
            // Must stay the first case: it catches every resource that suffices, before the cases
            // below open a popup for a shortage. Confirm gets the function and reads the amount
            // once more.
            case var _ when missing <= 0:
                Confirm(resource, getAmount, spending);
                break;
            case ResourceType.PuzzleEnergy or ResourceType.GuildEnergy or ResourceType.PvPEnergy:
                // Offers the larger of the gap and the room up to full. With a capacity of 100, 30
                // held and 50 needed, 20 are missing but 70 are offered; if 120 were needed, 90
                // would be. The routine below withdraws the offer once enough energy has come.
                var refill = ShowNotEnoughEnergyPopup(resource, GetMissing, spending, Again);
                RuntimeHook.StartRoutine(TakeBackOnceFree(refill, GetMissing));
                break;
            case ResourceType.Rune:
                var offer = ShowBuyRunesPopup(missing, spending, GoOnWithRunes).Otherwise(spending.End);
                // Watches the price and not the gap, so the offer is withdrawn when there is
                // nothing left to pay. Runes that arrive meanwhile don't withdraw it.
                RuntimeHook.StartRoutine(TakeBackOnceFree(offer, getAmount));
                break;
            case ResourceType.Medal:
                ShowNotEnoughMedalPopup(spending);
                break;
            default:
                ShowResourceUpsellPopup(resource, missing, GetMissing, spending, Again);
                break;
        }

        // Whoever was told that the shop has no runes left knows what he lacks. Who has just taken the last pack doesn't.
        void GoOnWithRunes()
        {
            // hasPacks was read before the popup opened. Without this stop, a player for whom
            // nothing was on sale would come back to the same popup at once.
            if (GetMissing() > 0 && !hasPacks)
            {
                spending.End(Hindrance.Declined);
            }
            else
            {
                Again();
            }
        }
    }

    private static UpsellPopupHandler ShowUpsellPopup(PopupState state)
    {
        Navigation.ShowPopup<UpsellPopupHandler>(out var popup);
        popup.State = state;
        return popup;
    }

    /// <summary>
    /// Returns the popup so that the caller can still change its button and attach to its question,
    /// as the medal popup does.
    /// </summary>
    private static ConfirmationPopupHandler ShowRefusal(string titleKey, string messageKey, string illustration)
    {
        Navigation.ShowPopup<ConfirmationPopupHandler>(out var popup);
        popup.TitleLocalizationKey = titleKey;
        popup.MessageLocalizationKey = messageKey;
        (popup.Illustration, popup.ButtonLocalizationKey) = (illustration, "global_ok");
        return popup;
    }

    private static string Localize(string key) => LocalizationManager.GetLocalizedValue(key);

    private static string Format(string key, params ReadOnlySpan<object?> values) => Numbers.Fill(Localize(key), values);

    // The question before a great spending of what is hard to come by.

    /// <summary>The player can switch off the questions about runes, but not those about medals.</summary>
    private static void Confirm(ResourceType resource, Func<int> getAmount, Question spending)
    {
        // Read once for the comparison. The rune popup still receives the function, while the
        // medal popup gets this fixed number.
        var amount = getAmount();
        var rules = OrvaneConfig.LoadedConfig?.GeneralConfig;
        // Without a loaded config the threshold is null, and a comparison with null is false, so
        // the spending is agreed to without a question.
        if (resource == ResourceType.Medal && amount >= rules?.MinMedalConfirmationCost)
        {
            ShowMedalConfirmationPopup(amount, spending);
        }
        else if (resource == ResourceType.Rune && GameSettings.Settings.RuneConfirmationEnabled && amount >= rules?.MinPurchaseConfirmationCost)
        {
            ShowRuneConfirmationPopup(getAmount, spending);
        }
        else
        {
            spending.Agree();
        }
    }

    /// <summary>
    /// Hands the caller's own question to the popup, so the player's answer settles the spending
    /// directly, with no step in between.
    /// </summary>
    private static void ShowMedalConfirmationPopup(int cost, Question spending)
    {
        Navigation.ShowPopup<ConfirmationPopupHandler>(out var popup);
        (popup.TitleLocalizationKey, popup.Illustration) = ("popup_medal_confirmation_title", spending.Illustration ?? "icons/medal");
        popup.MessageText = spending.Goods.Length > 0 ? spending.Goods : Localize("popup_medal_confirmation_description");
        popup.ButtonText = Format("popup_medal_confirmation_btn", cost);
        (popup.ShowClose, popup.Question) = (true, spending);
    }

    /// <summary>
    /// The popup gets the price as a function, so it can ask for the current value while it is
    /// open.
    /// </summary>
    private static void ShowRuneConfirmationPopup(Func<int> price, Question spending)
    {
        Navigation.ShowPopup<RuneConfirmationPopupHandler>(out var popup);
        (popup.Price, popup.Question) = (price, spending);
    }

    // The copies of a dragon that its training uses up.

    private static void CheckHasEnoughDragonCopies(string dragonUid, int required, Question spending)
    {
        var dragon = Player.Dragons[dragonUid];
        var copies = new List<PlayerDragonData>();
        Player.Dragons.GetAllCopies(dragon, copies);
        // Copies in a breeding spot exist but can't be used up now. They count towards owning
        // enough, but not towards having enough free.
        var busy = copies.FindAll(static copy => !string.IsNullOrEmpty(copy.BreedSpot));
        // Tested first, because freeing the busy copies wouldn't help here. With 3 required, 2
        // owned lead to this popup, whereas 4 owned of which 2 are busy lead to the last branch.
        if (copies.Count < required)
        {
            ShowDragonUpsellPopup(dragon.Id, required, spending);
        }
        else if (copies.Count - busy.Count >= required)
        {
            spending.Agree();
        }
        else
        {
            // Ended before the speed-up opens, so the training doesn't resume by itself. At least
            // one copy is busy in this branch, since there are enough in total but too few free,
            // so busy[0] exists.
            spending.End(Hindrance.Refused);
            BreedingView.ShowBreedSpotSpeedUp(Player.BreedSpots[busy[0].BreedSpot!]);
        }
    }

    private static void ShowDragonUpsellPopup(string dragonId, int required, Question spending)
    {
        var popup = ShowUpsellPopup(PopupState.DragonCopy);
        popup.TitleText = Format("nur_train_dragon_required_title", Localize("popup_title_runes"));
        popup.MessageText = Localize("nur_train_dragon_required_content");
        (popup.DragonCopyId, popup.DragonCopyAmount) = (dragonId, required);
        (popup.ButtonLocalizationKey, popup.ButtonCallback) = ("popup_goto_draws", GoToGachaShop);
        // Going to the draws ends the spending as declined. Nothing repeats the check afterwards,
        // so the player has to start the training again.
        popup.Question.Then(() => spending.End(Hindrance.Declined)).Otherwise(spending.End);
    }

    private static void GoToGachaShop() => ShopGachaView.Open();

    // The ways to a resource that is missing.

    private static void ShowDragonScaleUpsellPopup(Dictionary<ResourceType, int> scales, Question spending)
    {
        var popup = ShowUpsellPopup(PopupState.DragonScales);
        popup.ResourceList = scales;
        popup.TitleText = Format("popup_not_enough_title_var", Localize("popup_title_dragon_scales"));
        // Both answers end the spending, since this popup sells nothing and leads to no purchase
        // that could be waited for.
        popup.Question.Then(() => spending.End(Hindrance.Declined)).Otherwise(spending.End);
    }

    /// <summary>Energy is sold until it is full, and beyond that if the spending asks for more.</summary>
    private static Question ShowNotEnoughEnergyPopup(ResourceType energy, Func<int> getMissing, Question spending, Action again) =>
        ShowResourceUpsellPopup(energy, Math.Max(getMissing(), Player.GetEnergyCapacity(energy) - Player.GetResourceAmount(energy)), getMissing, spending, again);

    /// <summary>Offers what is missing for runes, unless it has no price. Once nothing is missing any more there is nothing to pay for.</summary>
    private static Question ShowResourceUpsellPopup(ResourceType resource, int amount, Func<int> getMissing, Question spending, Action again)
    {
        var isForSale = Player.IsResourceUpsellable(resource);
        // Priced once for the amount shown. A resource that isn't for sale is never priced, and
        // its confirm button is hidden below.
        var cost = isForSale ? OrvaneConfig.GetCostInRunes(resource, amount) : 0;
        var popup = ShowMissing(resource, amount, isForSale ? "popup_purchase_offer_content" : "popup_not_for_sale_content");
        (popup.ShowConfirmButton, popup.ButtonText) = (isForSale, Format("popup_rune_cost_btn", cost));
        // The price drops to 0 as soon as nothing is missing. Pay then finds no runes lacking, and
        // Buy repeats the check instead of ordering.
        return popup.Question.Then(() => Pay(() => getMissing() > 0 ? cost : 0, $"{LocalizationUtils.GetResourceName(resource)} {Numbers.Times(amount)}", spending, again, Buy)).Otherwise(spending.End);

        void Buy()
        {
            // Looked at again because time has passed in the popups, and because this method also
            // serves as the retry after a failed request. What has come meanwhile isn't bought.
            if (getMissing() > 0)
            {
                BuyResourceRequest(resource, amount, spending, retry: Buy);
            }
            else
            {
                again();
            }
        }
    }

    /// <summary>Pays for an offer. A player who says no is led back to it by the check.</summary>
    private static void Pay(Func<int> price, string goods, Question spending, Action again, Action buy)
    {
        // Runes for the offer may be missing too. With a price of 80 and 50 held, the player is
        // first offered the missing 30, and "again" starts over from the outer check.
        var missing = price() - Player.GetResourceAmount(ResourceType.Rune);
        if (missing > 0)
        {
            var offer = ShowBuyRunesPopup(missing, spending, again).Otherwise(GoBack);
            RuntimeHook.StartRoutine(TakeBackOnceFree(offer, price));
        }
        else
        {
            // Uses a question of its own, because a yes here only starts the purchase. The
            // caller's spending is agreed to later, if the purchase succeeds.
            Confirm(ResourceType.Rune, price, new Question { Goods = goods }.Then(buy).Otherwise(GoBack));
        }

        void GoBack(Hindrance why)
        {
            // Declining the runes only rejects this way of paying, so the offer is shown again if
            // something is still missing. Any other hindrance ends the whole spending.
            if (why == Hindrance.Declined)
            {
                again();
            }
            else
            {
                spending.End(why);
            }
        }
    }

    /// <summary>Proposes packs of runes. When the player is back from buying, the check is made again.</summary>
    private static Question ShowBuyRunesPopup(int missing, Question spending, Action again)
    {
        var shop = ApplicationFacade.GetModel<ShopModel>();
        var (packs, forSale) = (shop.GetUpsellRuneOffers(missing), shop.GetRunesForSale());
        // The text follows what the shop has: packs on sale, else free runes to collect, else
        // nothing.
        var popup = ShowMissing(ResourceType.Rune, missing, forSale > 0 ? "popup_rune_upsell_subtitle"
            : shop.FindFreeRunes() != null ? "popup_rune_upsell_gift"
            : "popup_rune_upsell_sold_out");
        // Replaces the text just chosen with the time until the next gift, when no runes are on
        // sale and a countdown is running.
        if (forSale == 0 && shop.SecondsUntilGift > 0)
        {
            popup.MessageText = Format("popup_rune_upsell_next_gift", StringUtil.GetTimeString(shop.SecondsUntilGift));
        }

        (popup.ButtonText, popup.ButtonCallback) = (Localize("popup_goto_store_btn"), () => GoToShop(spending, toPacks: forSale > 0));
        // Comes after the plain settings because it overwrites the state, button and message. It
        // needs the store to be initialized, otherwise the popup keeps its simple form with a way
        // to the shop.
        if (packs.Count > 0 && ApplicationFacade.GetModel<IapModel>().State == IapState.Initialized)
        {
            popup.State = PopupState.ShopCards;
            popup.ShopOffers = packs;
            // The button to see more is dropped when the last pack already covers all the runes on
            // sale.
            popup.ShowConfirmButton = !ShopModel.HoldsRunes(packs[^1], forSale);
            popup.ButtonText = Localize("popup_rune_upsell_more");
            // With 500 missing, a last pack that covers them gives the first text. Otherwise 800
            // on sale give the text about several packs, and 300 on sale give the third, filled
            // with 500, 300 and the remaining 200.
            popup.MessageText = ShopModel.HoldsRunes(packs[^1], missing) ? Format("shop_runes_missing", missing)
                : forSale >= missing ? Format("shop_runes_in_several_packs", missing)
                : Format("shop_runes_beyond_packs", missing, forSale, missing - forSale);
        }

        return popup.Question.Then(() => Errand.Begin().Otherwise(spending.End).Then(() =>
        {
            // The spending can be over before the errand is, for GoToShop ends it when the shop is
            // already the current view. Repeating the check would then reopen a popup for a
            // settled question.
            if (!spending.IsDone)
            {
                again();
            }
        }));
    }

    /// <summary>Nobody is to buy runes for a wait that has ended meanwhile, nor energy that has come by itself.</summary>
    private static IEnumerator TakeBackOnceFree(Question offer, Func<int> getMissing)
    {
        // Looks at once and then each second, until the player has answered or the function falls
        // to zero. The caller chooses whether that function measures a gap or a price.
        while (!offer.IsDone && getMissing() > 0)
        {
            yield return Second;
        }

        offer.Cancel();
    }

    /// <param name="toPacks">Else to the gifts, among which are a few runes each day.</param>
    private static void GoToShop(Question spending, bool toPacks)
    {
        // Whoever wanted something of the shop itself is there already, and has it before his eyes.
        if (Navigation.Model.CurrentView is ShopView)
        {
            spending.End(Hindrance.Declined);
        }

        // Runs even when the spending has just been ended above, so that a player already in the
        // shop is still taken to the right section.
        if (toPacks)
        {
            ShopView.OpenRuneShop(scrollToRunesSection: true);
        }
        else
        {
            ShopView.OpenGift(ApplicationFacade.GetModel<ShopModel>().FindFreeRunes());
        }

        AnalyticsViewUtils.SendHudViewEvent(TrackingFeature.RuneShop, HudEntryPoint.UpsellHUD, ViewType.user_select);
    }

    /// <summary>Medals are won, not bought.</summary>
    private static void ShowNotEnoughMedalPopup(Question spending)
    {
        var popup = ShowRefusal("global_arena_shop_not_enough_title", "global_arena_shop_not_enough_description", "icons/medal");
        (popup.ButtonLocalizationKey, popup.ShowClose) = ("popup_goto_pvp_btn", true);
        // The spending is ended before the arena opens, so nothing is left pending while the
        // player fights for medals.
        popup.Question.Then(() => spending.End(Hindrance.Declined)).Then(GoToArena).Otherwise(spending.End);
    }

    private static void GoToArena() => Navigation.LoadMenuViewsWith<ArenaView>(removeLoadScreen: true);

    /// <summary>
    /// The common base of the resource popups. Callers overwrite the message and set the button
    /// afterwards, so what is set here is only the starting state.
    /// </summary>
    private static UpsellPopupHandler ShowMissing(ResourceType resource, int missing, string messageKey)
    {
        var popup = ShowUpsellPopup(PopupState.Resource);
        popup.TitleText = Format("popup_not_enough_title_var", ResourceToString(resource));
        popup.MessageText = Localize(messageKey);
        popup.ResourceList = new Dictionary<ResourceType, int> { [resource] = missing };
        return popup;
    }

    /// <param name="retry">Buys it after all, if it is still missing once the connection is back.</param>
    private static void BuyResourceRequest(ResourceType resource, int amount, Question spending, Action retry)
    {
        // Both numbers are written in the invariant culture, so the device's language can't change
        // them. The resource travels as its enum number, which ties the values of ResourceType to
        // the backend.
        var request = new UpsellBuyResourceRequest
        {
            ResourceID = ((int)resource).ToString(CultureInfo.InvariantCulture),
            ResourceAmount = amount.ToString(CultureInfo.InvariantCulture),
        };
        // The switch is held from sending until the answer. A failure goes to Settle along with
        // the spending and the retry, which is Buy and so checks the need again.
        Checks.Buying.HoldUntilAnswered(Backend.UpsellBuyResource(request))
            .AddFulfilled(answer => OnBuyResourceSuccess(answer, spending))
            .AddFailed(error => NetworkUtil.Settle(error, spending, retry));
    }

    private static void OnBuyResourceSuccess(UpsellBuyResourceResponse answer, Question spending)
    {
        // The new balance is stored and announced first, because agreeing may spend it
        // immediately.
        Player.SetResources(answer.UpdatedResources);
        ApplicationFacade.GetEventBus<ApplicationEventBus>().PlayerGameUpdated.Invoke();
        spending.Agree();
    }

    /// <summary>
    /// Resources without a case of their own get a key from their lowercase name, such as
    /// "global_puzzleenergy". A new resource therefore needs a matching text.
    /// </summary>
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
        // A building at its last level has no price, so callers must make sure that there is a
        // next one. The storage check below does so before it asks.
        var next = BuildingUtil.GetNextLevel(building)?.Upgrade ?? throw new ArgumentException($"The {building} has no further level.", nameof(building));
        // A running upgrade costs only its remaining time. Otherwise the full coin cost is
        // converted to runes, whatever coins the player holds, and the whole building time is
        // added.
        return BuildingUtil.FindWorker(building) is { } worker
            ? OrvaneConfig.GetSpeedUpCost(BuildingUtil.GetTimeLeft(worker, next))
            : OrvaneConfig.GetCostInRunes(ResourceType.Coin, next.Cost) + OrvaneConfig.GetSpeedUpCost(next.Time * TimeModel.MinutesToMsLong);
    }

    /// <summary>A store with room enough, or without an upgrade to offer, counts as a refusal.</summary>
    private static void CheckHasEnoughStorageCapacity(ResourceType resource, int amount, Question upgrade)
    {
        // Throws instead of refusing, since another resource is a mistake in the calling code and
        // not something the player can lack.
        if (resource is not (ResourceType.Coin or ResourceType.Fish))
        {
            throw new ArgumentException($"No building stores {resource}; only coins and fish have a storage.", nameof(resource));
        }

        var building = BuildingUtil.GetGeneratorBuildingTypeForResource(resource);
        var level = BuildingUtil.GetLevel(building);
        var (current, next) = (BuildingDatabase.Get().GetGenerator(resource, level), BuildingDatabase.Get().GetGenerator(resource, level + 1));
        // At the last level "next" is null, so the pattern fails and the upgrade is refused. The
        // cast adds in 64 bits: 2,000,000,000 held plus 500,000,000 would wrap to a negative int
        // and look like room enough.
        if (current?.Generator is { PlayerStorage: var currentMax }
            && next?.Generator is { PlayerStorage: var nextMax }
            && BuildingUtil.IsUpgradeAvailable(next, Player.GetCurrentLevel())
            && (long)Player.GetResourceAmount(resource) + amount > currentMax)
        {
            ShowResourceCapacityPopup(
                new CapacityStruct(resource, amount, 0, currentMax, nextMax),
                GetRuneUpgradeOrSpeedUpPrice(building),
                upgrade,
                again: () => CheckHasEnoughStorageCapacity(resource, amount, upgrade));
        }
        else
        {
            upgrade.End(Hindrance.Refused);
        }
    }

    private static void ShowResourceCapacityPopup(CapacityStruct capacity, int cost, Question upgrade, Action again)
    {
        var popup = ShowUpsellPopup(PopupState.ResourceStorage);
        popup.Capacity = capacity;
        popup.ButtonText = Format("popup_upgrade_content_runes_btn", cost);
        // Paying here means having the runes and confirming them. No request is sent: "upgrade" is
        // agreed to, and its owner carries out the upgrade.
        popup.Question.Then(() => Pay(() => cost, "", upgrade, again, upgrade.Agree)).Otherwise(upgrade.End);
    }

    // Room for eggs and for dragons, which runes extend up to a limit.

    /// <summary>The tutorials of hatching and breeding hand out a dragon whatever the room.</summary>
    private static bool IsRosterUnlimited =>
        ApplicationFacade.GetModel<TutorialsModel>() is var tutorials && (tutorials.IsInHatcheryTutorial() || tutorials.IsInBreedingTutorial());

    /// <summary>
    /// A capacity state that is null counts as no VIP room yet.
    /// </summary>
    private static bool CanVipAddRoom =>
        Player.IsFeatureAvailable(Feature.Subscription)
        && Player.IsFeatureUnlocked(Feature.Subscription)
        && (Player.CapacityState?.ExtraVipRosterStorage ?? 0) < 1;

    private static void CheckHasEnoughCapacity(string storageType, int amount, Question filling)
    {
        if (storageType is not (Egg or Roster))
        {
            // An unknown storage type still gets an answer, so the caller's question doesn't stay
            // open.
            filling.End(Hindrance.Refused);
            return;
        }

        var now = GetCapacity(storageType, 0, 0);
        // With 48 of 50 held and 5 coming, 3 slots are lacking. Exactly full gives 0 and passes.
        var excess = now.CurrentAmount + amount - now.CurrentCapacity;
        // Keeps the amount but reads the room anew, so a player who has freed slots in the
        // meantime gets through.
        void Again() => CheckHasEnoughCapacity(storageType, amount, filling);
        if (excess <= 0 || (storageType == Roster && IsRosterUnlimited))
        {
            filling.Agree();
        }
        else if (!CanBuyExtraStorage(storageType, excess))
        {
            // Chosen when the limit can't cover the whole excess. Selling a part of it would take
            // runes and still leave too little room.
            ShowMaxExtraCapacityPopup(storageType, filling);
        }
        else if (storageType == Egg)
        {
            ShowEggCapacityUpsellPopup(excess, filling, Again);
        }
        else
        {
            ShowRosterCapacityUpsellPopup(excess, amount, showVip: false, filling, Again);
        }
    }

    /// <summary>Offers the next step of room, whether the player needs it now or not.</summary>
    private static void ForceCapacityUpsell(string storageType, Question extension)
    {
        var isKnown = storageType is Egg or Roster;
        // The type is tested first, so an unknown one is never looked up in the config. A step of
        // 5 with 3 left below the limit gives 3, and a limit already passed gives 0 instead of a
        // negative number.
        var step = isKnown ? Math.Max(Math.Min(GetStorageForSale(storageType), OrvaneConfig.GetExtraStorageAmount(storageType)), 0) : 0;
        void Again() => ForceCapacityUpsell(storageType, extension);
        if (!isKnown)
        {
            extension.End(Hindrance.Refused);
        }
        else if (storageType == Egg && step > 0)
        {
            ShowEggCapacityUpsellPopup(step, extension, Again);
        }
        else if (storageType == Roster && (step > 0 || CanVipAddRoom))
        {
            // May open with a step of 0 for the VIP room alone. The popup then has no confirm
            // button and uses the text for members.
            ShowRosterCapacityUpsellPopup(step, amountOfDragons: 0, CanVipAddRoom, extension, Again);
        }
        else
        {
            ShowMaxExtraCapacityPopup(storageType, extension);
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

    private static void ShowEggCapacityUpsellPopup(int amount, Question filling, Action again)
    {
        var popup = OfferStorage(PopupState.EggCapacity, Egg, amount, filling, again);
        (popup.TitleText, popup.MessageText) = (Localize("hatch_storage_full_title"), Localize("hatch_storage_full_content_a"));
        // For eggs the same number stands for what would be lost and for the room added.
        popup.Capacity = GetCapacity(Egg, amount, amount);
    }

    private static void ShowRosterCapacityUpsellPopup(int extraSlotsNeeded, int amountOfDragons, bool showVip, Question filling, Action again)
    {
        var popup = OfferStorage(PopupState.RosterCapacity, Roster, extraSlotsNeeded, filling, again);
        (popup.TitleText, popup.MessageText) =
            (Localize("popup_title_roster_space"), Localize(extraSlotsNeeded > 0 ? "popup_roster_full_content_b" : "popup_roster_full_only_members"));
        (popup.ShowConfirmButton, popup.ShowVip) = (extraSlotsNeeded > 0, showVip);
        // Here the two numbers differ: with 48 of 50 held and 5 dragons coming, 5 are passed as at
        // risk, but 3 slots are added, for a new capacity of 53.
        popup.Capacity = GetCapacity(Roster, amountOfDragons, extraSlotsNeeded);
    }

    private static void ShowMaxExtraCapacityPopup(string storageType, Question filling)
    {
        var (title, message, illustration) = storageType == Egg
            ? ("popup_title_hatchery_space", "popup_egg_space_maxed", "shop/goods/eggs_2")
            : ("popup_title_roster_space", "popup_roster_space_maxed", "icons/roster");
        // However the notice is closed, the answer is a refusal, since there is nothing to buy.
        ShowRefusal(title, message, illustration).Question.Finally(() => filling.End(Hindrance.Refused));
    }

    private static UpsellPopupHandler OfferStorage(PopupState state, string storageType, int amount, Question filling, Action again)
    {
        // The price grows evenly with the slots and is fixed when the offer opens, so the button,
        // the payment and the request agree on cost and amount.
        var cost = OrvaneConfig.GetCostForExtraStorage(storageType) * amount;
        var popup = ShowUpsellPopup(state);
        popup.ButtonText = Format("popup_upgrade_content_runes_btn", cost);
        var room = Localize(storageType == Egg ? "popup_title_hatchery_space" : "popup_title_roster_space");
        popup.Question.Then(() => Pay(() => cost, $"{room} {Numbers.Times(amount)}", filling, again, () => BuyExtraStorageRequest(storageType, amount, filling))).Otherwise(filling.End);
        return popup;
    }

    /// <summary>
    /// A retry sends the same storage type and amount again, and takes hold of the Buying switch
    /// anew.
    /// </summary>
    private static void BuyExtraStorageRequest(string storageType, int amount, Question filling) => Checks.Buying
        .HoldUntilAnswered(Backend.UpsellBuyExtraStorage(new UpsellBuyExtraStorageRequest { StorageType = storageType, Amount = amount }))
        .AddFulfilled(answer => OnBuyExtraStorageSuccess(answer, filling))
        .AddFailed(error => NetworkUtil.Settle(error, filling, () => BuyExtraStorageRequest(storageType, amount, filling)));

    private static void OnBuyExtraStorageSuccess(UpsellBuyExtraStorageResponse answer, Question filling)
    {
        Player.SetResources(answer.UpdatedResources);
        // The answer's capacity replaces the whole state, which every check here reads. It is set
        // before the event and the agreement, so that both already find the new room.
        Player.CapacityState = answer.CapacityStorage;
        ApplicationFacade.GetEventBus<ApplicationEventBus>().PlayerGameUpdated.Invoke();
        filling.Agree();
    }
}
