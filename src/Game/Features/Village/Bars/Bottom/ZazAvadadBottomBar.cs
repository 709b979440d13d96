/*
 * Runs the bottom bar of the menu screens: its tabs, its back and contextual buttons, its badges
 * and its energy counters. OnEnterView subscribes to the event buses through _connections, and
 * from then on screens steer the bar by events such as SetBottomBarLayout and ForceBottomBarTab.
 * Tab changes meet in ChangeTabs, which writes _activeTab and then refreshes badges and locks,
 * since both depend on the current tab. A timed event started on entering keeps the energy timers
 * going. Disconnect ends subscriptions and timed event, on leaving as well as on destruction.
 */
using System.Collections;
using System.Numerics;
using AudioSystem;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Kelvar.Navigation;
using OmbrelNet.Localization;
using Zodireru.Mvc;
using Zodireru.Navigation;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>The bar along the bottom of every menu screen: the way to the other screens, or back, and what the screen itself offers.</summary>
public sealed partial class ZazAvadadBottomBar : NavigationView, IClickTaker
{
    /// <summary>What lasts for as long as the bar is entered.</summary>
    private readonly BusConnections _connections = new();

    [Authored] private SlidingBar _bar;
    [Authored] private AudioEvent? _slideSFX;
    [Authored] private Picture[] _bgToDim = [];
    [Authored] private Color _dimmedDark = Color.Parse("#656565");
    [Authored] private GameObject _contextualProgressBarPanel;
    [Authored] private Slider _contextualProgressBar;
    [Authored] private TimerComponent _contextualProgressBarTimer;
    [Authored] private Button _simpleCloseButton;
    [Authored] private Button _contextualCloseButton;
    [Authored] private BottomBarContextualButton _contextualButton;
    [Authored] private Button _sortButton;
    [Authored] private GameObject _pathOfGloryButtons;
    [Authored] private Button _goToCurrentButton;
    [Authored] private Button _goToLeaderboardButton;
    [Authored] private EnergyDisplay _battleEnergy;
    [Authored] private EnergyDisplay _arenaEnergy;
    [Authored] private EnergyDisplay _alphaEnergy;
    [Authored] private EnergyDisplay _contextualEnergy;
    [Authored] private Vector2 _energyAboveBar;
    [Authored] private Vector2 _energyInBar;
    [Authored] private Vector2 _energyBesideClose;

    /// <summary>
    /// Null until OnEnterView has got past its wait. Leaving earlier than that finds nothing to
    /// dispose, hence the ?. in Disconnect.
    /// </summary>
    private RuntimeHook.TimedEvent? _energyRefresh;

    [Authored] private BottomBarTab _dragonsTab;
    [Authored] private BottomBarTab _arenaTab;
    [Authored] private BottomBarTab _homeTab;
    [Authored] private BottomBarTab _guildTab;
    [Authored] private BottomBarTab _marketTab;
    [Authored] private Sprite _regularMarketSprite;

    /// <summary>The market's sign while dragons' trust can be drawn.</summary>
    [Authored] private Sprite _trustMarketSprite;

    [Authored] private MarketWidget _marketWidget;
    [Authored] private GameObject _tabSeparators;

    /// <summary>Without the lip of the wood, in stage units.</summary>
    private const float Height = 170;

    /// <summary>The first lessons lead through so many battles of the map.</summary>
    private const int BattlesOfLessons = 3;

    /// <summary>
    /// Null while no tab is current. It can differ from _visitedTab in the first lessons, when a
    /// visit to the market leaves it null.
    /// </summary>
    private BottomBarTab? _activeTab;

    /// <summary>Where the player is, also while no tab is open for that.</summary>
    private BottomBarTab? _visitedTab;
    /// <summary>
    /// The last increment given to ShowRosterNotification. RefreshNotifications passes it in again,
    /// so that an unrelated refresh doesn't drop the dragons still flying in from the badge.
    /// </summary>
    private int _dragonsFlownIn;
    private bool _isDimmed;

    public override bool CacheView => false;

    public override bool FullyOccludes => false;

    public bool TakesClicks => !_isDimmed;

    /// <summary>Whether it leads to the other screens, and not only back.</summary>
    public bool OffersTabs => _tabSeparators.Active;

