/*
 * Runs the village screen through its life. OnResolveView wires the nodes, OnEnterView connects
 * the events of a visit, brings everything up to date and starts the repeated refresh, and
 * OnLeaveView undoes that. Entering then opens a waiting dialogue or starts HomeViewFlow, a chain
 * of level-ups, introductions, the IDFA prompt and finally messages or a hint for the day. Steps
 * that show something end the chain, and their callbacks take it up again. Meanwhile a routine
 * loads the screens the player is likely to open next.
 */
using System.Collections;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Kelvar.Navigation;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;
using Social;
using Zodireru.Mvc;
using Zodireru.Navigation;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>The home screen: everything that can be touched in the village, and the way out into the world.</summary>
public sealed partial class HomeView : NavigationView, IShow
{
    /// <summary>
    /// Preference keys; under each lies the number of the day on which that hint was last given.
    /// </summary>
    private const string ProspectDay = "ProspectDay";
    private const string FullStoreDay = "FullStoreDay";

    /// <summary>
    /// Lasts from OnResolveView until the view is destroyed, unlike the connections below, which
    /// belong to a single visit.
    /// </summary>
    private readonly BusConnections _whileAlive = new();
    private readonly BusConnections _whileEntered = new();

    [Authored] private GameObject _canvas;
    [Authored] private PlayButton _explorationButton;
    [Authored] private WorldMapFeatureNode _questsButton;
    [Authored] private ShopIconPanel _shopIcon;
    [Authored] private RunesPromoIconPanel _runesPromoIcon;
    [Authored] private WorldMapRewardVideoNode _rewardVideoNode;
    [Authored] private WorldMapWorldAlphaNode _worldAlphaNode;
    [Authored] private WorldMapVipNode _vipNode;

    /// <summary>Where the village leads, in the order in which players go there.</summary>
    private static readonly Type[] NextScreens =
    [
        typeof(RootExplorationView), typeof(BattleInfoView), typeof(BookOfDragonsView), typeof(ShopGachaView), typeof(NurturingView), typeof(MissionsView),
        typeof(TieredQuestView), typeof(ShopView), typeof(ArenaView), typeof(GuildView),
    ];

    /// <summary>Loaded ahead as well, but not drawn, which would take much memory for a rare visit.</summary>
    private static readonly Type[] RarerScreens = [typeof(HatcheryView), typeof(BreedingView), typeof(MessageCenterView), typeof(VipView)];

    /// <summary>
    /// The running refresh, or null while the view is left or occluded. Only SetRefreshing may
    /// replace it, since the old one has to be disposed.
    /// </summary>
    private RuntimeHook.TimedEvent? _updateVisuals;
    /// <summary>
    /// Set when the reward view is removed, and used up by HearOfVictory at the next gain of focus.
    /// </summary>
    private bool _hasSeenRewards;

    [Authored] private WorldMapNode[] _nodes = [];

    public override bool FullyOccludes => false;

    /// <summary>The clouds part over the village when a newcomer arrives.</summary>
    public bool IsOnlyWatched => !_canvas.Active;

    private static NavigationEventBus NavigationEvents => ApplicationFacade.GetEventBus<NavigationEventBus>();

    private static TutorialsEventBus TutorialEvents => ApplicationFacade.GetEventBus<TutorialsEventBus>();

    private static TutorialsModel Tutorials => ApplicationFacade.GetModel<TutorialsModel>();

    private static KelvarNavigationManager Navigation => ApplicationFacade.GetManager<KelvarNavigationManager>();

    private static HomeSceneHandle? Scene => Navigation.Model.HomeScene;

    /// <summary>There is nowhere to go back to.</summary>
    public override void OnBackOut()
    {
    }

    public override IEnumerator OnResolveView()
    {
        SetupNodes();
        _worldAlphaNode.SetupCollectionIcon();
        _vipNode.SetupCollectionIcon();
        _rewardVideoNode.ConnectEvents();

        // The village is first seen without anything over it.
        _canvas.Active = !Tutorials.IsInBasicTutorial() || Tutorials.IsAtStepOrAfter(TutorialsModel.BasicTutorialId, TutorialsModel.TutorialStepTapFishery);
        // Bound to the view's life and not to a visit, because the canvas may stay hidden until
        // this event comes.
        _whileAlive.Connect(TutorialEvents.IntroductionToThruskAnimationDone, OnThruskIntroductionAnimationDone);
        yield break;
    }

