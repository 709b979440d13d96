/*
 * Builds the shop's goods from the models and keeps them up to date while the view is open. The
 * static Open methods write the wished tab and place into ShopModel and then navigate; OnTopView
 * and ShowTab read them from there. Each change of goods ends in Restock, which destroys all
 * sections, builds those of the shown tab and puts the scroll position back. Most events only mark
 * the shop stale, and OnLateFrame restocks once no drag is going on. Cards are found again by
 * offer id and sections by their id, since no object outlives a restock.
 */
using System.Collections;
using System.Numerics;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Kelvar.Navigation;
using Kelvar.Shop;
using Social;
using Zodireru.Mvc;
using Zodireru.Navigation;
using Zodireru.Shop;
using Zodireru.Toolbox;
using Offer = Kelvar.Data.Offer;

namespace Kelvar;

/// <summary>The shop: one tab for runes, chests and the village's needs, and one for medals. It is stocked anew after each change.</summary>
public sealed partial class ShopView : NavigationView
{
    private const float SecondsBetweenCards = 0.04f;
    private const float ScrollSeconds = 0.5f;
    private const float GapAboveSection = 14;

    /// <summary>For the shelf with the number in stock, and for what the bar covers of the list.</summary>
    private const float RoomBelowCard = 130;

    private readonly BusConnections _whileEntered = new();
    /// <summary>
    /// Collected by Restock from the finished list, so code that adds cards needs no registration.
    /// The entries are valid only until the next ClearShop.
    /// </summary>
    private readonly List<ShopItemUI> _items = [];

    /// <summary>By their ids.</summary>
    private readonly Dictionary<string, ShopSectionUI> _sections = [];

    [Authored] private ShopStall _stall;
    [Authored] private UITabs _uiTabs;
    [Authored] private ListTab _arenaTab;
    [Authored] private ScrollView _scroll;
    [Authored] private ShopSectionUI _shopSectionTemplate;
    [Authored] private ShopItemNormalUI _normalShopItemTemplate;
    [Authored] private ShopItemWideUI _wideShopItemTemplate;
    [Authored] private ShopItemChestUI _chestShopItemTemplate;
    [Authored] private ShopItemArenaUI _arenaShopItemTemplate;
    [Authored] private ShopItemMultiPanelUI _multiShopPanelTemplate;
    [Authored] private SpecialOfferTemplates _specialOfferTemplates;

    /// <summary>
    /// What is really built, while Shop.ActiveTab is what is wished for. ShowTab compares against
    /// this one to see whether there is anything to build.
    /// </summary>
    private Tabs _displayedTab = Tabs.None;
    /// <summary>
    /// Set only while the arena tab is shown and has featured offers, otherwise null.
    /// </summary>
    private ShopSectionUI? _featuredSection;
    private bool _isStale;
    private bool _wasDragging;

    /// <summary>The two halves of the shop.</summary>
    public enum Tabs
    {
        /// <summary>
        /// The numbers matter: ShowTab passes them to UITabs as the button to light up. None stands
        /// outside their range and makes Restock build nothing.
        /// </summary>
        None = -1,
        RuneShop = 0,
        ArenaShop = 1,
    }

    public override bool AdmitsUnasked => false;

    public override bool AdmitsOutcomes => true;

    private static ShopModel Shop => ApplicationFacade.GetModel<ShopModel>();

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    private static ShopEventBus Events => ApplicationFacade.GetEventBus<ShopEventBus>();

    private static TimeModel Time => ApplicationFacade.GetModel<TimeModel>();

    private static bool HasStore => ApplicationFacade.GetModel<IapModel>().State == IapState.Initialized;

    private static ShopConfig Config => OrvaneConfig.LoadedConfig?.ShopConfig ?? new();

    private static bool HasArena => Shop.IsHarnessed || Player.IsFeatureOpen(Feature.Arena);

    /// <summary>How far the list has moved up.</summary>
    private float Scrolled
    {
        get => _scroll.Content.AnchoredPosition.Y;
        // Clamped to what can be scrolled: with content 2000 high and a viewport of 800 the range
        // is 0 to 1200. Content shorter than the viewport stays at 0, because Math.Max keeps the
        // upper limit from falling below the lower.
        set => _scroll.Content.AnchoredPosition = new(0, Math.Clamp(value, 0, Math.Max(_scroll.Content.Size.Y - _scroll.Viewport.Size.Y, 0)));
    }