    private static NavigationEventBus NavigationEvents => ApplicationFacade.GetEventBus<NavigationEventBus>();

    private static KelvarNavigationManager Navigation => ApplicationFacade.GetManager<KelvarNavigationManager>();

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    public override void OnOcclusionStateChanged(bool occluded)
    {
    }

    public override void OnBackOut()
    {
    }

    /// <summary>
    /// Subscribes before the wait, so that layout events sent meanwhile already reach the bar.
    /// Badges and energy timers follow after it, and ViewLoaded comes last, when whoever listens
    /// finds the bar complete.
    /// </summary>
    public override IEnumerator OnEnterView()
    {
        _connections.Connect(NavigationEvents.SetBottomBarLayout, SetLayout);
        _connections.Connect(NavigationEvents.SetBottomBarBackgroundOnly, SetBackgroundOnly);
        _connections.Connect(NavigationEvents.SetBottomBarInteractable, SetInteractable);
        _connections.Connect(NavigationEvents.SetBottomBarDimmed, SetDimmed);
        _connections.Connect(NavigationEvents.SetProgressBarTimer, SetProgressBarTimer);
        _connections.Connect(NavigationEvents.SetProgressBarProgress, SetProgressBarProgress);
        ConnectTabs();
        ConnectButtons();
        ConnectBadges();
        ConnectEnergies();
        // Takes over what the model holds now, so that the bar doesn't have to wait for the next
        // event to be right.
        SetInteractable(Navigation.Model.BottomBarInteractable);
        yield return 1f;

        RefreshNotifications();
        StartEnergyRefresh();
        NavigationEvents.ViewLoaded.Invoke(typeof(ZazAvadadBottomBar));
    }

    public override IEnumerator OnLeaveView()
    {
        Disconnect();
        yield break;
    }

    /// <summary>
    /// Energies, their place and the progress bar are set for every layout, also for None. The
    /// buttons are not: None returns before SetButtonsActive, so they stay as they were while the
    /// bar slides out.
    /// </summary>
    public void SetLayout(ButtonLayout buttons, EnergiesLayout energies, OthersLayout others)
    {
        SetEnergyLayout(energies);
        ((RectTransform)_contextualEnergy.Transform).AnchoredPosition = buttons switch
        {
            ButtonLayout.FullContextualLayout => _energyInBar,
            ButtonLayout.SimpleCloseLayout => _energyBesideClose,
            _ => _energyAboveBar,
        };
        SetOthersLayout(others);
        if (buttons == ButtonLayout.None)
        {
            _bar.SlideOut();
            CoverFoot(false);
            return;
        }

        // Has to be asked before ShowAtOnce, which sets IsShown. A bar that is there already
        // changes its buttons without a sound.
        if (!_bar.IsShown)
        {
            AudioPlayer.PlayOnce(_slideSFX);
        }

        _bar.ShowAtOnce();
        CoverFoot(true);
        SetButtonsActive(buttons);
        UpdateGachaTimerVisibility();
        // Makes home current when its screen asks for the tabs without a ForceBottomBarTab event.
        // Other screens don't get their tab from here.
        if (buttons == ButtonLayout.TabsLayout && Navigation.Model.CurrentView is HomeView)
        {
            ChangeTabs(_homeTab);
        }
    }

    public void UpdateGachaTimerVisibility() => _marketWidget.Refresh();

    protected override void OnDestroyed() => Disconnect();

    /// <summary>
    /// Runs on leaving and again on destruction, so each step in it has to bear being repeated.
    /// </summary>
    private void Disconnect()
    {
        CoverFoot(false);
        _energyRefresh?.Dispose();
        _connections.Dispose();
    }

    /// <summary>Lists end at the bar. Below that a screen has nothing to show while it glides down.</summary>
    private static void CoverFoot(bool isCovered) => Navigation.Model.ScreenFade?.Foot = isCovered ? Height : 0;

    private void SetOthersLayout(OthersLayout others) => _contextualProgressBarPanel.Active = others.HasFlag(OthersLayout.ProgressBar);

