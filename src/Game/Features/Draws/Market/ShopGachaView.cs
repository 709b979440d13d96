using System.Collections;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Navigation;
using Kelvar.Shop;
using Social;
using Zodireru.Mvc;
using Zodireru.Navigation;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>The market tab: the draft meter, and a card for each draw and draft box that is on.</summary>
public sealed partial class ShopGachaView : NavigationView
{
    private const string RefreshTrigger = "Refresh";
    private const string IsClaimable = "claimable";
    private const int CarouselSize = 3;

    /// <summary>So many cards fill the wall. Where fewer hang, shelves take their places.</summary>
    private const int CardsOfFullWall = 3;

    private static readonly string[] TutorialCarousel = ["foasw_inkripple", "kitsw_violetwhirl", "vansw_nightvane"];
    private static readonly string[] FallbackCarousel = ["saivo_cinderjib", "kittu_skyribbon", "foafo_kelpkin"];

    private readonly BusConnections _connections = new();
    private readonly List<ShopGachaItemUI> _gachas = [];

    [Authored] private ScrollView _scrollRect;
    [Authored] private RectTransform _layout;
    [Authored] private ShopGachaItemUI _gachaTemplate;
    [Authored, AnimationNeeds(Parameters = [RefreshTrigger, IsClaimable])] private Animator _draftMeterContainer;
    [Authored] private DraftMeterPanel _draftMeterPanel;
    [Authored] private GameObject[] _spareShelves = [];

    private RuntimeHook.TimedEvent? _updateRoutine;

    /// <summary>The end of the meter that was last claimed because it was burnt.</summary>
    private long? _burntMeter;

    private static ShopModel Shop => ApplicationFacade.GetModel<ShopModel>();

    private static TutorialsModel Tutorials => ApplicationFacade.GetModel<TutorialsModel>();

    private static KelvarNavigationManager Navigation => ApplicationFacade.GetManager<KelvarNavigationManager>();

    private static NavigationEventBus Bars => ApplicationFacade.GetEventBus<NavigationEventBus>();

    private static DraftsEventBus DraftEvents => ApplicationFacade.GetEventBus<DraftsEventBus>();

    public static void Open() => Navigation.LoadMenuViewsWith<ShopGachaView>(removeLoadScreen: true);

    /// <summary>Takes the player to the market, but from a battle that he prepares only for a while, and so straight to the draw.</summary>
    public static void VisitFreeDraw()
    {
        if (Navigation.Model.CurrentView is BattleInfoView && ShopUtil.FindFreeDraw() is { } draw)
        {
            GoToGachaView(draw);
        }
        else
        {
            Open();
        }
    }

    public static void GoToGachaView(IGacha? gacha)
    {
        Shop.CurrentGachaData = gacha;
        if (gacha is Gacha draw)
        {
            List<string> dragons = Tutorials.IsInBasicTutorial() ? [.. TutorialCarousel]
                : draw.PromoDragons is { Count: > 0 } promoted ? promoted
                : FetchRandom(draw.Rewards, CarouselSize);
            Shop.CurrentCarouselDragons = dragons.Count > 0 ? dragons : FallbackCarousel;
            Open<GachaView>();
        }
        else if (gacha is DraftBoxModel)
        {
            Open<DraftBoxView>();
        }
    }

    /// <summary>One that is open shows another draw.</summary>
    private static void Open<TView>() where TView : NavigationView
    {
        if (Navigation.Model.IsViewLoaded<TView>())
        {
            Navigation.RemoveView<TView>();
        }

        Navigation.GoToView<TView>();
    }

    /// <summary>Some of the dragons that a reward can give.</summary>
    public static List<string> FetchRandom(string? rewards, int count) =>
        [.. RewardsDatabase.Get().EvaluateDragonList(rewards).Where(static id => id.Length > 0).Shuffle().Take(count)];

    public override IEnumerator OnEnterView()
    {
        _burntMeter = null;
        _connections.Connect(DraftEvents.BurnMeter, BurnMeter);
        _connections.Connect(ApplicationFacade.GetEventBus<ShopEventBus>().GachaLoaded, RefreshShop);
        _connections.Connect(ApplicationFacade.GetEventBus<ApplicationEventBus>().PlayerGameUpdated, OnPlayerGameUpdated);
        RefreshShop();
        SetBars();
        CloseMeterBanner();
        ApplicationFacade.GetEventBus<TutorialsEventBus>().EnterView.Invoke(TutorialView.Draft);
        Navigation.PreloadView<GachaView>();
        Transform.RebuildLayout();
        _scrollRect.VerticalNormalizedPosition = ShopUtil.IsFreeGachaWaiting() ? GetGachaPosition(Shop.DailyGacha?.Id) : 1;
        AnnounceTrustEvents();
        yield return null;
    }

    public override IEnumerator OnGainFocus()
    {
        SetBars();
        CloseMeterBanner();
        RefreshShop();
        yield break;
    }