    public static void OpenShopTab(Tabs shopTab, bool scrollToRunesSection) => Open(shopTab, scrollToRunesSection);

    public static void OpenRuneShop(bool scrollToRunesSection) => OpenShopTab(Tabs.RuneShop, scrollToRunesSection);

    /// <summary>Special offers stand above the gifts, and would fill the screen.</summary>
    public static void OpenGifts() => OpenGift(null);

    /// <param name="gift">None for all of them.</param>
    public static void OpenGift(Offer? gift) => Open(Tabs.RuneShop, place: (Shop.FindGiftsSection(), gift?.Id));

    /// <summary>Shows where a resource is to be had.</summary>
    public static void OpenFor(ResourceType resource) => Open(Tabs.RuneShop, place: Shop.FindPlaceOf(resource));

    public static void OpenArenaShop() => OpenShopTab(Tabs.ArenaShop, scrollToRunesSection: false);

    public override IEnumerator OnEnterView()
    {
        // These connections last from here to OnLeaveView. Connecting comes before OnTopView, so
        // that no update is missed while the first tab is built.
        _whileEntered.Connect(Events.ShopUpdated, MarkStale);
        _whileEntered.Connect(ApplicationFacade.GetEventBus<SubscriptionEventBus>().SubscriptionUpdated, MarkStale);
        _whileEntered.Connect(Events.DirectChestsRefreshed, OnDirectChestsRefreshed);
        _whileEntered.Connect(ApplicationFacade.GetEventBus<RewardSequenceEventBus>().SequenceDone, _stall.Rejoice);
        OnTopView();
        ApplicationFacade.GetEventBus<TutorialsEventBus>().EnterView.Invoke(TutorialView.Shop);
        yield break;
    }

    /// <summary>The goods are made anew at once: whoever uncovers them may ask them not to be sold yet.</summary>
    public override void OnOcclusionStateChanged(bool occluded)
    {
        base.OnOcclusionStateChanged(occluded);
        if (!occluded && _isStale)
        {
            Restock();
        }
    }

    /// <summary>The tab stays, whatever the store is doing now.</summary>
    public override IEnumerator OnGainFocus()
    {
        SetBars();
        ApplicationFacade.GetEventBus<ApplicationEventBus>().TryRateGame.Invoke(null);
        yield break;
    }

    public override void OnTopView()
    {
        // A closed store turns each wish into one for the arena, which sells without it. If the
        // arena is closed too, the last branch has nothing to show. A player who asked for a
        // closed arena while the store works is told so and gets the rune tab.
        var wantsArena = Shop.ActiveTab == Tabs.ArenaShop || !HasStore;
        if (wantsArena && HasArena)
        {
            ShowTab(Tabs.ArenaShop);
        }
        else if (HasStore)
        {
            if (wantsArena)
            {
                TellThatArenaIsClosed();
            }

            ShowTab(Tabs.RuneShop);
        }
        else
        {
            // No tab can be built here, so closing the message also leaves the shop.
            TellThatStoreIsClosed(OnBackOut);
        }
    }

    public override void OnBackOut()
    {
        // While a reward sequence is the current view, the request to go back is ignored.
        if (ApplicationFacade.GetManager<KelvarNavigationManager>().Model.CurrentView is not RewardSequenceView)
        {
            base.OnBackOut();
        }
    }

    public override IEnumerator OnLeaveView()
    {
        _whileEntered.Dispose();
        Events.RegisterSeenOffers.Invoke();
        Events.RegisterSeenChests.Invoke();
        ClearShop();
        // Both are reset, so that the next visit counts as a change of tab and is built in full.
        // Otherwise ShowTab would find the same tab and leave the cleared list empty.
        _displayedTab = Shop.ActiveTab = Tabs.None;
        yield break;
    }

    public void OnRuneShop()
    {
        if (HasStore)
        {
            ShowTab(Tabs.RuneShop);
        }
        else
        {
            TellThatStoreIsClosed(null);
        }
    }

    public void OnArenaShop()
    {
        if (HasArena)
        {
            ShowTab(Tabs.ArenaShop);
        }
        else
        {
            TellThatArenaIsClosed();
        }
    }

