/*
 * Turns events from the shop, login, store and live-event buses into shop lists and purchases; the
 * constructor connects them and Dispose lets go. LoadActiveOffers rebuilds the lists in ShopModel
 * from the player's shop state, the content databases and the active live events. Update has to be
 * called regularly, since it watches the two planned times, _reloadTime for the lists and _restock
 * for the server's shop state. Wishes paid in game resources go through Pay, which asks about the
 * price, and then Await, which sends the command and holds _buying until the answer. Real-money
 * wishes go to BuyInStore, which keeps its progress in IapModel.
 */
using System.Collections;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Kelvar.Navigation;
using Kelvar.Shop;
using Ombrel.Brimlo;
using OmbrelNet.GameServer;
using OmbrelNet.Store;
using Social;
using Zodireru.Mvc;
using Zodireru.Shop;
using Zodireru.Toolbox;
using Currency = Kelvar.Data.Currency;
using Gacha = Kelvar.Data.Gacha;
using Offer = Kelvar.Data.Offer;

namespace Kelvar;

/// <summary>Keeps the shop's lists up to date, and makes commands of the wishes to buy. One of these is under way at a time.</summary>
public sealed class ShopController : IController
{
    /// <summary>
    /// Stands for "nothing planned". Being the largest long, it is also later than any clock
    /// reading, so UpdateCooldowns sees it as not yet due and plans over it.
    /// </summary>
    private const long Never = long.MaxValue;

    /// <summary>Milliseconds by which the game asks late, so that the server's clock agrees that it is time.</summary>
    private const long Grace = 1000;

    /// <summary>
    /// Also in milliseconds, so half a minute. Restock sets it before each attempt, and RestockSoon
    /// uses it as the longest wait.
    /// </summary>
    private const long PauseAfterFailure = 30_000;

    private readonly BusConnections _connections = new();
    /// <summary>
    /// Holds the listener for a running video apart from the others, so that disposing of it leaves
    /// the connections of the constructor in place. It is connected again after being disposed.
    /// </summary>
    private readonly BusConnections _whileWatching = new();
    private readonly ShopModel _shopModel = ApplicationFacade.GetModel<ShopModel>();
    private readonly IapModel _iapModel = ApplicationFacade.GetModel<IapModel>();
    private readonly PlayerModel _player = ApplicationFacade.GetModel<PlayerModel>();
    private readonly TimeModel _time = ApplicationFacade.GetModel<TimeModel>();
    private readonly ShopEventBus _events = ApplicationFacade.GetEventBus<ShopEventBus>();
    /// <summary>
    /// Held from the sending of a command until its answer. Pay, BuyInStore and OnAdWatched give up
    /// at once while it is held, which keeps a second tap from sending a second command.
    /// </summary>
    private readonly LeasedSwitch _buying = new();
    /// <summary>
    /// Tells when to ask again after failed restocks. TakeStock resets it as soon as an answer
    /// arrives.
    /// </summary>
    private readonly Patience _patience = new();

    /// <summary>
    /// Earliest server time for the next paid refresh, as told by the last answer. It begins at
    /// zero, so the first refresh is never held back by it.
    /// </summary>
    private long _pvpFeaturesRefreshNextCallTime;
    private long _directChestsRefreshNextCallTime;

    /// <summary>When the next live offer ends.</summary>
    private long _reloadTime = Never;

    /// <summary>When the server next has something new in the shop state, and the offer whose cooldown ends then, if that is why.</summary>
    private (long Time, string? OfferId) _restock = (Never, null);

    /// <summary>The offer that <see cref="ShopModel.Spending"/> is for, if it is for one.</summary>
    private string? _wantedOffer;

    public ShopController()
    {
        _connections.Connect(_events.BuySubscription, SendBuySubscriptionRequest);
        _connections.Connect(_events.BuyOffer, OnBuyOffer);
        _connections.Connect(_events.BuyInterstitialOffer, OnBuyInterstitialOffer);
        _connections.Connect(_events.BuyEarlyAccess, OnBuyEarlyAccess);
        _connections.Connect(_events.BuyChest, SendBuyChestRequest);
        _connections.Connect(_events.BuyGacha, SendBuyGachaRequest);
        _connections.Connect(_events.GachaVideo, SendVideoGachaRequest);
        _connections.Connect(_events.BuyDraftBox, SendBuyDraftBoxRequest);
        _connections.Connect(_events.RefreshDraftBox, SendRefreshDraftBoxRequest);
        _connections.Connect(_events.LoadGachaFromBrimlo, LoadGachaFromBrimlo);
        _connections.Connect(ApplicationFacade.GetEventBus<NotificationEventBus>().SchedulePushNotifications, SchedulePushNotifications);
        _connections.Connect(_events.UpsellDraftMeter, UpsellDraftMeter);
        _connections.Connect(_events.RegisterSeenOffers, SendSeenOffersRequest);
        _connections.Connect(_events.RegisterSeenOffer, SendSeenOfferRequest);
        _connections.Connect(_events.RegisterSeenChests, SendSeenChestsRequest);
        _connections.Connect(_events.RefreshPvpFeatures, SendRefreshFeaturesRequest);
        _connections.Connect(_events.RefreshDirectChests, SendRefreshDirectChestsRequest);
        _connections.Connect(_events.ConsumeAndShowNewOffers, ShowNewOffers);
        _connections.Connect(_events.LoadSections, LoadSections);
        _connections.Connect(_events.ShopUpdated, RefreshRunePerOfferCache);
        // The bus event of this name leads to a full rebuild of the lists; the method
        // UpdateCooldowns is only the last step of that and is not connected itself.
        _connections.Connect(_events.UpdateCooldowns, LoadActiveOffers);
        _connections.Connect(ApplicationFacade.GetEventBus<LoginEventBus>().PostLoginSuccess, LoadActiveOffers);
        _connections.Connect(ApplicationFacade.GetEventBus<LoginEventBus>().PostLoginSuccess, ShowNewOffersToStore);
        _connections.Connect(ApplicationFacade.GetEventBus<LoginEventBus>().PostLoginSuccess, ForgetPaidPurchase);
        _connections.Connect(ApplicationFacade.GetEventBus<IapEventsBus>().StoreInitialized, LoadActiveOffers);
        _connections.Connect(ApplicationFacade.GetEventBus<BrimloEventBus>().BrimloUpdated, OnBrimloUpdated);
    }

    private static IBackend Backend => ApplicationFacade.GetManager<IBackend>();

    private static KelvarNavigationManager Navigation => ApplicationFacade.GetManager<KelvarNavigationManager>();

    private static NavigationEventBus Bars => ApplicationFacade.GetEventBus<NavigationEventBus>();