    public override IEnumerator OnLeaveView()
    {
        ApplicationFacade.GetModel<ApplicationModel>().ShowInterstitials = true;
        _connections.Dispose();
        ClearShop();
        yield break;
    }

    public override void OnBackOut() => Navigation.LoadMenuViewsWith<HomeView>(removeLoadScreen: true);

    /// <summary>For who wants what stands on the shelves: it is there to be won in the draw of the day.</summary>
    public void OpenDailyDraw() => GoToGachaView(Shop.DailyGacha);

    public void RefreshShop()
    {
        ClearShop();
        SetupDraftMeter();
        foreach (var gacha in Enumerable.Reverse(Shop.GetDisplayableGachas(order: true)))
        {
            var card = _gachaTemplate.Instantiate(_layout);
            card.GameObject.Name = gacha.Id!;
            card.SetGacha(gacha, GoToGachaView);
            _gachas.Add(card);
        }

        var cards = _gachas.Count + (_draftMeterContainer.GameObject.Active ? 1 : 0);
        foreach (var (index, shelf) in _spareShelves.Index())
        {
            shelf.Active = cards + index < CardsOfFullWall;
        }

        _updateRoutine = new RuntimeHook.TimedEvent(UpdateOffers, 1, firstInvoke: false);
    }

    public void ClearShop()
    {
        _updateRoutine?.Dispose();
        _draftMeterPanel.Clear();
        _gachas.ForEach(static card => card.GameObject.Destroy());
        _gachas.Clear();
    }

    /// <summary>Where the list stands when it shows a card: 1 for the first, and 0 for the last.</summary>
    public float GetGachaPosition(string? id) =>
        _gachas.FindIndex(card => card.GachaId == id) is > 0 and var index ? 1 - ((float)index / (_gachas.Count - 1)) : 1;

    public void BurnMeter()
    {
        _draftMeterContainer.SetTrigger(RefreshTrigger);
        SetupDraftMeter();
    }

    protected override void OnDestroyed()
    {
        _updateRoutine?.Dispose();
        _connections.Dispose();
    }

    private static void SetBars()
    {
        Bars.SetTopBarLayout.Invoke(ZazAvadadTopBar.Layout.AllBasic);
        Bars.SetBottomBarLayout.Invoke(ButtonLayout.TabsLayout, EnergiesLayout.None, OthersLayout.None);
        Bars.ForceBottomBarTab.Invoke(Tabs.MarketTab, EnergiesLayout.None, OthersLayout.None, false);
    }

    /// <summary>The banner of the last draw would hang over the same meter in the list, and hide the title. It may still wait behind that of a task.</summary>
    private static void CloseMeterBanner() =>
        Navigation.Model.TopBannerQueue.Select(static banner => banner.CurrentHandler).OfType<DraftMeterTopBannerHandler>().ToList().ForEach(static banner => banner.Close());

    /// <summary>Each is explained once. What is remembered of those that are over is dropped.</summary>
    private static void AnnounceTrustEvents()
    {
        var preferences = SocialManager.Services;
        var current = ShopUtil.GetTrustEvents().ConvertAll(static gacha => gacha.Id!);
        var isAnyNew = current.Except(preferences.GetPreference<List<string>>(ShopModel.TrustGachaSeen) ?? []).Any();
        preferences.SetPreference(ShopModel.TrustGachaSeen, current);
        preferences.SetPreference(ShopModel.TrustBoostSeen, preferences.GetPreference<List<string>>(ShopModel.TrustBoostSeen)?.FindAll(current.Contains) ?? []);
        preferences.SavePreferences();
        if (isAnyNew)
        {
            Shop.UpdateCachedTrustRewards(null);
            Navigation.ShowPopup<TrustEventPopupHandler>(out _);
        }
    }

    /// <summary>A claim whose answer was lost, or that had nothing to show, doesn't lead back here.</summary>
    private void OnPlayerGameUpdated()
    {
        if (!_draftMeterPanel.IsUpToDate)
        {
            SetupDraftMeter();
        }
    }

    private void SetupDraftMeter()
    {
        var drafts = ApplicationFacade.GetModel<DraftsModel>();
        if (!(_draftMeterContainer.GameObject.Active = drafts.IsMeterShown && !Shop.IsHarnessed))
        {
            return;
        }

        _draftMeterPanel.Setup(asTopBanner: false);
        _draftMeterContainer.SetBool(IsClaimable, drafts.IsDraftMeterClaimable());

        // An error popup gives the focus back, which must not send the claim again and again.
        if (drafts.ShouldBurnDraftMeter() && _burntMeter != drafts.MeterState.ExtraRewardEndTimestamp)
        {
            _burntMeter = drafts.MeterState.ExtraRewardEndTimestamp;
            DraftEvents.ClaimDraftMeter.Invoke();
        }
    }

    private void UpdateOffers()
    {
        if (_gachas.Exists(static card => card.UpdateTimers()))
        {
            RefreshShop();
        }
    }
}