    public void TellThatArenaIsClosed() => ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().Show(Player.IsFeatureAvailable(Feature.Arena)
        ? OpeningLevel.Tell("global_arena_locked", Feature.Arena)
        : Localization.Get("global_guild_maintenance"));

    /// <summary>Lets the featured offers of the arena appear behind a flame.</summary>
    public void PlayPvpFlameEffect()
    {
        // Must come before the effect: it replaces the cards and sets _featuredSection to the new
        // section. On the rune tab or without featured offers that stays null, and nothing plays.
        Restock();
        _featuredSection?.GetComponentsInChildren<ShopItemArenaUI>().ForEach(static card => card.PlayEffect());
    }

    public void PlayChestsFlameEffect() => GetComponentsInChildren<ShopItemChestUI>().ForEach(static card => card.PlayFlameEffectIfNeeded());

    protected override void OnLateFrame()
    {
        // A rebuild under the player's finger would destroy what he is dragging, so it waits for a
        // later frame. The flag stays set until then.
        if (_isStale && !_scroll.IsDragging)
        {
            Restock();
        }

        // True only in the frame in which a drag ends, so each drag is reported once. The field
        // must be updated after this test, not before.
        if (_wasDragging && !_scroll.IsDragging)
        {
            Report(ApplicationFacade.GetEventBus<AnalyticsEventBus>().InAppScroll);
        }

        _wasDragging = _scroll.IsDragging;
        _stall.Follow(Scrolled);
    }

    /// <summary>
    /// Covers a view that is destroyed without having been left. After a normal leave this is a
    /// second Dispose.
    /// </summary>
    protected override void OnDestroyed() => _whileEntered.Dispose();

    private static void Open(Tabs tab, bool scrollToRunes = false, (string? Section, string? Offer) place = default)
    {
        ApplicationFacade.GetEventBus<TooltipEventBus>().HideTooltip.Invoke();
        (Shop.ActiveTab, Shop.ScrollToRunesRequested, (Shop.RequestedSection, Shop.RequestedOffer)) = (tab, scrollToRunes, place);
        // Must stay last: the view reads tab and place from the model when it comes up. As Open
        // writes all of them every time, a call without a place also wipes an older request.
        ApplicationFacade.GetManager<KelvarNavigationManager>().GoToView<ShopView>();
    }

    /// <summary>Gives the store another start for the next visit.</summary>
    private static void TellThatStoreIsClosed(Action? onClose)
    {
        ApplicationFacade.GetManager<IapManager>().CanBuyProduct("");
        ApplicationFacade.GetResource<ErrorPopupPool>().Show(ErrorType.IapGplayDenied, onClose);
    }

    /// <summary>
    /// Negative once the time has passed, and the section then hides its title spacer. The cast
    /// keeps fractions of a second.
    /// </summary>
    private static double SecondsUntil(long time) => (time - Time.ServerUnixMillisecondTimestamp) / (double)TimeModel.SecondsToMsLong;

    /// <summary>
    /// Cards get this as their callback instead of Restock, so that none is destroyed in the middle
    /// of its own call. Several marks before the next late frame cost a single restock.
    /// </summary>
    private void MarkStale() => _isStale = true;

    private void OnDirectChestsRefreshed()
    {
        // Done at once rather than marked, because the flame effect needs the new chest cards to
        // exist.
        Restock();
        PlayChestsFlameEffect();
    }