    public override IEnumerator OnEnterView()
    {
        Scene?.SetActive(true);
        // The canvas may still be hidden at this point, so inactive layers have to be asked for,
        // or those under it would be missed.
        Scene?.SceneView.Carry(GetComponentsInChildren<ParallaxLayer>(includeInactive: true));
        _whileEntered.Connect(ApplicationFacade.GetEventBus<ApplicationEventBus>().PlayerGameUpdated, OnPlayerGameUpdated);
        _whileEntered.Connect(ApplicationFacade.GetEventBus<WorldMapEventBus>().ShowUnlock, static type => Scene?.SceneView.PlayBuildingUnlock(type));
        _whileEntered.Connect(TutorialEvents.SkipTutorial, OnTutorialSkipped);
        _whileEntered.Connect(TutorialEvents.TutorialSequenceComplete, UpdateShopIcons);
        _whileEntered.Connect(ApplicationFacade.GetEventBus<ShopEventBus>().RefreshRunePromos, UpdateShopIcons);
        _whileEntered.Connect(ApplicationFacade.GetEventBus<WorldAlphaEventBus>().GuildStorageUpdated, OnGuildStorageUpdated);
        _whileEntered.Connect(ApplicationFacade.GetEventBus<RewardSequenceEventBus>().ViewRemoved, () => _hasSeenRewards = true);
        UpdateShopIcons();
        ApplicationFacade.GetEventBus<DragonCardStateEventBus>().RefreshCardsState.Invoke();
        ApplicationFacade.GetEventBus<NotificationEventBus>().RefreshNotificationBadges.Invoke();
        _explorationButton.Setup();
        SetBars();
        // With rewards about to play, the lessons are not told of the arrival yet; OnGainFocus
        // tells them without this condition.
        if (!ApplicationFacade.GetModel<RewardSequenceModel>().SequenceWillPlay)
        {
            TutorialEvents.EnterView.Invoke(TutorialView.Home);
        }

        // The connection above hears only of later changes, so the present state is applied by
        // hand.
        OnPlayerGameUpdated();
        Navigation.PreloadView<MeadeHallView>();
        Navigation.PreloadView<FisheryView>();
        Navigation.PreloadView<MissionsView>();
        Navigation.PreloadView<TieredQuestView>();
        Navigation.PreloadView<RootExplorationView>();
        NavigationEvents.ViewLoaded.Invoke(typeof(HomeView));
        SetRefreshing(true);
        Scene?.SceneView.SetDragons();
        // A dialogue leads away from home, so the popups of the home flow must not start beside
        // it.
        if (!AnnounceSecondMode())
        {
            HomeViewFlow();
        }

        // Started on its own and not yielded, so that entering does not wait for the downloads.
        StartRoutine(PrepareNextScreens());
        yield break;
    }

    public override IEnumerator OnGainFocus()
    {
        Scene?.SceneView.PlayDragons();
        OnGuildStorageUpdated();
        UpdateShopIcons();
        SetBars();
        TutorialEvents.EnterView.Invoke(TutorialView.Home);
        // Comes after the tutorials were told of the view, so that a lesson which starts in answer
        // can hold the talk back.
        HearOfVictory();
        StartRoutine(PrepareNextScreens());
        yield break;
    }

    public override IEnumerator OnLeaveView()
    {
        SetRefreshing(false);
        // This also drops a wait for the first mail that PostIdfaFlow may have left behind.
        _whileEntered.Dispose();
        Scene?.SetActive(false);
        yield break;
    }

    public override void OnOcclusionStateChanged(bool occluded)
    {
        base.OnOcclusionStateChanged(occluded);
        // A covered village is neither drawn nor refreshed. When it is uncovered, the new timer
        // invokes at once, so nothing stale is seen.
        Scene?.SetActive(!occluded);
        SetRefreshing(!occluded);
    }

    /// <summary>Between the two modes of the map there is a wait, which the button shows.</summary>
    public void GoToExploration()
    {
        AnalyticsViewUtils.SendHudViewEvent(TrackingFeature.Exploration, HudEntryPoint.PlayHUD, ViewType.Default);
        if (ApplicationFacade.GetModel<ExplorationModelV2>().CanEnterExploration())
        {
            ApplicationFacade.GetEventBus<ExplorationEventBus>().GoToExploration.Invoke();
        }
        else
        {
            VuzezovidTimerOngoingPopupHandler.Show();
        }
    }