    /// <summary>
    /// Falls back to a default configuration while none is loaded, so callers need no null check.
    /// </summary>
    private static ShopConfig Config => OrvaneConfig.LoadedConfig?.ShopConfig ?? new();

    /// <summary>
    /// Evaluated lazily: each enumeration asks anew which events are active, so two uses at
    /// different moments can give different results.
    /// </summary>
    private static IEnumerable<BrimloEvent> LiveEvents => ApplicationFacade.GetModel<BrimloModel>().BrimloEvents.Where(static live => live.Actual.IsActive());

    /// <summary>
    /// Server time in milliseconds. The planned times and the server's next call times are compared
    /// with it, so they must be in the same unit.
    /// </summary>
    private long Now => _time.ServerUnixMillisecondTimestamp;

    /// <summary>
    /// Adds up the highest possible amount of each rune reward. Rewards of 100 to 200 and of 50
    /// runes beside a chest give 250; a reward without an amount counts as 0.
    /// </summary>
    public static int GetRuneReward(Offer offer) => RewardsDatabase.Get().GetRewardsForId(offer.Rewards)
        .Where(reward => reward.GetComponent<ResourceRewardData>()?.ResourceType == ResourceType.Rune)
        .Sum(reward => reward.GetComponent<RewardTypeData>()?.Amount?.MaxAmount ?? 0);

    public void Update()
    {
        if (_reloadTime != Never && Now >= _reloadTime)
        {
            // The rebuild that follows works with whatever events the model holds at this moment.
            // LiveEvents already leaves out what is over, and OnBrimloUpdated rebuilds once more
            // when new events come in.
            ApplicationFacade.GetModel<GameSyncModel>().ForceSync(GameSyncType.Brimlo);
            LoadActiveOffers();
        }

        if (_restock.Time != Never && Now >= _restock.Time)
        {
            // Restock moves the time ahead before it does anything else, so a due time leads to
            // one request and not to one per Update.
            Restock();
        }
    }

    public void Dispose()
    {
        _connections.Dispose();
        _whileWatching.Dispose();
    }

    // What is on offer.

    private void LoadSections()
    {
        // Sections come first because LoadActiveOffers returns without doing anything while there
        // are none.
        _shopModel.SetSectionsFromDatabase();
        LoadActiveOffers();
    }

    /// <summary>Makes all lists anew of the player's shop state, the content and the live events.</summary>
    private void LoadActiveOffers()
    {
        // Content and login may come in either order. If LoadSections runs before the login, it
        // stops here, and PostLoginSuccess calls again once the player's state is there.
        if (_player.ShopState is not { } state || _shopModel.Sections.Count == 0)
        {
            return;
        }

        // The banners must be loaded before UpdateCooldowns, which reads their remaining times and
        // looks offers up among them. The two events come last so that their listeners find
        // finished lists.
        LoadBannerableOffers(state);
        LoadPvpOfferEventFromBrimlo();
        UpdateArenaFeaturedOffers(state);
        UpdateDirectChestsOffers(state);
        ResetDelayReloadOffers();
        UpdateCooldowns(state);
        _events.ShopUpdated.Invoke();
        _events.OffersLoaded.Invoke();
    }

    private void LoadBannerableOffers(ShopStateData state)
    {
        // OfType drops the nulls, so an offer in the player's state that the content no longer
        // knows is left out.
        var triggered = state.DynamicOffers.Select(entry => DynamicOffersDatabase.Get().GetOfferById(entry.OfferID)).OfType<DynamicOfferData>();
        IEnumerable<IBannerableOffer> banners = [.. triggered.Select(offer => new DynamicBannerableOffer(offer)), .. LoadOfferFromBrimlo()];
        _shopModel.BannerableOffers.Clear();
        // DistinctBy keeps the first of equal ids, so a triggered offer wins over a live event
        // with the same offer. The sort is stable: with equal priority, triggered offers stay
        // ahead of special ones, and those ahead of multi offers.
        _shopModel.BannerableOffers.AddRange(banners.DistinctBy(banner => banner.Offer.Id).OrderByDescending(banner => banner.Priority));
    }

    /// <summary>
    /// Special offers go before multi offers, which decides their order when the caller finds equal
    /// priorities. Events whose offer does not pass the validator are dropped here, before a banner
    /// is made of them.
    /// </summary>
    private static IEnumerable<IBannerableOffer> LoadOfferFromBrimlo() =>
    [
        .. LiveEvents.OfType<SpecialOfferEventV2>().Where(special => GenericValidator.IsValid(special.SpecialOfferObject, special.TemporalName))
            .Select(special => new BannerableEvent(special)),
        .. LiveEvents.OfType<MultiOfferEventV2>().Where(multi => GenericValidator.IsValid(multi.MultiOfferObject, multi.TemporalName))
            .Select(multi => new MultiOfferBannerableEvent(multi)),
    ];

    /// <summary>
    /// The validator runs before the sort, which reads the priority of the offer without a null
    /// check. A new list replaces the old one, unlike the banners, whose list is refilled in place.
    /// </summary>
    private void LoadPvpOfferEventFromBrimlo() => _shopModel.MiscOfferEvents =
    [
        .. LiveEvents.OfType<PvpOfferEventV2>().Where(medals => GenericValidator.IsValid(medals.PvpOffer, medals.TemporalName))
            .OrderByDescending(medals => medals.PvpOffer!.Priority),
    ];

    /// <summary>
    /// A pool index outside the content, or content without pools, keeps the offers that were shown
    /// before instead of emptying the list.
    /// </summary>
    private void UpdateArenaFeaturedOffers(ShopStateData state) =>
        _shopModel.FeaturedOffers = ShopDatabase.Get().GetPvpPools()?.Offers?.ElementAtOrDefault(state.CurrentPool) ?? _shopModel.FeaturedOffers;

    /// <summary>
    /// Keeps the order of the server's state and leaves out ids for which the content has no chest.
    /// </summary>
    private void UpdateDirectChestsOffers(ShopStateData state) => _shopModel.DirectChests =
        [.. state.DirectChestStateData.Chests.Select(entry => DirectChestsDatabase.Get().GetDirectChestDataById(entry.OfferID)).OfType<DirectChestData>()];