    /// <summary>
    /// Builds only when the tab changes. The bars and a requested place are handled even when the
    /// tab is already shown, so a link into the open tab still scrolls.
    /// </summary>
    private void ShowTab(Tabs tab)
    {
        var isArena = tab == Tabs.ArenaShop;
        if (tab != _displayedTab)
        {
            Shop.ActiveTab = _displayedTab = tab;
            _uiTabs.SetButtonActive((int)tab);
            _arenaTab.SetLocked(!HasArena);
            _stall.Dress(isArena);
            _scroll.StopMovement();
            // Has to come before Restock, which reads the position and puts it back after
            // building. Stopping the movement first keeps the old swing from carrying into the new
            // tab.
            Scrolled = 0;
            Restock();
            // Cards enter one after another in the order of the hierarchy: the first at 0, the
            // third after 0.08 seconds. Those out of sight are skipped and take no place in the
            // count.
            foreach (var (place, card) in GetComponentsInChildren<ShopCardFace>().Where(card => IsInSight(card.Transform)).Index())
            {
                card.Enter(place * SecondsBetweenCards);
            }

            AnalyticsViewUtils.SendHudViewEvent(isArena ? TrackingFeature.ArenaShop : TrackingFeature.RuneShop, HudEntryPoint.CurrencyHUD, ViewType.Default);
            Report(ApplicationFacade.GetEventBus<AnalyticsEventBus>().InAppViews);
        }

        SetBars();
        if (isArena)
        {
            SocialManager.Services.SetPreference(ArenaModel.LastSeenShopTimestamp, Time.ServerUnixMillisecondTimestamp);
        }
        else if ((Shop.ScrollToRunesRequested ? Config.RunesSectionId : Shop.RequestedSection) is { } section)
        {
            // The request is cleared right after it is handed over, or the next ShowTab would
            // scroll there again. A wish for the runes section wins over a requested section.
            StartRoutine(ScrollToRoutine(section, Shop.RequestedOffer));
            (Shop.ScrollToRunesRequested, Shop.RequestedSection, Shop.RequestedOffer) = (false, null, null);
        }
    }

    private void SetBars()
    {
        var bars = ApplicationFacade.GetEventBus<NavigationEventBus>();
        bars.SetBottomBarLayout.Invoke(ButtonLayout.SimpleCloseButton, EnergiesLayout.None, OthersLayout.None);
        bars.SetTopBarLayout.Invoke(_displayedTab == Tabs.ArenaShop ? ZazAvadadTopBar.Layout.All : ZazAvadadTopBar.Layout.AllBasic);
    }

    private IEnumerator ScrollToRoutine(string sectionId, string? offerId)
    {
        var start = Scrolled;
        // Stops early when the section is gone after a restock or the player takes hold of the
        // list, so that the routine never pulls against his hand.
        for (var time = 0f; time < ScrollSeconds && _sections.ContainsKey(sectionId) && !_scroll.IsInHand;)
        {
            yield return null;
            time += (float)FrameTime.DeltaTime;
            var (share, before) = (Math.Min(time / ScrollSeconds, 1), Scrolled);
            // The start is fixed but the target is measured in each frame, since a restock on the
            // way may move or replace the section and the card.
            Scrolled = float.Lerp(start, GetScrollPosition(sectionId, offerId), Easing.Apply(Ease.Smooth, share));
            if (Scrolled != before)
            {
                // Who aims at one card would buy another.
                Widget.RenewAll(_scroll.Content.GameObject);
            }
        }
    }

    /// <summary>
    /// Where the section begins, or further down when the offer would be out of sight there. Both are made anew when the shop is restocked on the way.
    /// </summary>
    private float GetScrollPosition(string sectionId, string? offerId)
    {
        // The section may have vanished in the frame that passed since the loop tested for it.
        if (_sections.GetValueOrDefault(sectionId) is not { } section)
        {
            return Scrolled;
        }

        // With a section 1000 below the top, start is 986. If the bottom of the wanted card lies
        // at 2000 and the viewport is 800 high, the card needs 2000 + 130 - 800 = 1330, which
        // wins. A card ending at 1500 needs only 830, so the list stops at 986 and the section's
        // title stays in sight.
        var start = DistanceFromTop(section.Transform.WorldRect.Max) - GapAboveSection;
        return offerId != null && _items.Find(item => item.GetOfferId() == offerId) is { } card
            ? Math.Max(start, DistanceFromTop(card.Transform.WorldRect.Min) + RoomBelowCard - _scroll.Viewport.Size.Y)
            : start;
    }

    /// <summary>
    /// World Y grows upwards, so the point is subtracted from the content's top edge to get a
    /// distance that grows downwards, like Scrolled. Only Y counts, so it doesn't matter which
    /// corner's X is passed.
    /// </summary>
    private float DistanceFromTop(Vector2 world) => _scroll.Content.Rect.Max.Y - _scroll.Content.InverseTransformPoint(new(world, 0)).Y;

    private bool IsInSight(RectTransform card) => _scroll.Viewport.WorldRect.Overlaps(card.WorldRect);