    protected override void OnDestroyed()
    {
        SetRefreshing(false);
        // Repeats what OnLeaveView does, for a view that is destroyed while still entered.
        _whileEntered.Dispose();
        _whileAlive.Dispose();
        // The counterpart of ConnectEvents in SetupNodes.
        Array.ForEach(_nodes, static node => node.DisconnectEvents());
        _rewardVideoNode.DisconnectEvents();
    }

    private static void SetBars()
    {
        NavigationEvents.SetTopBarLayout.Invoke(ZazAvadadTopBar.Layout.AllBasic);
        NavigationEvents.SetBottomBarLayout.Invoke(ButtonLayout.TabsLayout, EnergiesLayout.BattleEnergy, OthersLayout.None);
    }

    /// <summary>One after the other while the player looks at the village, and not in the lessons, which have their own way and time for downloads.</summary>
    private static IEnumerator PrepareNextScreens()
    {
        const float pause = 0.1f;
        const int cardsInSight = 30;
        foreach (var screen in NextScreens)
        {
            // The pause comes before each screen, cached or not, so the ten screens take at least
            // about one second.
            yield return new WaitForSeconds(pause);
            // Asked anew for each screen: a lesson that begins midway makes the routine pass over
            // the screens whose turn comes during it.
            if (!Tutorials.IsTutorialActive() && !Navigation.Model.IsViewCached(screen))
            {
                // Yielding waits until this screen is prepared, which keeps the downloads one at a
                // time.
                yield return Navigation.PrepareView(screen);
            }
        }

        // The strongest dragons come first, taken here as the cards most likely to be seen; with
        // fewer than 30 all are prepared.
        foreach (var dragon in Player.Dragons.AllDragons.OrderByDescending(static dragon => dragon.GetPowerRating()).Take(cardsInSight))
        {
            DragonCardUI.PreparePortrait(dragon.Data);
        }

        foreach (var screen in RarerScreens)
        {
            yield return new WaitForSeconds(pause);
            if (!Tutorials.IsTutorialActive())
            {
                // Not yielded, so unlike above the next screen may begin before this one is
                // loaded.
                Navigation.PreloadView(screen);
            }
        }
    }

    /// <summary>Once, when the player has come home from the last region.</summary>
    /// <returns>Whether this is the time.</returns>
    private static bool AnnounceSecondMode()
    {
        var exploration = ApplicationFacade.GetModel<ExplorationModelV2>();
        if (exploration.GetTalkAtHome() is not { } talk)
        {
            return false;
        }

        exploration.ResetTransitionAndDestination();
        // GoToView is given only the type of the view, so the talk has to be in the model before
        // the dialogue opens.
        exploration.CurrentDialogueData = talk;
        Navigation.GoToView<DialogueView>();
        return true;
    }

    /// <summary>A new level can lead him home before anybody has spoken of the victory, and he would hear of it on the map only at his next visit.</summary>
    private void HearOfVictory()
    {
        // The var pattern always matches and only names the model; the talk itself decides.
        if (_hasSeenRewards && !Tutorials.IsTutorialActive() && ApplicationFacade.GetModel<ExplorationModelV2>() is var exploration && exploration.GetVictoryTalk() is { } talk)
        {
            exploration.CurrentDialogueData = talk;
            Navigation.GoToView<DialogueView>();
        }

        // Cleared whether or not there was a talk, so one round of rewards leads to one check at
        // most.
        _hasSeenRewards = false;
    }