    /// <summary>Makes the lists anew when the next live offer ends, and at the end of the day.</summary>
    private void ResetDelayReloadOffers()
    {
        // Counts the kinds of event that LoadActiveOffers turns into lists. Drafts and draft boxes
        // are loaded apart from these, by LoadGachaFromBrimlo.
        var ends = LiveEvents.Where(live => live is SpecialOfferEventV2 or MultiOfferEventV2 or PvpOfferEventV2).Select(live => live.Actual.EndIn());
        // Min skips events without an end, and the rest of the day is always appended, so there is
        // a value to take. With an event ending in 90 minutes and 5 hours left today, the reload
        // comes after 5,400,000 + 1000 milliseconds.
        _reloadTime = Now + (long)ends.Append(_time.GetTodaysRemaining()).Min()!.Value.TotalMilliseconds + Grace;
    }

    /// <summary>
    /// The steps have a fixed order: boxes that have ended are looked for in the old
    /// DraftBoxEvents, so their state must be removed before that list is replaced.
    /// </summary>
    private void LoadGachaFromBrimlo()
    {
        _shopModel.DraftEvents =
        [
            .. LiveEvents.OfType<DraftEventV2>().Where(static draft => GenericValidator.IsValid(draft.DraftObject, draft.TemporalName))
                .OrderByDescending(static draft => draft.DraftObject!.Priority),
        ];

        // Its next event begins with a full box, of which the server tells only when the player draws.
        foreach (var ended in _shopModel.DraftBoxEvents.Where(static box => ShopUtil.GetTimeLeft(box) <= 0))
        {
            ApplicationFacade.GetModel<DraftsModel>().DraftsStateData?.DraftBoxes.Remove(ended.DraftBox!.DraftBox!.Id!);
        }

        // Sorting by tracking id with ordinal comparison gives the same order whatever the order
        // of the events or the language of the device.
        _shopModel.DraftBoxEvents =
        [
            .. LiveEvents.OfType<DraftBoxEvent>().Where(static box => box.DraftBox?.DraftBox?.Data != null)
                .OrderBy(static box => box.TrackingId, StringComparer.Ordinal),
        ];
        // Events can arrive before the login. The lists are filled even then, but listeners are
        // told only when there is a shop state to read beside them.
        if (_player.ShopState != null)
        {
            _events.GachaLoaded.Invoke();
        }
    }

    private void OnBrimloUpdated()
    {
        LoadGachaFromBrimlo();
        LoadActiveOffers();

        // An offer that has begun since the last state counts as new only once the server has given it an entry.
        if (_player.ShopState is { } state && _shopModel.BannerableOffers.Exists(banner => banner is BannerableEvent && state.Offers.TrueForAll(entry => entry.OfferID != banner.Offer.Id)))
        {
            // Must come after LoadActiveOffers, whose UpdateCooldowns would otherwise plan a later
            // time. Being due now, it makes the next Update ask the server for the state.
            _restock = (Now, null);
        }

        ShowNewOffersToStore();
    }

    /// <summary>The store learns at its start what is sold in the next weeks, and starts anew when those are over.</summary>
    private void ShowNewOffersToStore()
    {
        // While the store is starting, no second start is asked for. Outside of that, a single
        // banner that the store does not know yet is enough.
        if (_iapModel.State != IapState.Initializing && _shopModel.BannerableOffers.Exists(static banner => ShopUtil.IsNewToStore(banner.Offer)))
        {
            ApplicationFacade.GetEventBus<IapEventsBus>().InitializeStoreManager.Invoke();
        }
    }

    /// <summary>
    /// Runs on ShopUpdated, after the banners have been refilled. Values are written by offer id,
    /// so running it again only overwrites them, and a section without offers counts as empty.
    /// </summary>
    private void RefreshRunePerOfferCache()
    {
        foreach (var offer in _shopModel.Sections.SelectMany(section => section.Offers ?? []).Concat(_shopModel.BannerableOffers.Select(banner => banner.Offer)))
        {
            _iapModel.RunePerOfferCache[offer.Id!] = GetRuneReward(offer);
        }

        _shopModel.RunePromoOffers = _shopModel.BannerableOffers.FindAll(OfferIsRunePromo);
        _events.RefreshRunePromos.Invoke();
    }

    /// <summary>
    /// Being placed in the rune section isn't enough: an offer there that brings no runes is no
    /// promotion of them.
    /// </summary>
    private static bool OfferIsRunePromo(IBannerableOffer banner) => banner.SectionTarget == Config.RunesSectionId && GetRuneReward(banner.Offer) > 0;

    // What time does to the shop.

    private void UpdateCooldowns(ShopStateData state)
    {
        // At midnight the lists are made anew too, which must not put off asking for the new day's goods.
        if (Now >= _restock.Time)
        {
            // Update reloads the lists before it looks at _restock, so at midnight this is reached
            // with a time already due. Update then finds it untouched and restocks.
            return;
        }

        // Gathers the moments at which the state may change: the end of the day, the next chests,
        // the end of each triggered offer, and the end of a cooldown. A cooldown counts only when
        // the limit is used up: with a limit of 3, two purchases plan nothing and three do. Only
        // cooldowns carry an offer id, which decides what Restock asks for.
        List<(long Time, string? OfferId)> due =
        [
            (Now + (long)_time.GetTodaysRemaining().TotalMilliseconds, null),
            (ShopUtil.GetChestsRefreshTime(), null),
            .. from banner in _shopModel.BannerableOffers
               where banner is DynamicBannerableOffer
               select (Now + (long)(_player.GetRemainingTime(banner)?.TotalMilliseconds ?? 0), (string?)null),
            .. from entry in state.Offers
               let offer = _shopModel.FindSectionOffer(entry.OfferID) ?? ShopUtil.GetBannerableOffer(entry.OfferID)?.Offer
               where offer is { HasPurchaseLimit: true, HasCooldown: true } && entry.BuyCount >= offer.PurchaseLimit
               select (ShopUtil.GetResetTime(offer), entry.OfferID),
        ];
        var (time, offerId) = due.MinBy(next => next.Time);
        // A time already past is raised to now, so the request is never planned sooner than one
        // second ahead. A chest refresh that was due ten seconds ago is asked for in one second.
        _restock = (Math.Max(time, Now) + Grace, offerId);
    }

    /// <summary>The answer plans the next time. Without one it is tried again a little later.</summary>
    private void Restock()
    {
        // Read before the next line overwrites it.
        var offerId = _restock.OfferId;
        // Set before anything is sent, so that Update doesn't ask again on its next call and a
        // missing connection is tried again in 30 seconds. Moving the time ahead also lets
        // UpdateCooldowns plan anew, because it leaves a due time alone.
        _restock = (Now + PauseAfterFailure, null);
        if (ApplicationFacade.GetService<IGameServer>() is not { IsConnected: true })
        {
            return;
        }

        if (offerId == null)
        {
            // An empty request marks no offer as seen. It is sent for the shop state that comes
            // with the answer.
            Backend.SendSeenOffer(new()).AddFulfilled(answer => TakeStock(answer.ShopState)).AddFailed(RestockSoon);
        }
        else
        {
            // Here an offer's cooldown is why the time was planned, so the server is asked to
            // reset its buy count, and the new state comes back with it.
            Backend.ShopResetBuyCount(new() { OfferId = offerId }).AddFulfilled(answer => TakeStock(answer.ShopState)).AddFailed(RestockSoon);
        }
    }