    /// <summary>Tells which cards the player can see whole.</summary>
    private void Report(BusEvent<PurchaseEntryPoint, ListPool.List<string>, ListPool.List<string>> report)
    {
        var window = _scroll.Viewport.WorldRect;
        // Only the height is compared, and both edges must lie within the window. IsInSight is
        // looser and accepts a card that is partly visible.
        var seen = _items.FindAll(item => item.Transform.WorldRect is var card && card.Min.Y >= window.Min.Y && card.Max.Y <= window.Max.Y);
        report.Invoke(
            PurchaseEntryPoint.RuneShop,
            ListPool.GetCopy(seen.ConvertAll(item => item.GetOfferId())),
            ListPool.GetCopy(seen.Select(item => item.GetIapType().ToString()).Distinct().ToList()));
    }

    private void ClearShop()
    {
        // Each card gets its Clear while it still exists, so this has to precede DestroyChildren.
        _items.ForEach(static item => item.Clear());
        _items.Clear();
        _scroll.Content.DestroyChildren();
        _sections.Clear();
        _featuredSection = null;
        _isStale = false;
    }

    /// <summary>Makes the shown tab anew. The list stays where it was.</summary>
    private void Restock()
    {
        // Read before ClearShop, as an emptied list has no position worth keeping.
        var scrolled = Scrolled;
        ClearShop();
        if (_displayedTab == Tabs.RuneShop)
        {
            RefreshRuneShop();
        }
        else if (_displayedTab == Tabs.ArenaShop)
        {
            RefreshArenaShop();
        }

        // Inactive cards are included, so that ClearShop reaches them as well.
        _items.AddRange(_scroll.Content.GetComponentsInChildren<ShopItemUI>(includeInactive: true));
        // The setter below clamps by the content's size, which is right only after the layout is
        // rebuilt. If the new list is shorter, the position ends at its bottom.
        _scroll.Content.RebuildLayout();
        Scrolled = scrolled;
    }

    private void RefreshRuneShop()
    {
        SetupSpecialOffers(ShopTarget.RuneSpecial);
        foreach (var section in Shop.Sections)
        {
            // The chests section is known by its configured id and is filled from
            // Shop.DirectChests, not from its own offers. Other sections are skipped when their
            // offers are null or none is visible, so no bare title is left.
            if (section.Id == Config.DirectChestsSectionId)
            {
                SetupChestsSection(section.Id!, Config.DirectChestsRefreshCost);
            }
            else if (section.Offers?.Exists(ShopUtil.IsOfferVisible) == true)
            {
                SetupSection(section);
            }
        }
    }

    private void RefreshArenaShop()
    {
        const string Featured = "global_arena_shop_featured";
        const string Supplies = "global_arena_shop_misc_title";
        SetupSpecialOffers(ShopTarget.PvpSpecial);

        if (Shop.FeaturedOffers.Count > 0)
        {
            _featuredSection = AddSection(Featured);
            _featuredSection.SetInfoButton(ShopUtil.GetAllPossibleRewardsIdFromFeaturedPools(), Featured, "global_arena_shop_info_popup_description", hasProtection: false);
            _featuredSection.SetRefreshTimerActive(
                OrvaneConfig.GetRuneCostForPvpShopFeaturedRefresh(Player.ShopState!.RefreshCount), Time.GetTodaysRemaining().TotalSeconds, Events.RefreshPvpFeatures.Invoke);
            DisplayArenaOffers(Shop.FeaturedOffers, _featuredSection);
        }

        // Added even when there are no supplies, because the protection card is sold here
        // regardless.
        var (section, supplies) = (AddSection(Supplies), Shop.GetArenaSupplies().ToList());
        section.SetInfoButton(supplies.ConvertAll(offer => offer.Rewards!), Supplies, "global_arena_shop__seasonal_info_popup_description", hasProtection: true);
        section.SetReplenishTimerActive(SecondsUntil(ApplicationFacade.GetModel<ArenaModel>().SeasonData.SeasonEnd));
        // Takes the first place on the first shelf, which leaves room for two supplies beside it.
        _arenaShopItemTemplate.Instantiate(section.GetNormalAnchor()).SetProtectionCard();
        DisplayArenaOffers(supplies, section);
    }