    /// <summary>What has waited until the player is at home and at leisure. After a battle his rewards come first.</summary>
    private void HomeViewFlow()
    {
        // Checked again at each restart, as the flow is called back after a popup or an
        // introduction and a lesson may have begun by then.
        if (!ApplicationFacade.GetModel<ApplicationModel>().ShowInterstitials || AutomationManager.IsEnabled || Tutorials.IsTutorialActive()
            || ApplicationFacade.GetModel<RewardSequenceModel>().SequenceWillPlay)
        {
            return;
        }

        if (LevelUp.FindLevelBeforeMissedOnes() is { } before)
        {
            var levelUp = PlayerLevelUpPopupHandler.GetLevelUpPayload(ApplicationFacade.GetModel<PlayerModel>().GetCurrentLevel(), before);
            // The flow starts from the top once the popup is done, however it ended. By then the
            // missed levels must count as seen, or the same popup would come again.
            PlayerLevelUpPopupHandler.ShowPopup(levelUp, fromBattle: false).Finally(HomeViewFlow);
            return;
        }

        if (ApplicationFacade.GetModel<LoginModel>() is { DatabaseRequireUpdate: true } login && login.IsConnected())
        {
            // Lowered before the event goes out, so that a later pass through the flow does not
            // announce the same update twice. This step shows nothing itself, and the flow goes
            // on.
            login.DatabaseRequireUpdate = false;
            ApplicationFacade.GetEventBus<LoginEventBus>().DatabaseUpdated.Invoke();
        }

        if (Introductions.FindMissed() is { Count: > 0 } strangers)
        {
            // The flow stops here and goes on in OnIntroduced, once the gate has let the cards
            // play.
            ScreenGate.Offer(() => Introductions.Play(strangers, OnIntroduced));
            return;
        }

        new PrePromptIdfaPopupHandler().StartIDFAFlowWithCallback(PostIdfaFlow);
    }

    /// <summary>Also called when another screen has covered the cards. Those that are left come next time.</summary>
    private void OnIntroduced()
    {
        if (Navigation.Model.CurrentView == this)
        {
            // Remembered before the restart, or FindMissed could name the same dragons again and
            // the flow would go round in a circle.
            Introductions.Remember(Player.Dragons.OwnedDragons);
            HomeViewFlow();
        }
    }

    private void PostIdfaFlow()
    {
        // Zero means that the message center has not been refreshed yet. The flow then waits for
        // OnFirstMail, and leaving the village ends the wait.
        if (ApplicationFacade.GetModel<GameSyncModel>().GameSyncData[GameSyncType.MessageCenter].LastRefreshTimestamp == 0)
        {
            // After a start the village may be there before the first mail is.
            _whileEntered.Connect(SocialManager.Instance.GetEventBus<MessageCenterEventBus>().MessageCenterUpdated, OnFirstMail);
            return;
        }

        var interstitials = SocialManager.Instance.GetModel<InterstitialModel>();
        // The queue is brought up to date first, as the two questions below are about what is in
        // it.
        interstitials.UpdateQueue();
        if (interstitials.CanDisplay() && interstitials.GetNextUnseenInterstitial() != null)
        {
            interstitials.UpdateDisplay();
            SocialManager.Instance.GetEventBus<MessageCenterViewEventBus>().ShowInterstitials.Invoke();
        }
        else
        {
            ApplicationFacade.GetEventBus<SubscriptionEventBus>().ShowFreeTrial.Invoke();
            // The hint goes through the gate, so it may come later than the offer of the free
            // trial, or after the player has moved on.
            ScreenGate.Offer(TellProspect);
        }
    }

    /// <summary>Once a day, to who has found his way about the village. A store that is full comes first.</summary>
    private static void TellProspect()
    {
        // Whole days since the Unix epoch, so the day changes at midnight UTC: 1,700,000,000,000
        // ms gives 19675.
        var (services, today) = (SocialManager.Services, ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp / TimeModel.DaysToMsLong);
        // A full store that was already told of today does not end the search; the next call can
        // still bring the prospect, as each hint has its own key.
        if (FullStore.Find() is { } full && services.GetPreference<long>(FullStoreDay) != today)
        {
            services.SetPreference(FullStoreDay, today);
            ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().ShowInSky(Localization.Get(full == ResourceType.Coin ? "home_coins_full" : "home_fish_full"));
        }
        else if (Player.IsFeatureOpen(Feature.Quests) && services.GetPreference<long>(ProspectDay) != today && Prospect.FindForToday() is { } prospect)
        {
            services.SetPreference(ProspectDay, today);
            Protege.Remember(prospect.Pupil);
            prospect.Show();
        }
        else
        {
            // Reached when neither hint is due, and not limited to once a day here.
            ShopIconView.TellOfGifts();
        }
    }

    private void OnFirstMail()
    {
        // Heard only once: later mail must not start the flow again during the same visit.
        SocialManager.Instance.GetEventBus<MessageCenterEventBus>().MessageCenterUpdated.Disconnect(OnFirstMail);
        ScreenGate.Offer(() =>
        {
            // The gate may open late, when another screen has already taken the village's place.
            if (Navigation.Model.CurrentView == this)
            {
                PostIdfaFlow();
            }
        });
    }