    private void TakeStock(ShopStateData state)
    {
        _patience.Recover();
        _player.ShopState = state;
    }

    /// <summary>
    /// The earlier of the two times counts: a wait of 5 seconds stays 5, one of 60 becomes 30. No
    /// offer id is kept, so the next attempt asks for the plain state.
    /// </summary>
    private void RestockSoon(BackendError error) => _restock = (Math.Min(_patience.Wait(Now), Now + PauseAfterFailure), null);

    /// <summary>
    /// The number of the current pool identifies the goods on show, and the price depends on how
    /// often the player has refreshed. The shop state must be there, as it is read without a check.
    /// </summary>
    private void SendRefreshFeaturesRequest() => PayForRefresh(
        _pvpFeaturesRefreshNextCallTime,
        OrvaneConfig.GetRuneCostForPvpShopFeaturedRefresh(_player.ShopState!.RefreshCount),
        static shop => shop.CurrentPool,
        again => Await(Backend.ShopRefreshPvpFeatures(new()), OnPvpFeaturesRefreshSuccess, again),
        SendRefreshFeaturesRequest);

    /// <summary>
    /// The next call time is kept first, so a further wish is measured against this answer. The
    /// effect is played only if the shop is open.
    /// </summary>
    private void OnPvpFeaturesRefreshSuccess(ShopRefreshFeaturedResponse answer)
    {
        _pvpFeaturesRefreshNextCallTime = answer.NextCallTime;
        TakeRefresh(answer.ShopState, answer.UpdatedResources);
        Navigation.Model.GetView<ShopView>()?.PlayPvpFlameEffect();
    }

    /// <summary>
    /// These chests have no pool number, so their refresh time tells one set from the next.
    /// </summary>
    private void SendRefreshDirectChestsRequest() => PayForRefresh(
        _directChestsRefreshNextCallTime,
        Config.DirectChestsRefreshCost,
        static shop => shop.DirectChestStateData.RefreshTime,
        again => Await(Backend.ShopRefreshDirectChests(new()), OnDirectChestsRefreshSuccess, again),
        SendRefreshDirectChestsRequest);

    private void OnDirectChestsRefreshSuccess(ShopRefreshDirectChestsResponse answer)
    {
        _directChestsRefreshNextCallTime = answer.NextCallTime;
        TakeRefresh(answer.ShopState, answer.UpdatedResources);
        _events.DirectChestsRefreshed.Invoke();
    }

    /// <summary>Others may come by themselves while the player fetches the runes, or before the server has heard of it. Those he hasn't seen yet.</summary>
    /// <param name="getGoods">Tells the goods that the player wants to exchange from any later ones.</param>
    /// <param name="send">Gets what to do when the server has never heard of it.</param>
    private void PayForRefresh(long nextCallTime, int cost, Func<ShopStateData, long> getGoods, Action<Action> send, Action again)
    {
        // Before that time no question is asked and nothing is sent: the player only gets a notice
        // with the time left. If the next call is 5 seconds away, it names those 5 seconds.
        if (nextCallTime <= Now)
        {
            // Noted before the question, so that goods which arrive while the player decides can
            // be told from those he wanted to be rid of.
            var unwanted = getGoods(_player.ShopState!);
            // The goods are compared twice: after the player has agreed, and again before a retry.
            // Either way, a changed set means that no exchange is sent or asked about.
            Pay(ResourceType.Rune, cost, Localization.Get("shop_new_goods"), () => IfStillThere(() => send(() => IfStillThere(again))));
            return;

            // Reads the state at the time of the call, not at the time of the wish. When the goods
            // differ it only raises MoveSequence, so whoever waits for the purchase goes on.
            void IfStillThere(Action exchange) => (getGoods(_player.ShopState!) == unwanted ? exchange : _events.MoveSequence.Invoke)();
        }

        var text = Localization.Format("global_server_busy_retry", TimeModel.GetFormattedMillisecondsTime(nextCallTime - Now));
        ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().ShowNotification.Invoke(new() { Id = "ServerBusy", InterruptOthers = true, Text = text });
    }

    private void TakeRefresh(ShopStateData state, List<ResourceData> resources)
    {
        _player.SetResources(resources);
        _player.ShopState = state;
    }

    // What is new to the player.

    private void SendSeenOffersRequest() => RegisterSeen(_shopModel.BannerableOffers);

    /// <summary>
    /// An id that is not among the banners gives an empty list, for which RegisterSeen sends
    /// nothing.
    /// </summary>
    private void SendSeenOfferRequest(string offerId) => RegisterSeen(_shopModel.BannerableOffers.FindAll(banner => banner.Offer.Id == offerId));

    private void RegisterSeen(List<IBannerableOffer> banners)
    {
        // One unseen banner is enough to send the ids of all banners given, seen ones too. With
        // none unseen, the server isn't bothered.
        if (banners.Exists(_shopModel.IsUnseen))
        {
            // Grouped by the exact type, because the request has separate lists for triggered and
            // special offers. A lookup gives an empty sequence for a missing type, so neither list
            // needs a check. Multi offers are in the lookup but not in the request.
            var ids = banners.ToLookup(banner => banner.GetType(), banner => banner.Offer.Id!);
            Backend.SendSeenOffer(new() { DynamicOffers = [.. ids[typeof(DynamicBannerableOffer)]], SpecialOffers = [.. ids[typeof(BannerableEvent)]] })
                .AddFulfilled(SendSeenOfferSuccess);
        }
    }

    private void SendSeenOfferSuccess(ShopRegisterSeenOffersResponse answer) => _player.ShopState = answer.ShopState;

    private void SendSeenChestsRequest()
    {
        if (_shopModel.GetUnseenChestsCount() > 0)
        {
            Backend.SendSeenChests(new()).AddFulfilled(SendSeenChestsSuccess);
        }
    }

    private void SendSeenChestsSuccess(ShopRegisterSeenChestsResponse answer)
    {
        // The state goes in before the event, so that listeners count unseen chests from the new
        // one.
        _player.ShopState = answer.ShopState;
        _events.ChestSeenRefreshed.Invoke();
    }