    /// <summary>
    /// Leaves the bar without buttons but doesn't touch the energies. It uses SlideIn, so the bar
    /// is normally seen to move, where SetLayout puts it in place at once.
    /// </summary>
    private void SetBackgroundOnly()
    {
        SetButtonsActive(ButtonLayout.None);
        _bar.SlideIn();
    }

    private void SetInteractable(bool interactable) => _bar.Interactable = interactable;

    /// <summary>
    /// Dims the whole bar and, through _isDimmed, makes TakesClicks false. SetDimmedIcon dims a
    /// single tab and leaves clicks alone.
    /// </summary>
    private void SetDimmed(bool dimmed)
    {
        _isDimmed = dimmed;
        Array.ForEach(_bgToDim, background => background.Color = dimmed ? _dimmedDark : Color.White);
        Array.ForEach(AllTabs, tab => tab.SetDimmed(dimmed, _dimmedDark));
    }

    private void SetProgressBarTimer(float seconds, Action atZero) => _contextualProgressBarTimer.SetTime(seconds, atZero);

    private void SetProgressBarProgress(float progress) => _contextualProgressBar.Value = progress;

    /// <summary>
    /// While this holds, the home badge stays empty, the market shows no green count, tabs other
    /// than the visited one look closed, and a forced market tab doesn't become current.
    /// </summary>
    private static bool IsLearning => ApplicationFacade.GetModel<TutorialsModel>().IsInBasicTutorial();

    private static NotificationModel Counts => ApplicationFacade.GetModel<NotificationModel>();

    /// <summary>
    /// Both indexes count from 0, while the region is given as 1. Only the normal mode counts.
    /// </summary>
    private static bool HasWonInFirstRegion(int chapterIndex, int nodeIndex) =>
        ApplicationFacade.GetModel<ExplorationModelV2>().HasReachedNode(ExplorationMode.Normal, 1, chapterIndex, nodeIndex, NodeState.BattleWon);

    /// <summary>
    /// Counts what waits there: in red once something has come since the player's last look, and else in green. What only was new is gone then.
    /// To a newcomer all of it is new, so that red would tell him nothing before there are more places to choose from.
    /// </summary>
    private void ShowBadge(BottomBarTab tab, (string Kind, int Count)[] counts, int green = 0, bool isCapped = false)
    {
        // The object's name is the key under which seen counts are kept, so renaming a tab's
        // object in the scene changes the key as well.
        var place = tab.GameObject.Name;
        if (tab == _activeTab)
        {
            // Comes before CountNews, so that what lies on the tab the player is looking at is
            // noted as seen before news is counted.
            Counts.NoteSeen(place, counts);
        }

        var news = Counts.CountNews(place, counts);
        // Home turns to the first branch for any news. The other tabs also need Counts.Calls to
        // agree, and otherwise fall to the quiet branch even with news above 0.
        if (news > 0 && (tab == _homeTab || Counts.Calls(place, news)))
        {
            var waiting = Counts.CountWaiting(place, counts);
            tab.Badge.Show(waiting, isRed: Player.IsFeatureUnlocked(Feature.Arena), isCapped ? NotificationModel.GetDisplayedNotificationValue(waiting) : null);
        }
        else
        {
            // Where he is, he sees what is left by its own signs.
            var left = tab == _activeTab ? 0 : NotificationModel.CountLeft(counts);
            // Marks a badge that shows nothing but upgrades: with nothing left and green at 3, it
            // is true if 3 upgrades are affordable, and false if 2 are, as something else is then
            // counted too.
            var isOfUpgrades = tab == _homeTab && left == 0 && Counts.AffordableUpgradeCount == green;
            // What is left goes before green: 2 left and 5 green show 2, and 0 left and 5 green
            // show 5. The capped text is made from what is left alone, which fits the guild and
            // arena tabs, as they pass no green count.
            tab.Badge.Show(left > 0 ? left : green, isRed: false, isCapped ? NotificationModel.GetDisplayedNotificationValue(left) : null, isOfUpgrades);
        }
    }