    private ShopSectionUI AddSection(string titleKey)
    {
        var section = _shopSectionTemplate.Instantiate(_scroll.Content);
        // One string serves as localization key for the title and as the id that ScrollToRoutine
        // looks up. The entry must be written anew with each build, as ClearShop empties the
        // dictionary.
        _sections[titleKey] = section;
        section.SetTitle(Localization.Get(titleKey));
        if (_displayedTab == Tabs.ArenaShop)
        {
            section.SetArenaPalette();
        }

        return section;
    }

    private void SetupSpecialOffers(ShopTarget target)
    {
        ShopSectionUI? section = null;
        foreach (var banner in Shop.BannerableOffers.Where(banner => banner.ShopTarget == target && ShopUtil.IsOfferVisible(banner)))
        {
            // The section is created with the first visible banner, so a tab without special
            // offers shows no empty heading.
            var anchor = (section ??= AddSection("global_special_offer")).GetWideAnchor();
            if (ShopUtil.IsSoldForMoney(banner.Offer))
            {
                section.ExplainPlayMoney();
            }

            if (banner is MultiOfferBannerableEvent multi)
            {
                _multiShopPanelTemplate.Instantiate(anchor).SetOffer(multi, PurchaseEntryPoint.RuneShop, _specialOfferTemplates);
            }
            else
            {
                _specialOfferTemplates.CreateCard(banner, anchor).SetOffer(banner, PurchaseEntryPoint.RuneShop, MarkStale);
            }
        }
    }

    private void SetupSection(SectionData content)
    {
        var section = AddSection(content.Id!);
        var offers = content.Offers!.ConvertAll(offer => Shop.CombineOfferWithOverride(offer, content.Id));
        section.RefreshHasSale(offers.Exists(offer => offer.NewSpecialOffer != null));
        // Visibility is judged by Shown, the offer after its override, and not by the offer as
        // listed in the section. Offerwall entries become wide cards below the shelves; the rest
        // fill the shelves.
        foreach (var offer in offers.Where(offer => ShopUtil.IsOfferVisible(offer.Shown)))
        {
            if (offer.Shown.IsOfferwall)
            {
                var door = _wideShopItemTemplate.Instantiate(section.GetBottomWideAnchor());
                door.SetOffer(offer.Shown);
                door.SetupBuyAction(offer.Shown, MarkStale);
            }
            else
            {
                var card = _normalShopItemTemplate.Instantiate(section.GetNormalAnchor());
                card.SetOffer(offer.Shown, ArtTemplateContext.Normal, offer.DefaultOffer, MarkStale);
                card.SetupBuyAction(offer.Shown, MarkStale);
            }
        }
    }

    private void SetupChestsSection(string titleKey, int refreshCost)
    {
        var section = AddSection(titleKey);
        // Without chests only the title remains: no timer, and no button to pay for other ones.
        if (Shop.DirectChests.Count == 0)
        {
            return;
        }

        var seconds = SecondsUntil(ShopUtil.GetChestsRefreshTime());
        if (ShopModel.CanChestsChange())
        {
            section.SetRefreshTimerActive(refreshCost, seconds, Events.RefreshDirectChests.Invoke);
        }
        else
        {
            section.SetReplenishTimerActive(seconds);
        }

        // False sorts before true, so chests that are not always visible come first. Each group
        // begins its own shelf: two of the first kind and three of the other give shelves of two
        // and three, where a single run would give three and two.
        foreach (var shelf in Shop.DirectChests.OrderBy(chest => chest.IsAlwaysVisible).GroupBy(chest => chest.IsAlwaysVisible))
        {
            section.ShowSecondNormalButtonSection();
            foreach (var chest in shelf)
            {
                _chestShopItemTemplate.Instantiate(section.GetNormalAnchor()).SetOffer(chest, PurchaseEntryPoint.RuneShop, MarkStale);
            }
        }
    }

    private void DisplayArenaOffers(List<Offer> offers, ShopSectionUI section)
    {
        // Offers that may not be shown take no place on a shelf, since an anchor is asked for only
        // after the filter.
        foreach (var offer in offers.Where(ShopUtil.CanShowPvpOffer))
        {
            _arenaShopItemTemplate.Instantiate(section.GetNormalAnchor()).SetOffer(offer);
        }
    }
}