    private void SchedulePushNotifications()
    {
        // A reminder makes sense only for a free draw still to come. With no time left the draw
        // can be had now, and nothing is scheduled.
        if (_player.ShopState != null && ShopUtil.GetFreeGachaTimeRemaining() is > 0 and var left)
        {
            Reminders.Add("global_notif_promotions_draft_free_available", NotificationFlag.Promotional, TimeSpan.FromMilliseconds(left), TrackingFeature.RuneShop);
        }
    }

    private static void ShowNewOffers(Action? callback)
    {
        // The new offers are consumed here, before the routine starts. The callback then runs
        // without waiting for their popups to be closed.
        RuntimeHook.StartRoutine(ShowOneByOne(ShopUtil.ConsumeNewOffers()));
        callback?.Invoke();
    }

    /// <summary>What one brings is shown on a screen of its own, which would close those that wait below it.</summary>
    private static IEnumerator ShowOneByOne(List<IBannerableOffer> offers)
    {
        var isStillThere = ScreenGate.RememberPlace();
        foreach (var offer in offers)
        {
            // Who has gone elsewhere finds the others in the shop.
            if (!isStillThere())
            {
                yield break;
            }

            NewOfferPopupHandler.ShowInSequence(offer);
            do
            {
                // MoveSequence can also come while a question about a price or about room is still
                // open. The loop then waits for the next one, so that the following offer doesn't
                // appear over an undecided purchase.
                yield return ApplicationFacade.GetEventBus<ShopEventBus>().MoveSequence.GetYieldInstruction();
            }
            while (ApplicationFacade.GetModel<ShopModel>().Spending is { IsDone: false });
        }
    }

    // Purchases. However one ends, MoveSequence follows: after its rewards, or at once.

    private static void Report(PurchaseEntryPoint entryPoint, PurchaseResult result, string id, IapType type) =>
        ApplicationFacade.GetEventBus<AnalyticsEventBus>().InAppPurchase.Invoke(entryPoint, result, id, type.ToString());

    private void OnBuyOffer(string offerId, string? parentOfferId, bool realCashOffer, PurchaseEntryPoint entryPoint) =>
        SendBuyOfferRequest(offerId, parentOfferId, realCashOffer, null, null, entryPoint);

    private void OnBuyInterstitialOffer(InterstitialIapParams wish) =>
        SendBuyOfferRequest(wish.OfferId, wish.ParentOffer, wish.IsHardcash, wish.Callback, wish.RewardSequenceCallback, PurchaseEntryPoint.Popup);

    private void SendBuySubscriptionRequest(SubscriptionPurchaseEntryPoint entryPoint, long subscriptionId, Action? callback)
    {
        ApplicationFacade.GetModel<SubscriptionModel>().PurchaseEntryPoint = entryPoint;
        // Only the two monthly ids have a product; for any other no purchase is begun.
        var product = subscriptionId switch
        {
            SubscriptionModel.SUBSCRIPTION_ONE_MONTH => SubscriptionModel.Config.SubscriptionPackage,
            SubscriptionModel.SUBSCRIPTION_ONE_MONTH_FREE_TRIAL => SubscriptionModel.Config.SubscriptionFreeTrialPackage,
            _ => null,
        };
        if (product != null)
        {
            SendBuyOfferRequest(product, null, true, callback, null, PurchaseEntryPoint.Popup);
        }
    }

    private void OnBuyEarlyAccess(string offerId, Action? callback) => SendBuyOfferRequest(offerId, null, true, callback, null, PurchaseEntryPoint.Quests);

    /// <summary>
    /// Without a meter product the wish counts as not offered, and BuyInStore answers it with the
    /// notice that the product is unavailable.
    /// </summary>
    private void UpsellDraftMeter(string meterProductId) =>
        BuyInStore(meterProductId, !string.IsNullOrEmpty(meterProductId), PurchaseEntryPoint.Drafts, IapType.draft_meter_upsell);

    /// <param name="callback">Runs when the server has delivered.</param>
    private void SendBuyOfferRequest(
        string offerId, string? parentOfferId, bool realCashOffer, Action? callback, Action? rewardSequenceCallback, PurchaseEntryPoint entryPoint)
    {
        var hasParent = !string.IsNullOrEmpty(parentOfferId);
        // With a parent, the offer is sought only among that parent's members; without one, in the
        // whole shop. It may be null from here on: OrderOffer can still order by id for real
        // money, and otherwise tells the player that the offer is gone.
        var offer = hasParent ? ShopUtil.GetBannerableOffer(parentOfferId)?.Offer.SubOffers?.Find(member => member.Id == offerId) : _shopModel.FindOffer(offerId);
        // The offer's own rewards and those of its members are weighed together, since they may
        // fit one by one but not all at once.
        AskAboutRoom(
            [offer?.Rewards, .. offer?.SubOffers?.Select(static member => member.Rewards) ?? []],
            () => OrderOffer(offerId, parentOfferId, offer, realCashOffer, callback, rewardSequenceCallback, entryPoint),
            ShopUtil.IsFree(offer));
    }

    /// <summary>Who has no room for what he is about to get learns before that some of it will wait in his mailbox.</summary>
    private void AskAboutRoom(IEnumerable<string?> rewards, Action order, bool isFree = false)
    {
        // Only resources that are certain to come are counted, so what a reward may bring by
        // chance raises no question.
        if (_player.HasRoomFor(rewards.SelectMany(static reward => RewardsDatabase.Get().GetCertainResources(RewardsDatabase.Get().GetEntity(reward)))))
        {
            order();
            return;
        }

        Navigation.ShowPopup<ConfirmationPopupHandler>(out var popup);
        (popup.TitleLocalizationKey, popup.Illustration) = ("shop_no_room_title", "icons/mail");
        popup.MessageLocalizationKey = "shop_no_room_text";
        popup.ButtonLocalizationKey = isFree ? "shop_no_room_gift_btn" : "shop_no_room_btn";
        (popup.ShowClose, _shopModel.Spending) = (true, popup.Question);
        // The question also stands in Spending, which keeps ShowOneByOne from going on while it is
        // open. Agreeing runs the order, with its own question about the price; declining ends the
        // wish here.
        popup.Question.Then(order).Otherwise(_events.MoveSequence.Invoke);
    }