    private void ConnectBadges()
    {
        _connections.Connect(ApplicationFacade.GetEventBus<NotificationEventBus>().NotificationBadgesUpdated, RefreshNotifications);
        _connections.Connect(ApplicationFacade.GetEventBus<TutorialsEventBus>().TutorialSequenceComplete, RefreshNotifications);
        _connections.Connect(NavigationEvents.SetAddedRosterNotificationCount, ShowRosterNotification);
        // Once the reward view is removed the increment goes back to 0, or the same dragons would
        // be counted twice.
        _connections.Connect(ApplicationFacade.GetEventBus<RewardSequenceEventBus>().ViewRemoved, () => ShowRosterNotification(0));
        _connections.Connect(NavigationEvents.SetAddedMarketNotificationCount, ShowMarketNotification);
    }

    /// <summary>
    /// Runs on entering, on badge and tutorial events and after each change of tab. The roster
    /// keeps its increment here, while the market is shown with 0, so an increment sent to the
    /// market lasts until the next refresh.
    /// </summary>
    private void RefreshNotifications()
    {
        RefreshClosedTabs();
        ShowRosterNotification(_dragonsFlownIn);
        ShowMarketNotification(0);
        ShowBadge(_guildTab, Counts.GuildTabCounts, isCapped: true);
        ShowBadge(_arenaTab, Counts.ArenaTabCounts, isCapped: true);

        // The first lesson leads there by itself, and until then no tap does.
        var (news, green) = IsLearning ? (Array.Empty<(string Kind, int Count)>(), 0) : (Counts.HomeTabCounts, Counts.HomeGreenBadgeCount);
        ShowBadge(_homeTab, news, green);
    }

    /// <param name="withIncrement">What has flown in and isn't counted yet. It is once the last card is gone.</param>
    private void ShowRosterNotification(int withIncrement)
    {
        // Stored even when the condition below hides it, so that it appears with a later refresh
        // once the battle is won.
        _dragonsFlownIn = withIncrement;
        // Until the fifth node of the first chapter is won, the roster has neither news nor green,
        // whatever has flown in. After that the increment joins the counts as a kind of its own.
        var (news, green) = HasWonInFirstRegion(chapterIndex: 0, nodeIndex: 4)
            ? ([.. Counts.RosterTabCounts, (NotificationModel.DragonsFlyingIn, withIncrement)], Counts.RosterGreenBadgeCount)
            : (Array.Empty<(string Kind, int Count)>(), 0);
        ShowBadge(_dragonsTab, news, green);
    }

    private void ShowMarketNotification(int withIncrement)
    {
        // The market opens its counts with the first node of the second chapter. An increment of 1
        // and a red count of 2 then give 3 under "draws"; before that both numbers are 0.
        var (red, green) = HasWonInFirstRegion(chapterIndex: 1, nodeIndex: 0)
            ? (withIncrement + Counts.MarketRedBadgeCount, IsLearning ? 0 : Counts.MarketGreenBadgeCount)
            : (0, 0);
        ShowBadge(_marketTab, [("draws", red)], green);
        _marketTab.Icon = Counts.IsMarketTrustEvent ? _trustMarketSprite : _regularMarketSprite;
        UpdateGachaTimerVisibility();
    }

    private static ArenaEventBus ArenaEvents => ApplicationFacade.GetEventBus<ArenaEventBus>();

    /// <summary>The first tutorial leads out of the care of a dragon on ways of its own.</summary>
    public void OnBack()
    {
        // The view is checked as well as the step, so that Back on another screen during this step
        // takes the ordinary way at the end.
        if (IsAtBasicStep(TutorialsModel.TutorialStepTapExitNurture1) && Navigation.Model.CurrentView is NurturingView)
        {
            ApplicationFacade.GetEventBus<ExplorationEventBus>().GoToExploration.Invoke();
        }
        else if (IsAtBasicStep(TutorialsModel.TutorialStepTapExitNurture2) || IsAtBasicStep(TutorialsModel.TutorialStepTapExitNurture3))
        {
            NavigationEvents.SetLoadingScreenType.Invoke(new(LoadingView.LoadingBarType.Text));
            // GoHome loads the screen and changes the tab but leaves the buttons alone, so the
            // back buttons have to give way to the tabs here.
            ClearBackButtons();
            GoHome();
        }
        else
        {
            NavigationEvents.Back.Invoke();
        }
    }