    private void SetRefreshing(bool refreshes)
    {
        // The old timer goes first. Entering and being uncovered both ask for refreshing, and
        // without this two timers would run side by side.
        _updateVisuals?.Dispose();
        _updateVisuals = refreshes ? new RuntimeHook.TimedEvent(UpdateVisuals, 1, firstInvoke: true) : null;
    }

    private void OnThruskIntroductionAnimationDone()
    {
        // The fade begins before the canvas appears, so that the buttons come in with it.
        Navigation.Model.ScreenFade?.Begin();
        _canvas.Active = true;
    }

    /// <summary>
    /// Shows the canvas whatever was skipped, since the introduction that would otherwise reveal it
    /// may no longer play.
    /// </summary>
    private void OnTutorialSkipped(bool skipAll) => _canvas.Active = true;

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    private static BuildingsStateData State => Player.BuildingsState;

    /// <summary>The buildings in which a clock runs. An egg that is ready stands for the whole hatchery.</summary>
    public static List<BuildingType> GetInProgressBuildings()
    {
        List<BuildingType> buildings = [];
        // One running spot is enough, and the building is listed once however many there are.
        if (Player.BreedSpots.Values.Any(static spot => spot.TimeLeft > 0))
        {
            buildings.Add(BuildingType.Breedery);
        }

        var slots = Player.Hatchery.Slots;
        // A ready egg rules the hatchery out even while other slots still hatch, so collecting it
        // can bring the building back into the list.
        if (!slots.Exists(static slot => slot.IsReadyToCollect()) && slots.Exists(static slot => slot.IsHatching()))
        {
            buildings.Add(BuildingType.Hatchery);
        }

        return buildings;
    }

    /// <summary>A building whose unlocking was not celebrated yet still looks locked. The first one needs no celebration.</summary>
    private static bool LooksLocked(BuildingType type) =>
        !State.GetBuildingUnlocked(type) || (type != BuildingType.Meadery && State.IsBuildingNewlyUnlocked(type));

    private void SetupNodes()
    {
        foreach (var node in _nodes)
        {
            // Connected once per view and released in OnDestroyed; calling this for each visit
            // would need a matching disconnect.
            node.ConnectEvents();
            node.SetupVisualInfo();
            node.SetupCollectionIcon();
        }
    }

    private void UpdateVisuals()
    {
        foreach (var node in _nodes)
        {
            // Locked buildings have their nodes hidden by OnPlayerGameUpdated, so refreshing them
            // would show nothing.
            if (State.GetBuildingUnlocked(node.BuildingType))
            {
                node.UpdateVisuals();
            }
        }

        _vipNode.UpdateVisuals();
        Scene?.SceneView.RefreshProducers();
        // Clocks run out without any change to the player's data, so this cannot be left to
        // OnPlayerGameUpdated alone.
        Scene?.SceneView.PlayInProgress(GetInProgressBuildings());
        _questsButton.UpdateVisuals();
    }

    private void OnGuildStorageUpdated()
    {
        Scene?.SceneView.SetAlpha();
        _worldAlphaNode.Setup();
    }

    private void UpdateShopIcons()
    {
        _shopIcon.RefreshIcon();
        _runesPromoIcon.RefreshIcon();
        // Shares the triggers of the shop icons: entering, regaining focus, the end of a lesson
        // and new rune promos.
        _rewardVideoNode.UpdateVisuals();
    }

    private void OnPlayerGameUpdated()
    {
        var scene = Scene?.SceneView;
        foreach (var node in _nodes)
        {
            node.SetupVisualInfo();
            node.SetVisible(State.GetBuildingUnlocked(node.BuildingType));
            node.UpdateNotificationBadge();
            // A newly unlocked building, other than the Meadery, already has a visible node here
            // while the scene keeps it locked until its unlocking has been celebrated.
            scene?.SetBuildingLocked(node.BuildingType, LooksLocked(node.BuildingType));
        }

        OnGuildStorageUpdated();
        _vipNode.SetupVisualInfo();
        scene?.SetVipBuildingLocked(!Player.IsFeatureUnlocked(Feature.Subscription));
        // The whole list is handed over each time, so a building whose worker is done is simply no
        // longer in it.
        scene?.PlayUpgrades([.. State.WorkAssignments.Select(static worker => (BuildingType)worker.AssignedBuilding)]);
        scene?.PlayInProgress(GetInProgressBuildings());
    }
}