    private void OrderOffer(
        string offerId, string? parentOfferId, Offer? offer, bool realCashOffer, Action? callback, Action? rewardSequenceCallback, PurchaseEntryPoint entryPoint)
    {
        if (realCashOffer)
        {
            // A member of a panel is not listed by itself, so it is the parent whose visibility is
            // checked. The product sent to the store is still the member.
            BuyInStore(offerId, ShopUtil.IsOfferVisible(string.IsNullOrEmpty(parentOfferId) ? offerId : parentOfferId), entryPoint, IapType.dollar_pack, callback, rewardSequenceCallback);
            return;
        }

        // Without the offer or its price there is nothing to ask the player to agree to, so the
        // wish ends here.
        if (offer?.Price == null)
        {
            TellOfEnd();
            return;
        }

        var resource = offer.Price.Currency.ToResource();
        var picture = $"shop/goods/{offer.Art}";
        var title = ShopUtil.GetBannerableOffer(parentOfferId) is { } panel ? ShopUtil.GetMemberTitle(panel.Offer, offer) : ShopUtil.GetSpecialOfferTitle(offer);
        // A gift is put to Pay with a cost of 0, whatever its price says. An offer without a title
        // is named by its goods, and one whose art is missing gets their picture. A retry starts
        // again from SendBuyOfferRequest, so the offer, the room and the price are looked up anew.
        Pay(resource, ShopUtil.IsGift(offer) ? 0 : ShopUtil.GetCost(offer), title.Length > 0 ? title : Goods.Of(offer.Rewards).Text, () => Await(
            Backend.ShopBuyOffer(new() { OfferID = offerId, ParentOfferID = parentOfferId }),
            answer =>
            {
                Report(entryPoint, PurchaseResult.Purchase, offerId, IapType.rune_pack);
                OnBuyOfferSuccess(answer, offer, callback, rewardSequenceCallback);
                Bars.ForceTopBarResourceUpdate.Invoke(resource);
            },
            () => SendBuyOfferRequest(offerId, parentOfferId, realCashOffer, callback, rewardSequenceCallback, entryPoint),
            () => Report(entryPoint, PurchaseResult.Purchase_Failure, offerId, IapType.rune_pack)), offerId: offerId, illustration: Sprites.Exists(picture) ? picture : Goods.FindPicture(offer.Rewards));
    }

    /// <summary>Of what has gone from the shop while the player was looking at it.</summary>
    private void TellOfEnd()
    {
        // MoveSequence follows the popup at once, because no command was sent whose answer could
        // raise it.
        ApplicationFacade.GetResource<ErrorPopupPool>().Show(ErrorType.ShopNoSuchOffer);
        _events.MoveSequence.Invoke();
    }

    private static void OnBuyOfferSuccess(ShopBuyOfferResponse answer, Offer offer, Action? callback, Action? rewardSequenceCallback)
    {
        // The chest id is set only when the rewards hold a single chest. The sequence callback is
        // handed to Take, while the other callback runs as soon as Take has returned.
        new Delivery(answer.ShopState, answer.UpdatedResources, answer.TrustState, answer.Rewards) { ChestId = RewardUtil.GetSingleChestReward(offer.Rewards)?.AdditionalData }
            .Take(rewardSequenceCallback);
        callback?.Invoke();
    }

    private void SendBuyChestRequest(string chestId, PurchaseEntryPoint entryPoint)
    {
        if (DirectChestsDatabase.Get().GetDirectChestDataById(chestId) is not { } chest)
        {
            return;
        }

        // The cost is fixed here and used twice: for the question, and for what is taken off the
        // counter after the answer.
        var (resource, cost) = (chest.CostResourceType, _shopModel.GetChestCost(chest));
        // Purchase_Cancelled is reported when the player declines the price. Declining the
        // question about room ends the wish before Pay is reached, and so without a report.
        AskAboutRoom([chest.Rewards], () => Pay(
            resource,
            cost,
            ShopUtil.GetChestTitle(chest),
            SendIfStillThere,
            () => Report(entryPoint, PurchaseResult.Purchase_Cancelled, chestId, IapType.chest_pack),
            illustration: AssetDatabase.ChestTemplateAsset.GetChestInfo(chestId)?.Drawing.LoadSync()?.Name));

        // Runs after the player has agreed. The chests may have been exchanged in the meantime,
        // and a chest without an entry is not ordered.
        void SendIfStillThere() => (ShopUtil.FindEntry(chest) != null ? Send : (Action)TellOfEnd)();

        void Send() => Await(
            Backend.ShopBuyChest(new() { ChestId = chestId }),
            answer =>
            {
                Report(entryPoint, PurchaseResult.Purchase, chestId, IapType.chest_pack);

                // The counter shows what was paid, but not yet what of the same kind is in the chest.
                _player.SetResource(new() { Type = resource, Amount = _player.GetResourceAmount(resource) - cost });
                // The bar must be updated before the delivery brings in the server's totals. With
                // 500 runes, a chest that costs 100 and holds 50 first shows 400, and not 450.
                Bars.ForceTopBarResourceUpdate.Invoke(resource);
                OnBuyChestSuccess(answer, chestId);
            },
            () => SendBuyChestRequest(chestId, entryPoint),
            () => Report(entryPoint, PurchaseResult.Purchase_Failure, chestId, IapType.chest_pack));
    }

    private static void OnBuyChestSuccess(ShopBuyChestResponse answer, string chestId) =>
        new Delivery(answer.ShopState, answer.UpdatedResources, answer.TrustState, answer.Rewards) { ChestId = chestId }.Take();

    private void SendBuyGachaRequest(string gachaId, bool multi)
    {
        // Stops for an id that belongs to no Gacha, as well as for one without a price for this
        // kind of draw. Nothing has been asked or sent by then.
        if (_shopModel.GetGachaById(gachaId) is not Gacha gacha || !ShopUtil.TryGetActualGachaPrice(gacha, multi, out var price))
        {
            return;
        }

        // The number named is that of the draws received, paid and bonus together: were 9 paid for
        // and 1 given on top, it would say 10.
        var goods = Localization.Get(gacha.Title!) + (multi ? " " + Numbers.Times(GachaTerms.MultiDrawPrices + GachaTerms.MultiDrawBonus) : "")
            + $"\n<size=36>{DropRatePopupHandler.TellBest(gacha, multi)}</size>";
        PayForDraw(gachaId, price.Currency.ToResource(gacha.Type), price.GetCost(multi), goods, () => Await(
            Backend.ShopBuyGacha(new() { GachaID = gachaId, MultiBuy = multi }),
            answer =>
            {
                OnBuyGachaSuccess(answer);
                Bars.ForceTopBarResourceUpdate.Invoke(price.Currency.ToResource());
            },
            () => SendBuyGachaRequest(gachaId, multi)));
    }