    public void OnGoToCurrent() => ArenaEvents.ScrollTo.Invoke(false);

    public void OnGoToLeaderboard() => ArenaEvents.ScrollTo.Invoke(true);

    public void TellThatPlayerIsThere() => ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().Show(LocalizationManager.GetLocalizedValue("home_glory_here"));

    public void OnSeasonRewards() => ArenaEvents.OpenSeasonRewards.Invoke();

    public void ClearBackButtons() => SetButtonsActive(ButtonLayout.TabsLayout);

    private static bool IsAtBasicStep(string step) => ApplicationFacade.GetModel<TutorialsModel>().IsAtStep(TutorialsModel.BasicTutorialId, step);

    private void ConnectButtons()
    {
        _connections.Connect(NavigationEvents.RefreshContextualButton, RefreshContextualButton);
        _connections.Connect(NavigationEvents.SetContextualButtonText, text => _contextualButton.ButtonLabel = text);
        _connections.Connect(NavigationEvents.SetContextualButtonAsInteractable, _contextualButton.SetContextualButtonButtonInteractable);
        _connections.Connect(NavigationEvents.SetContextualButtonColor, _contextualButton.SetContextualButtonColor);
        // Whoever has arrived at one end is offered just the other way: at the player's own tier
        // the button to it is off, and at the leaderboard that one is.
        _connections.Connect(ArenaEvents.PlayerTierReached, () => OfferWays(toCurrent: false, toLeaderboard: true));
        _connections.Connect(ArenaEvents.LeaderboardReached, () => OfferWays(toCurrent: true, toLeaderboard: false));
    }

    /// <summary>
    /// Shows exactly the parts whose flags are in the layout and hides the others, so callers pass
    /// the whole layout and not a change to it.
    /// </summary>
    private void SetButtonsActive(ButtonLayout buttons)
    {
        Show(_dragonsTab, ButtonLayout.RosterTab);
        Show(_arenaTab, ButtonLayout.ArenaTab);
        Show(_homeTab, ButtonLayout.HomeTab);
        Show(_guildTab, ButtonLayout.GuildTab);
        Show(_marketTab, ButtonLayout.MarketTab);
        Show(_simpleCloseButton, ButtonLayout.SimpleCloseButton);
        Show(_contextualCloseButton, ButtonLayout.ContextualCloseButton);
        Show(_contextualButton, ButtonLayout.ContextualButton);
        Show(_sortButton, ButtonLayout.SortButton);
        _contextualButton.MakeRoomForSorting(buttons.HasFlag(ButtonLayout.SortButton));
        // HasFlag asks for every bit of its argument, so the separators need the complete
        // TabsLayout. OffersTabs reads their state, which makes this line decide whether
        // TellWhenTabOpens looks at the tabs.
        _tabSeparators.Active = buttons.HasFlag(ButtonLayout.TabsLayout);
        _pathOfGloryButtons.Active = buttons.HasFlag(ButtonLayout.PathOfGloryLayout);
        // Each new layout offers both ways again, until an arena event tells where the list
        // stands.
        OfferWays(toCurrent: true, toLeaderboard: true);

        void Show(Component part, ButtonLayout flag) => part.GameObject.Active = buttons.HasFlag(flag);
    }

    /// <summary>On the path of glory no button leads to where the player is.</summary>
    private void OfferWays(bool toCurrent, bool toLeaderboard) =>
        (_goToCurrentButton.Interactable, _goToLeaderboardButton.Interactable) = (toCurrent, toLeaderboard);

    /// <summary>
    /// Overwrites everything the button shows and does. Text, colour or interactability set by the
    /// single events before it are lost, so those have to come after.
    /// </summary>
    private void RefreshContextualButton(ContextualButtonAttributes attributes)
    {
        _contextualButton.SetOnClickContextualAction(attributes.OnClickContextualAction, attributes.SecondsToLook);
        _contextualButton.SetReason(attributes.WhyNot);
        _contextualButton.SetOnClickSortAction(attributes.OnClickSortAction);
        _contextualButton.SetContextualButtonButtonInteractable(attributes.IsInteractable);
        // A note goes on a second, smaller line under the label. Only null leaves it out; an empty
        // note still adds the line.
        _contextualButton.ButtonLabel = attributes.Note is { } note ? $"{attributes.ButtonLabel}<br><size=34>{note}</size>" : attributes.ButtonLabel;
        _contextualButton.SetContextualButtonColor(attributes.ButtonColor);
        _contextualButton.SetUpgradeArrowVisibility(attributes.ShowUpgradeArrow);
        _contextualButton.SetObstacle(attributes.Obstacle);
    }

    private static RefillEventBus RefillEvents => ApplicationFacade.GetEventBus<RefillEventBus>();

    /// <summary>
    /// Guards the energy refreshes, which can be called before the player's models are bound. They
    /// then do nothing, and a later event or tick catches up.
    /// </summary>
    private static bool IsPlayerThere => ApplicationFacade.GetModel<ApplicationModel>().ModelsBound;

    /// <summary>
    /// Built on first use and then kept, as the timer walks through it again and again. The first
    /// use comes after entering, when the authored fields are filled.
    /// </summary>
    private EnergyDisplay[] Energies => field ??= [_battleEnergy, _arenaEnergy, _alphaEnergy, _contextualEnergy];

    private void ConnectEnergies()
    {
        _connections.Connect(NavigationEvents.RefreshContextualEnergy, RefreshContextualEnergy);
        _connections.Connect(ApplicationFacade.GetEventBus<ApplicationEventBus>().PlayerGameUpdated, OnEnergiesRefreshed);
        _connections.Connect(ApplicationFacade.GetEventBus<LoginEventBus>().PostLoginSuccess, OnEnergiesRefreshed);
        _connections.Connect(ApplicationFacade.GetEventBus<ResourcesEventBus>().OnResourceChanged, _ => OnEnergiesRefreshed());
        _connections.Connect(RefillEvents.EnergiesUpdated, OnEnergiesRefreshed);
        // Fills in the texts now, as none of the events above need come soon.
        OnEnergiesRefreshed();
    }

    /// <summary>
    /// The timed event has to be held on to, because Disconnect stops it through this field.
    /// </summary>
    private void StartEnergyRefresh() => _energyRefresh = new RuntimeHook.TimedEvent(RefreshEnergyTimers, 1, firstInvoke: true);

    /// <summary>
    /// Arena and alpha energy need their feature open besides the flag. That is checked only here,
    /// so a feature that opens later shows its energy with the next layout.
    /// </summary>
    private void SetEnergyLayout(EnergiesLayout energies)
    {
        _battleEnergy.GameObject.Active = energies.HasFlag(EnergiesLayout.BattleEnergy);
        _arenaEnergy.GameObject.Active = energies.HasFlag(EnergiesLayout.PvpEnergy) && Player.IsFeatureOpen(Feature.Arena);
        _alphaEnergy.GameObject.Active = energies.HasFlag(EnergiesLayout.AlphaEnergy) && Player.IsFeatureOpen(Feature.Guild);
        _contextualEnergy.GameObject.Active = energies.HasFlag(EnergiesLayout.ContextualEnergy);
    }

    private void RefreshContextualEnergy(ContextualEnergyAttributes attributes)
    {
        _contextualEnergy.EnergyType = attributes.EnergyType;
        _contextualEnergy.RefreshText();
    }

    /// <inheritdoc cref="EnergyDisplay.AnswerAt"/>
    public bool AnswerAt(Vector2 place) => _contextualEnergy.AnswerAt(place);

    private void OnEnergiesRefreshed()
    {
        if (IsPlayerThere)
        {
            Array.ForEach(Energies, static energy => energy.RefreshText());
        }
    }

    private void RefreshEnergyTimers()
    {
        if (!IsPlayerThere)
        {
            return;
        }

        var isPointDue = false;
        foreach (var energy in Energies)
        {
            // The |= calls RefreshTimer for every display, where || would stop at the first that
            // is due and leave the later timers unrefreshed.
            isPointDue |= energy.RefreshTimer();
        }

        // One request covers all of them: with two points due in the same tick, the event is still
        // sent once.
        if (isPointDue)
        {
            RefillEvents.ForceUpdateEnergies.Invoke();
        }
    }

    public RectTransform DragonsAnchor => _dragonsTab.Anchor;