    private void OnBuyGachaSuccess(ShopBuyGachaResponse answer)
    {
        // The first lesson goes on in the list of the draws.
        if (ApplicationFacade.GetModel<TutorialsModel>().IsAtStep(TutorialsModel.BasicTutorialId, TutorialsModel.TutorialStepTapSingleDraft))
        {
            Navigation.RemoveView<GachaView>();
        }

        new Delivery(answer.ShopState, answer.UpdatedResources, answer.TrustState, answer.Rewards) { Drafts = answer.Drafts, HatchesDragons = true }.Take();
        // Raised once the delivery has been taken, so listeners run after the call that puts in
        // the new state.
        _events.GachaBought.Invoke();
    }

    private void SendVideoGachaRequest(string gachaId)
    {
        // A video that was broken off has left its listener.
        _whileWatching.Dispose();
        // Any state other than these two means there is neither a video to show nor a reward to
        // collect, and the wish is dropped.
        switch (ApplicationFacade.GetModel<RewardVideoModel>().GetStateForPlacement(PlacementCategory.FreeDraft))
        {
            case RewardVideoPlacementState.ReadyToCollect:
                // The video has been watched already but its draw was not collected, so it isn't
                // shown a second time.
                OnAdWatched(gachaId);
                break;
            case RewardVideoPlacementState.ReadyToWatch:
                // Connected before the video starts, so that its reward can't come in unheard.
                _whileWatching.Connect(ApplicationFacade.GetEventBus<RewardVideoEventBus>().OnVideoResourceReceived, () => OnAdWatched(gachaId));
                ApplicationFacade.GetManager<RewardVideoManager>().WatchVideoForPlacement(PlacementCategory.FreeDraft);
                break;
        }
    }

    private void OnAdWatched(string gachaId)
    {
        // Dropped first, so that a further video event doesn't collect a second time for the same
        // wish.
        _whileWatching.Dispose();
        var placement = PlacementCategory.FreeDraft;
        // This path has no price and goes around Pay, so it must look at _buying itself. The
        // placement is checked again because a retry also enters here, possibly after the reward
        // was collected.
        if (_buying.IsHeld || ApplicationFacade.GetModel<RewardVideoModel>().GetStateForPlacement(placement) != RewardVideoPlacementState.ReadyToCollect)
        {
            return;
        }

        var request = new ShopVideoGachaRequest { GachaID = gachaId, PlacementId = placement.Value, AdContext = $"{RewardVideoModel.GetContextForPlacement(placement)}" };
        Await(Backend.ShopVideoGacha(request), OnVideoSuccess, () => OnAdWatched(gachaId));
    }

    private void OnVideoSuccess(ShopVideoGachaResponse answer)
    {
        new Delivery(answer.ShopState, answer.UpdatedResources, answer.TrustState, answer.Rewards) { Drafts = answer.Drafts, HatchesDragons = true }.Take();
        _events.GachaVideoWatched.Invoke();
    }

    /// <summary>
    /// The price comes from the caller and is used again on a retry. If the answer is lost but the
    /// draw was made, ShowBoxAnew brings the open box up to date.
    /// </summary>
    private void SendBuyDraftBoxRequest(string draftBoxId, int cost) =>
        PayForDraw(draftBoxId, ResourceType.Rune, cost, Localization.Get("draw_box_button"), () => Await(
            Backend.BuyDraftBox(new() { BoxID = draftBoxId }), answer => OnBuyDraftBoxSuccess(answer, cost), () => SendBuyDraftBoxRequest(draftBoxId, cost), whenDone: ShowBoxAnew));

    private void OnBuyDraftBoxSuccess(BuyDraftBoxResponse answer, int cost)
    {
        // The counter shows what was paid, but must not give away what was won.
        _player.SetResource(new() { Type = ResourceType.Rune, Amount = _player.GetResourceAmount(ResourceType.Rune) - cost });
        // Must come before Apply or Take, which work with the new totals. With 300 runes and a
        // draw for 50 that wins 100, the bar shows 250 until the win is revealed.
        Bars.ForceTopBarResourceUpdate.Invoke(ResourceType.Rune);
        var delivery = new Delivery(answer.ShopState, answer.UpdatedResources, answer.TrustState, answer.Rewards)
        {
            Drafts = answer.Drafts,
            ContainsFreeDraftBoxPull = answer.ContainsFreeDraftBoxPull,
            ComesFromChest = true,
        };
        // An open box shows the win itself, from the reward and the result of Apply. If the player
        // has left the box, Take handles the delivery as for the other draws.
        if (Navigation.Model.IsViewLoaded<DraftBoxView>())
        {
            // The lock lasts until the end of this block, so it covers both Apply and the event,
            // and is released even if one of them throws.
            using var counters = Bars.SetTopBarResourcesLocked.Hold();
            _events.DraftBoxBought.Invoke(answer.RewardGiven, delivery.Apply());
        }
        else
        {
            delivery.Take();
        }
    }

    /// <summary>
    /// Unlike a draw, this brings no rewards: the answer holds the new box and what is left of the
    /// resources, so there is no delivery.
    /// </summary>
    private void SendRefreshDraftBoxRequest(string draftBoxId, int cost) =>
        PayForDraw(draftBoxId, ResourceType.Rune, cost, Localization.Get("popup_draft_box_refresh"), () => Await(
            Backend.RefreshDraftBox(new() { BoxID = draftBoxId }), OnRefreshDraftBoxSuccess, () => SendRefreshDraftBoxRequest(draftBoxId, cost), whenDone: ShowBoxAnew));

    private static void ShowBoxAnew() => Navigation.Model.GetView<DraftBoxView>()?.UpdateVisuals();

    private void OnRefreshDraftBoxSuccess(RefreshDraftBoxResponse answer)
    {
        // The drafts must be in the model before DraftBoxRefreshed is raised, so that listeners
        // find the refilled box.
        ApplicationFacade.GetModel<DraftsModel>().DraftsStateData = answer.Drafts;
        TakeRefresh(answer.ShopState, answer.UpdatedResources);
        _events.DraftBoxRefreshed.Invoke();
    }

    /// <summary>Sends a command once the player has the price and has agreed to it, unless another is under way.</summary>
    private void Pay(ResourceType resource, int cost, string goods, Action send, Action? cancelled = null, string? offerId = null, string? illustration = null)
    {
        // A wish made while a command is under way is dropped without a question and without any
        // callback.
        if (_buying.IsHeld)
        {
            return;
        }

        // An undecided question may still be open below this one, as when the player has gone to
        // fetch runes for something and finds another offer on his way.
        var earlier = _shopModel.Spending is { IsDone: false } open ? open : null;
        var isWantedAlready = earlier != null && offerId != null && offerId == _wantedOffer;
        // While an earlier question is open, its offer stays the wanted one. If A is asked about
        // and B is bought on the way, this remains A, so that meeting A itself there is
        // recognised.
        _wantedOffer = earlier == null ? offerId : _wantedOffer;
        _shopModel.Spending = Spend.Some(resource, cost, goods, illustration).Then(() =>
        {
            // Who finds an offer on his way for the runes that it costs isn't asked to pay for it again when he is back.
            if (isWantedAlready)
            {
                // Connected before the sending, because that can raise MoveSequence at once. The
                // next MoveSequence cancels the earlier question, whose offer has been dealt with
                // here.
                _events.MoveSequence.ConnectOnce(earlier!.Cancel);
            }

            send();
        }).Otherwise(() =>
        {
            // The caller's own step, such as a report, comes before MoveSequence, which lets those
            // who wait go on.
            cancelled?.Invoke();
            _events.MoveSequence.Invoke();
        });
    }