    public RectTransform ArenaAnchor => _arenaTab.Anchor;

    public RectTransform HomeAnchor => _homeTab.Anchor;

    public RectTransform GuildAnchor => _guildTab.Anchor;

    public RectTransform ShopAnchor => _marketTab.Anchor;

    /// <summary>In the order of <see cref="Tabs"/>.</summary>
    private BottomBarTab[] AllTabs => [_dragonsTab, _arenaTab, _homeTab, _guildTab, _marketTab];

    /// <summary>
    /// GoStraightToGacha takes the same way as a tap on the market tab, tracking included.
    /// </summary>
    private void ConnectTabs()
    {
        _connections.Connect(NavigationEvents.ForceBottomBarTab, ForceChangeTab);
        _connections.Connect(NavigationEvents.GoStraightToGacha, GoToMarket);
        _connections.Connect(NavigationEvents.SetBottomBarDimmedIcon, SetDimmedIcon);
        SetupTabs();
    }

    /// <summary>
    /// The actions of four tabs make their tab current themselves. The arena's is handed to
    /// ArenaView, and this class marks that tab when ForceBottomBarTab names it.
    /// </summary>
    private void SetupTabs()
    {
        _dragonsTab.SetAction(GoToBookOfDragons);
        _arenaTab.SetAction(ArenaView.Open);
        _homeTab.SetAction(GoHome);
        _guildTab.SetAction(GoToGuild);
        _marketTab.SetAction(GoToMarket);
    }

    private void GoToBookOfDragons()
    {
        Navigation.LoadMenuViewsWith<BookOfDragonsView>(removeLoadScreen: true);
        ChangeTabs(_dragonsTab);
        AnalyticsViewUtils.SendHudViewEvent(TrackingFeature.Roster, HudEntryPoint.DragonsHUD, ViewType.Default);
    }

    private void GoToGuild()
    {
        Navigation.LoadMenuViewsWith<GuildView>(removeLoadScreen: true);
        ChangeTabs(_guildTab);
        AnalyticsViewUtils.SendHudViewEvent(TrackingFeature.Chat, HudEntryPoint.ClanHUD, ViewType.Default);
    }

    private void GoToMarket()
    {
        ShopGachaView.Open();
        ChangeTabs(_marketTab);
        AnalyticsViewUtils.SendHudViewEvent(TrackingFeature.Drafts, HudEntryPoint.DraftHUD, ViewType.Default);
    }

    private void GoHome()
    {
        Navigation.LoadMenuViewsWith<HomeView>(removeLoadScreen: true);
        ChangeTabs(_homeTab);
    }

    /// <summary>For who taps a tab with a lock, or the way to the shop, of which the bars hear nothing themselves while they are held.</summary>
    /// <param name="place">In stage units.</param>
    /// <returns>Whether there is one.</returns>
    public bool TellWhenTabOpens(Vector2 place)
    {
        // Tabs are searched only while they are offered, so a hidden one can't answer. Without a
        // closed tab at that place, a tap still counts if the player is learning and it hits the
        // way to the shop in the top bar.
        var closed = OffersTabs ? Array.Find(AllTabs, tab => tab.LooksClosed && tab.Covers(place)) : null;
        if (closed == null && !(IsLearning && Navigation.Model.GetView<ZazAvadadTopBar>()?.LeadsToShop(place) == true))
        {
            return false;
        }

        // Arena and guild first look for a reason of their own. If that is null, or another tab or
        // the shop was tapped, the lessons are the reason. With 2 of the 3 battles won, the market
        // tells of a return, while the others tell that 2 of 3 are won.
        ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().Show(
            (closed == _arenaTab ? TellWhyClosed(Feature.Arena, "global_arena_locked")
            : closed == _guildTab ? TellWhyClosed(Feature.Guild, "global_guild_locked")
            : null) ?? TellWhatLessonsLeft(hasBeenThere: closed == _marketTab));
        return true;
    }