    /// <summary>It may end while the player is asked about its price, and then its screen tells him.</summary>
    private void PayForDraw(string drawId, ResourceType resource, int cost, string goods, Action draw) =>
        Pay(resource, cost, goods, () => (_shopModel.GetGachaById(drawId) == null ? _events.MoveSequence.Invoke : draw)());

    /// <param name="again">Makes the same wish anew, with its questions, when the server has never heard of it: by then the price may be another.</param>
    /// <param name="whenDone">Follows when it turns out to be done though its answer was lost.</param>
    private void Await<TResponse>(Promise<TResponse, BackendError> command, Action<TResponse> succeeded, Action again, Action? failed = null, Action? whenDone = null)
    {
        // The hold begins with the command and ends with its answer. The price must have been
        // settled before, as nothing here asks the player.
        _buying.HoldUntilAnswered(command).AddFulfilled(succeeded);
        // A cancelled command runs neither the success nor the failure handler, so those who wait
        // must be released here.
        command.AddCancelled(_events.MoveSequence.Invoke);
        command.AddFailed(error =>
        {
            // The caller's report is made before the error is handled, because handling it may
            // start the same wish again.
            failed?.Invoke();
            OnShopError(error, again, whenDone);
        });
        Bars.EnableTopBannerNotifications.HoldDuring(command);
    }

    /// <summary>The lists may be out of date, which is why the server has refused. Whoever waits for a purchase that was lost goes on once its fate is known.</summary>
    private void OnShopError(BackendError error, Action again, Action? whenDone)
    {
        // A refusal by the server is a known end, so whoever waits goes on at once. After a lost
        // connection the purchase may still have been made, and they wait for the callback below.
        if (ErrorModel.IsServerError(error.ErrorType))
        {
            _events.MoveSequence.Invoke();
        }

        NetworkUtil.HandleErrorWithRetry(error, again, inBootstrap: false, () =>
        {
            whenDone?.Invoke();
            _events.MoveSequence.Invoke();
        });
        // Due at once, so the next Update asks for the current shop state in place of whatever was
        // planned.
        _restock = (Now, null);
    }

    /// <summary>Its goods are among what the player has, when the news of them was lost with the connection.</summary>
    private void ForgetPaidPurchase()
    {
        // Awaited without an open popup means that a purchase was begun but nothing on the screen
        // will end it. With the popup still there, the transaction is left alone.
        if (_iapModel is { BuyInProgressPopupHandler: null, IsAwaited: true })
        {
            _iapModel.ForgetTransaction();
            _events.MoveSequence.Invoke();
        }
    }

    private void BuyInStore(string productId, bool isOffered, PurchaseEntryPoint entryPoint, IapType type, Action? delivered = null, Action? seen = null)
    {
        // One purchase at a time, whichever way it is paid: a server command that is under way
        // blocks the store, and so does an open store popup.
        if (_buying.IsHeld || _iapModel.BuyInProgressPopupHandler != null)
        {
            return;
        }

        if (_iapModel.State == IapState.Initializing)
        {
            // It starts anew whenever something new goes on sale, and knows nothing of its goods meanwhile. Who has gone elsewhere wants it no more.
            var isStillThere = ScreenGate.RememberPlace();
            // Marks the wait for the store as an awaited purchase, although no transaction has
            // begun yet.
            _iapModel.IsAwaited = true;
            ApplicationFacade.GetEventBus<IapEventsBus>().StoreInitialized.ConnectOnce(() =>
            {
                // The wait is over, so the mark goes, unless a purchase popup has opened in the
                // meantime and needs it.
                _iapModel.IsAwaited = _iapModel.BuyInProgressPopupHandler != null;
                if (isStillThere())
                {
                    // Goes through the whole method again, so that the checks for other purchases
                    // and for the product are made with the store as it is now.
                    BuyInStore(productId, isOffered, entryPoint, type, delivered, seen);
                }
                else
                {
                    _events.MoveSequence.Invoke();
                }
            });
            return;
        }

        var store = ApplicationFacade.GetManager<IapManager>();
        if (!store.CanBuyProduct(productId) || !isOffered)
        {
            // The store's own error is shown only for something that is on offer. What the shop no
            // longer shows is reported as unavailable, even if the store has an error too.
            ApplicationFacade.GetResource<ErrorPopupPool>().Show(isOffered && store.HasError() ? _iapModel.CurrentError : ErrorType.IapProductUnavailable);
            _events.MoveSequence.Invoke();
            return;
        }

        (_iapModel.TransactionSuccessEvent, _iapModel.TransactionRewardSequenceEndEvent) = (delivered, seen);
        // Set together with the two callbacks before the popup opens. ForgetPaidPurchase goes by
        // this mark when the player logs in again.
        _iapModel.IsAwaited = true;
        Navigation.ShowPopup<BuyInProgessPopupHandler>(out var popup);
        (popup.ProductId, _iapModel.BuyInProgressPopupHandler) = (productId, popup);
        // Connected once, so each purchase gets a single report. On success this neither forgets
        // the transaction nor raises MoveSequence, for the callbacks kept in the model are still
        // needed for the delivery.
        ApplicationFacade.GetEventBus<IapEventsBus>().OnTransaction.ConnectOnce((error, _) =>
        {
            if (error == null)
            {
                Report(entryPoint, PurchaseResult.Purchase, productId, type);
                ApplicationFacade.GetModel<ApplicationModel>().NeedsToRateApp = true;
                return;
            }

            // Backing out of the store's dialog counts as cancelled, and any other error as a
            // failure.
            Report(entryPoint, error.Reason == PurchaseErrorReason.UserCancelled ? PurchaseResult.Purchase_Cancelled : PurchaseResult.Purchase_Failure, productId, type);
            // Forgotten before MoveSequence, so that what goes on from there doesn't meet the
            // state of the failed purchase.
            _iapModel.ForgetTransaction();
            _events.MoveSequence.Invoke();
        });
    }
}