    /// <summary>
    /// Availability comes before the level, since no level opens a feature that is switched off.
    /// Null means that the feature itself isn't the obstacle, and the caller goes on to the
    /// lessons.
    /// </summary>
    private static string? TellWhyClosed(Feature feature, string levelKey) =>
        !Player.IsFeatureAvailable(feature) ? LocalizationManager.GetLocalizedValue("global_guild_maintenance")
        : !Player.IsFeatureUnlocked(feature) ? OpeningLevel.Tell(levelKey, feature)
        : null;

    /// <summary>
    /// The first lessons end in the village, after the last of their battles. Before that one they have led to a draw and away again, which is not
    /// to look as if it was taken from the player.
    /// </summary>
    private static string TellWhatLessonsLeft(bool hasBeenThere) => Enumerable.Range(0, BattlesOfLessons).Count(static node => HasWonInFirstRegion(chapterIndex: 0, node)) switch
    {
        BattlesOfLessons - 1 when hasBeenThere => LocalizationManager.GetLocalizedValue("home_tab_locked_return"),
        < BattlesOfLessons and var won => Numbers.Fill(LocalizationManager.GetLocalizedValue("home_tab_locked_battles"), BattlesOfLessons, won),
        _ => LocalizationManager.GetLocalizedValue("home_tab_locked_lesson"),
    };

    /// <summary>
    /// Tab values count from 1: 3 gives index 2, the home tab. Those outside 1 to 5 give null,
    /// which callers take as no tab.
    /// </summary>
    private BottomBarTab? FindTab(Tabs tab) => AllTabs.ElementAtOrDefault((int)tab - 1);

    /// <summary>Nobody should have to tap them to find out. In the first lesson none leads anywhere.</summary>
    private void RefreshClosedTabs() => Array.ForEach(AllTabs, tab => tab.LooksClosed = tab != _activeTab && ((IsLearning && tab != _visitedTab)
        || (tab == _arenaTab && !Player.IsFeatureOpen(Feature.Arena))
        || (tab == _guildTab && !Player.IsFeatureOpen(Feature.Guild))));

    private void ChangeTabs(BottomBarTab? newTab)
    {
        if (newTab != _activeTab)
        {
            // The glide needs a tab on both sides and has to be worked out before _activeTab is
            // overwritten. From home, index 2, to the market, index 4, it goes to the right; from
            // home to the arena, index 1, it doesn't.
            if (_activeTab != null && newTab != null)
            {
                Navigation.GlideAside(toRight: Array.IndexOf(AllTabs, newTab) > Array.IndexOf(AllTabs, _activeTab));
            }

            _activeTab?.SetCurrent(false);
            _activeTab = newTab;
            _activeTab?.SetCurrent(true);
            // Comes after the change, because badges and closed tabs are judged by the new
            // _activeTab.
            RefreshNotifications();
        }
    }

    /// <summary>
    /// Sets the tab on behalf of a screen, with its energies and the full row of tabs. It doesn't
    /// slide the bar in; that is left to SetLayout and SetBackgroundOnly.
    /// </summary>
    private void ForceChangeTab(Tabs tab, EnergiesLayout energies, OthersLayout others, bool instant)
    {
        SetEnergyLayout(energies);
        SetButtonsActive(ButtonLayout.TabsLayout);
        SetOthersLayout(others);
        var before = _activeTab;

        // The first lesson leads to a draw and away again. If the tab opened for that, it would seem to be taken from the player afterwards.
        _visitedTab = FindTab(tab);
        ChangeTabs(IsLearning && tab == Tabs.MarketTab ? null : _visitedTab);
        // ChangeTabs does nothing when the active tab stays the same, yet _visitedTab may have
        // moved. In a lesson that goes from no tab to the market, _activeTab is null before and
        // after, and only this call keeps the market from looking closed.
        RefreshClosedTabs();
        if (tab == Tabs.None)
        {
            // ChangeTabs has turned to the tab that was left and no other, so here all five are
            // put to rest.
            Array.ForEach(AllTabs, static each => each.Rest());
        }

        if (instant)
        {
            // Both ends of the change are finished, or the old tab would still be moving beside a
            // new one already in place. Either may be null.
            before?.FinishMovement();
            _activeTab?.FinishMovement();
        }
    }

    private void SetDimmedIcon(Tabs tab, bool dimmed) => FindTab(tab)?.SetDimmed(dimmed, _dimmedDark);
}
