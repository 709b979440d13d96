/*
 * Runs the arena's main screen, from the closed gate to the animated way from the last seen
 * trophies to today's. Entering it or regaining focus connects the events in Appear, then
 * Initialize shows either the gate or the open arena, and the latter is drawn by Refresh. Refresh
 * starts one of two routines through StartShow: the result of an unseen battle, or a check for
 * changed trophies and standing. Both finish in EndShow, which stores what has now been seen, and
 * losing focus or leaving ends them early through CutShowShort. The fields _isShowing and _held
 * together block input, and no new routine is begun from Refresh while either is set.
 */
using System.Collections;
using AudioSystem;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Kelvar.Navigation;
using Social;
using Social.GamerId;
using Zodireru.Mvc;
using Zodireru.Navigation;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>
/// The arena's main screen. It remembers the trophies and the standing that the player saw last, and shows the way from there to
/// today's, whatever has changed them. While it does, nothing can be pressed.
/// </summary>
public sealed partial class ArenaView : NavigationView, IClickTaker, IShow
{
    /// <summary>
    /// These two states are played directly by name in ShowWinStreakChanges. The four below are
    /// entered through triggers and are named here so that the routines can wait for their end.
    /// </summary>
    private const string WinStreakState = "anm_mfx_arena_winstreak_state";
    private const string WinStreakTurnOffState = "anm_mfx_arena_winstreak_turnoff_state";
    private const string TrophyUp = "anm_mfx_arena_trophy_up";
    private const string TrophyDown = "anm_mfx_arena_trophy_down";
    private const string LeagueUp = "anm_mfx_arena_league_up";
    private const string LeagueDown = "anm_mfx_arena_league_down";
    private const string TrophiesWon = "Trophies_Won";
    private const string TrophiesLost = "Trophies_Lost";
    private const string TierUp = "Tier_up";
    private const string TierDown = "Tier_down";
    /// <summary>
    /// Intervals in milliseconds, here 25 seconds. OnEnterView sets this one and OnLeaveView the
    /// longer one, so a mere loss of focus keeps the quick rate.
    /// </summary>
    private const long RefreshWhileHere = 25 * TimeModel.SecondsToMsLong;
    private const long RefreshWhileAway = 3 * TimeModel.MinutesToMsLong;
    private const float SecondsBeforeResults = 0.5f;
    /// <summary>
    /// EndAllAnimations advances the animator by this much in one step, so it has to be longer than
    /// the longest animation that may be running.
    /// </summary>
    private const float SecondsOfAnyAnimation = 10;

    /// <summary>
    /// Connected once in OnResolveView and kept until the screen is destroyed, so that the bars can
    /// be held while the screen is out of focus. The connections below are dropped with the focus
    /// and made again in Appear.
    /// </summary>
    private readonly BusConnections _lasting = new();
    private readonly BusConnections _connections = new();

    [Authored] private Label _trophyCount;
    [Authored] private Label _trophyChangeAmount;
    [Authored] private AnimationCurve _trophyIncreaseEasing = AnimationCurve.Line;
    [Authored] private ArenaNextReward _nextReward;
    [Authored] private ArenaOpponentLeagueInfo _league;
    [Authored] private ArenaStarWon _starWonMfxTemplate;
    [Authored] private AnimationEventListener _starLostMfxTemplate;
    [Authored] private ArenaWinStreak _arenaWinStreak;
    [Authored] private TimerComponent _seasonEndTimer;
    [Authored] private Button _defenseTeamButton;
    [Authored] private Label _defensePowerText;

    /// <summary>Tells what the badge of the defence counts, which might as well be attacks.</summary>
    [Authored] private Label _freePlaces;
    [Authored] private Picture _defenseTeamIcon;
    [Authored] private TimerComponent _protectionTimer;
    [Authored] private Button _mainButton;
    [Authored] private ButtonFaceBlock _mainButtonFace;
    [Authored] private Label _mainButtonText;
    [Authored] private GameObject _spinner;

    [Authored] private CountBadge _logsNotification;
    [Authored] private CountBadge _defenseNotification;
    [Authored] private CountBadge _pogNotification;
    [Authored] private CountBadge _shopNotification;
    [Authored] private CountBadge _mainNotification;

    /// <summary>Two dragons that face each other before the plinth, and the kinds that they are.</summary>
    [Authored] private List<DragonFigure> _duellists = [];
    /// <summary>
    /// Ids for the DragonDatabase, matched with the figures above by position.
    /// </summary>
    [Authored] private List<string> _duellistKinds = [];
    [Authored] private GameObject _unlockedState;
    [Authored] private RectTransform _lockedRoot;
    [Authored] private ArenaLockedPanel _lockedTemplate;

    [Authored, AnimationNeeds(
        Parameters = [TrophiesWon, TrophiesLost, TierUp, TierDown, "League_Up", "League_Down"],
        States = [WinStreakState, WinStreakTurnOffState, TrophyUp, TrophyDown, LeagueUp, LeagueDown],
        Events = ["TrophyUpdate", "MedalUpdate", "next_shield"])]
    private Animator _animator;

    [Authored] private AnimationEventListener _animationEventListener;
    [Authored] private AudioBundledRef _arenaUnlockedSfx;
    [Authored] private AudioBundledRef _winStreakUpSfx;
    [Authored] private AudioBundledRef _winStreakDownSfx;
    [Authored] private AudioBundledRef _rankUpSfx;

    /// <summary>
    /// Null until the gate is first needed. Afterwards the same instance is shown and closed again.
    /// </summary>
    private ArenaLockedPanel? _lockedState;
    /// <summary>
    /// The star that is flying now. AnimateLeague waits until this is null, so whatever destroys
    /// the star must also clear the field.
    /// </summary>
    private GameObject? _starMfx;
    private Routine? _show;

    /// <summary>The way to today's trophies and standing is being shown.</summary>
    private bool _isShowing;

    /// <summary>The bars, while a battle's result or a season's rewards are yet to be shown.</summary>
    private IDisposable? _held;

    /// <summary>A new step of the trophy road has been reached.</summary>
    private bool _playRankingAnimation;

    /// <summary>
    /// Two separate reasons to block input: a hold can exist without a running routine, as while
    /// the season's reward popup is open, and a plain trophy check runs without a hold.
    /// </summary>
    public bool IsLockedForAnimations => _held != null || _isShowing;

    public bool TakesClicks => !IsLockedForAnimations;

    public bool IsOnlyWatched => _held != null;

    private static ArenaModel Arena => ApplicationFacade.GetModel<ArenaModel>();

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    private static TutorialsModel Tutorials => ApplicationFacade.GetModel<TutorialsModel>();

    private static ArenaEventBus ArenaEvents => ApplicationFacade.GetEventBus<ArenaEventBus>();

    private static NavigationEventBus Bars => ApplicationFacade.GetEventBus<NavigationEventBus>();

    private static KelvarNavigationManager Navigation => ApplicationFacade.GetManager<KelvarNavigationManager>();

    /// <summary>
    /// Stays true beyond the step itself, which is why RefreshMainButton also asks for
    /// IsPastFirstKill.
    /// </summary>
    private static bool IsAtFightStep => Tutorials.IsAtStepOrAfter(TutorialsModel.ArenaTutorialId, TutorialsModel.TutorialStepViewArena);

    private static bool IsPastFirstKill => Tutorials.IsAtStepOrAfter(TutorialsModel.ArenaTutorialId, TutorialsModel.TutorialStepFirstKill);

    /// <summary>Who has fought here has been through the gate, lesson or not.</summary>
    private static bool HasSeenUnlock => Tutorials.IsArenaUnlocked() || (!Tutorials.IsInArenaTutorial() && (ArenaModel.Shared.HighScoreSeason > 0 || ArenaModel.Shared.BattleHistory.Count > 0));

    /// <summary>
    /// Read from the preferences at each use, so it gives the old score until
    /// SavePreviouslyViewedStandingAndTrophy has run and today's from then on.
    /// </summary>
    private static int ViewedScore => SocialManager.Services.GetPreference<int>(ArenaModel.PreviouslyViewedScore);

    /// <summary>Today's at the first visit.</summary>
    private static ArenaStanding ViewedStanding =>
        Enum.TryParse<ArenaStanding>(SocialManager.Services.GetPreference<string>(ArenaModel.PreviouslyViewedStanding), out var viewed) ? viewed : ArenaModel.Standing;

    /// <summary>
    /// Stricter than TakesClicks: the win streak, rules, path, logs and defence also stay shut
    /// during the lesson.
    /// </summary>
    private bool TakesSideTrips => !Tutorials.IsInArenaTutorial() && !IsLockedForAnimations;

    /// <summary>From the bottom bar or anywhere else in the menus.</summary>
    public static void Open()
    {
        Navigation.LoadMenuViewsWith<ArenaView>(removeLoadScreen: true);
        AnalyticsViewUtils.SendHudViewEvent(TrackingFeature.Arena, HudEntryPoint.ArenaHUD, ViewType.Default);
    }

    /// <summary>Opens the defence, which lies behind the arena. A season that is over has to be claimed first.</summary>
    public static AggregatePromise OpenDefence()
    {
        // Set before loading begins, because Refresh and ShowProtectionUpsellIfNecessary read it
        // to leave out the battle result and the offer on the way through.
        Arena.IsPassedThrough = true;
        var loading = Navigation.LoadMenuViewsWith<ArenaView>(removeLoadScreen: true);
        // A failed load has to clear the flag too, or the next ordinary visit would skip the
        // result and the offer.
        loading.AddFailed(static _ => Arena.IsPassedThrough = false);
        loading.AddFulfilled(static _ =>
        {
            Arena.IsPassedThrough = false;
            // With an unclaimed season the player stays in the arena, where the main button ends
            // it.
            if (Arena.GetSeasonState() != ArenaSeasonState.Unclaimed)
            {
                Navigation.GoToView<EditDefenseTeamView>();
            }
        });
        return loading;
    }

    public override IEnumerator OnResolveView()
    {
        // Passes the animator's events on by their text, which OnAnimationEvent compares with the
        // names it knows.
        _animationEventListener.OnAnimationEvent = (_, reached) => OnAnimationEvent(AnimationEventUtil.GetText(reached));
        _lasting.Connect(ArenaEvents.SetArenaLockStateForRewardSequence, SetArenaLockStateForRewardSequence);
        return End();
    }

    public override IEnumerator OnEnterView()
    {
        Appear();
        ApplicationFacade.GetEventBus<TutorialsEventBus>().EnterView.Invoke(TutorialView.Arena);
        ApplicationFacade.GetModel<GameSyncModel>().UpdateSyncRefreshRate(GameSyncType.Arena, RefreshWhileHere);
        Initialize();
        // Asked on entering and not on regained focus, so coming back from a view opened on top
        // doesn't bring the offer again.
        ShowProtectionUpsellIfNecessary();
        return End();
    }

    /// <summary>Behind the loading screen it is only passed on the way into a battle.</summary>
    public override IEnumerator OnGainFocus()
    {
        // The pattern also lets a missing loading view through: with null, or with one that is
        // inactive, the screen is set up again.
        if (Navigation.Model.LoadingView is not { GameObject.Active: true })
        {
            Appear();
            Initialize();
        }

        return End();
    }

    public override IEnumerator OnLoseFocus()
    {
        _connections.Dispose();
        // Looks at _isShowing alone. A hold without a running routine, such as the one around the
        // season's reward popup, must outlive the loss of focus that other views may cause.
        if (_isShowing)
        {
            CutShowShort();
        }

        return End();
    }

    public override IEnumerator OnLeaveView()
    {
        ApplicationFacade.GetModel<GameSyncModel>().UpdateSyncRefreshRate(GameSyncType.Arena, RefreshWhileAway);
        _connections.Dispose();
        _lockedState?.Close();
        // Unlike a loss of focus, leaving also ends a hold that has no routine, so the bars aren't
        // left blocked in other menus.
        if (IsLockedForAnimations)
        {
            CutShowShort();
        }

        return End();
    }

    public override void OnBackOut()
    {
        if (!IsLockedForAnimations)
        {
            Navigation.LoadMenuViewsWith<HomeView>(removeLoadScreen: true);
        }
    }

    public void OnMainButtonPressed()
    {
        if (IsLockedForAnimations)
        {
            return;
        }

        var state = Arena.GetSeasonState();
        // Outside the lesson a player without a name is asked for one first. Once it is given,
        // this method starts over and chooses by the season's state at that moment.
        if (!Tutorials.IsInArenaTutorial() && SocialManager.Instance.GetModel<GamerIdModel>().GamerInfo.Alias.Length == 0)
        {
            SocialManager.Instance.GetManager<GamerIdManager>().AskForName().Then(() =>
            {
                // The answer may come after the player has moved on, and then the press must not
                // open anything.
                if (Navigation.Model.CurrentView == this)
                {
                    OnMainButtonPressed();
                }
            });
        }
        else if (state == ArenaSeasonState.Active || IsAtFightStep)
        {
            ArenaEvents.SetupMatchmaking.Invoke();
            GoTo<BattleInfoView>();
        }
        else if (state == ArenaSeasonState.Unclaimed)
        {
            // The button stays like this until RefreshMainButton runs, either from
            // OnEndSeasonConfirm after a failure or when the new season arrives. Making it
            // inactive keeps a second press from sending EndSeason again.
            _spinner.Active = true;
            _mainButtonText.GameObject.Active = false;
            _mainButton.Interactable = false;
            ArenaEvents.EndSeason.Invoke();
        }
    }

    /// <summary>While a season is being ended the button shows that itself.</summary>
    public void TellThatArenaRests()
    {
        if (!_spinner.Active)
        {
            ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().Show(Localization.Get(Arena.ReasonToRest));
        }
    }

    public void OnWinStreakButtonPressed()
    {
        // The pattern also serves as the null check, so without the player's own data no tooltip
        // opens. A streak of 0 passes 0 in place of its timestamp.
        if (TakesSideTrips && ArenaModel.Own is { CurrentWinStreak: var streak } own)
        {
            ApplicationFacade.GetEventBus<TooltipEventBus>().ShowArenaWinStreakTooltip.Invoke(
                streak, OrvaneConfig.GetMedalBonusForWinStreak(streak), OrvaneConfig.GetTrophyBonusForWinStreak(streak), streak > 0 ? own.WinStreakTimestamp : 0);
        }
    }

    public void OnInfoButtonPressed()
    {
        if (!TakesSideTrips || OrvaneConfig.LoadedConfig?.ArenaConfig is not { } rules)
        {
            return;
        }

        var days = (Arena.SeasonData.SeasonEnd - Arena.SeasonData.SeasonStart) / TimeModel.DaysToMsLong;
        Navigation.ShowPopup<InfoPopupHandler>(out var popup);
        popup.TitleLocalizationKey = "global_arena_title";
        // The loss is kept as a fraction and shown as a percentage with at most two decimals:
        // 0.125 becomes 12.5.
        popup.MessageText = Localization.Format(
            "global_arena_season_rules", Math.Round(rules.SeasonBeginTrophyLossPercentage * 100, 2), days, rules.ArenaResetMinimumTrophy, rules.ArenaResetTrophyAmount);
    }

    public void ShowPathOfGlory() => GoTo<PathOfGloryView>(TakesSideTrips);

    public void ShowLeaderboards() => GoTo<ArenaLeaderboardView>();

    public void ShowArenaLogs() => GoTo<ArenaLogsView>(TakesSideTrips);

    public void ShowEditDefense() => GoTo<EditDefenseTeamView>(TakesSideTrips);

    public void GoToShop()
    {
        // During the lesson the shop opens from the first kill on, earlier than the trips guarded
        // by TakesSideTrips.
        if (!IsLockedForAnimations && (IsPastFirstKill || !Tutorials.IsInArenaTutorial()))
        {
            ShopView.OpenArenaShop();
        }
    }

    /// <summary>Draws everything as it was before the last attack, and shows what that has changed.</summary>
    public void ShowEndBattleSequence()
    {
        // With no attack to show, or with the arena's content hidden, a hold taken earlier is
        // released here, as no routine will follow whose EndShow could do it.
        if (ArenaModel.Shared.LastOffensiveBattle() is not { } battle || !_unlockedState.ActiveInHierarchy)
        {
            SetArenaLockStateForRewardSequence(false);
            return;
        }

        // A win added one to the streak, so 3 now means 2 before. A loss has already reset the
        // current value, so the earlier one comes from PreviousWinStreak.
        var streakBefore = battle.PlayerWon ? ArenaModel.Own.CurrentWinStreak - 1 : ArenaModel.Own.PreviousWinStreak;
        // TrophiesPlayer is the signed change: 1000 now after +30 gives 970, and after -20 gives
        // 1020. The floor keeps 10 now after +30 from being shown as -20.
        var trophiesBefore = Math.Max(ArenaModel.Trophies - battle.TrophiesPlayer, 0);
        SetArenaLockStateForRewardSequence(true);
        SetupWinStreak(streakBefore);
        UpdateTrophies(trophiesBefore);
        SetLeagueIcon(ViewedStanding);
        // The old values must be drawn before this, since the routine first waits
        // SecondsBeforeResults and the player sees them during that time.
        StartShow(StartEndBattleSequence(battle.PlayerWon, trophiesBefore, streakBefore));
    }

    protected override void OnEnabled() => ApplicationFacade.GetModel<AnalyticsModel>().CurrentFeature = TrackingFeature.Arena;

    protected override void OnDestroyed()
    {
        _lasting.Dispose();
        _connections.Dispose();
        // Releases the bars, which live on after this screen and would otherwise stay held.
        SetArenaLockStateForRewardSequence(false);
    }

    private static void ShowProtectionUpsellIfNecessary()
    {
        // The offer gives way to an unseen battle result and to a mere passage to the defence. It
        // is reported as seen right after it has been made.
        if (Player.IsFeatureOpen(Feature.Arena) && Arena is { HasUnseenResult: false, IsPassedThrough: false } && Arena.ShouldShowProtectionUpsell())
        {
            ArenaProtectionUpsellPopupHandler.Offer(beenAttacked: true);
            ArenaEvents.UpsellProtectionSeen.Invoke();
        }
    }

    /// <summary>
    /// The standing is stored by its name and read back with Enum.TryParse. If a member of
    /// ArenaStanding is renamed, an old entry no longer parses and ViewedStanding falls back to
    /// today's, so that one change isn't animated.
    /// </summary>
    private static void SavePreviouslyViewedStandingAndTrophy()
    {
        SocialManager.Services.SetPreference(ArenaModel.PreviouslyViewedScore, ArenaModel.Trophies);
        SocialManager.Services.SetPreference(ArenaModel.PreviouslyViewedStanding, ArenaModel.Standing.ToString());
        SocialManager.Services.SavePreferences();
    }

    private static void ShowMedalChanges() => Bars.ForceTopBarResourceUpdate.Invoke(ResourceType.Medal);

    /// <summary>
    /// The top bar depends on HasSeenUnlock, so this has to be called again once the gate has
    /// opened.
    /// </summary>
    private static void SetBars() => ArenaUtil.SetBars(
        Player.IsFeatureUnlocked(Feature.Arena) && HasSeenUnlock ? ZazAvadadTopBar.Layout.All : ZazAvadadTopBar.Layout.AllBasic, ButtonLayout.TabsLayout, EnergiesLayout.PvpEnergy);

    private static void TellTutorial() => ApplicationFacade.GetEventBus<TutorialsEventBus>().AnimationDone.Invoke();

    private static void Play(AudioBundledRef sound) => AudioPlayer.PlayOnce(sound.LoadSync());

    /// <summary>
    /// The common way to other views: it does nothing while input is blocked, so routines have to
    /// call EndShow before they use it.
    /// </summary>
    private void GoTo<TView>(bool isAllowed = true) where TView : NavigationView
    {
        if (isAllowed && !IsLockedForAnimations)
        {
            Navigation.GoToView<TView>();
        }
    }

    private void Appear()
    {
        ArenaEvents.OnArenaEntered.Invoke();
        SetBars();

        // A result that is still to be shown darkens the bar at once, which then stands still.
        Bars.ForceBottomBarTab.Invoke(Tabs.ArenaTab, EnergiesLayout.PvpEnergy, OthersLayout.None, Arena.HasUnseenResult);
        // Appear runs on entering and on regained focus. Without this a second call would connect
        // the handlers twice, and each event would refresh the screen twice.
        _connections.Dispose();
        _connections.Connect(ArenaEvents.WinStreakUpdated, OnWinStreakUpdated);
        _connections.Connect(ArenaEvents.NewSeasonStarted, OnNewSeason);
        _connections.Connect(ArenaEvents.ArenaStorageUpdated, Refresh);
        _connections.Connect(ArenaEvents.SeasonUpdated, Refresh);
        _connections.Connect(ApplicationFacade.GetEventBus<NotificationEventBus>().NotificationBadgesUpdated, UpdateNotifications);
        _connections.Connect(ArenaEndSeasonConfirmCommand.ArenaEndSeasonReceived, OnEndSeasonConfirm);
    }

    private void Initialize()
    {
        ArenaEvents.UpdateNotifications.Invoke();
        var isOpen = Player.IsFeatureOpen(Feature.Arena);
        // An open feature isn't enough: until the unlocking has been seen, the gate is shown
        // first, even if it then opens at once.
        if (isOpen && HasSeenUnlock)
        {
            ShowUnlocked();
            return;
        }

        _unlockedState.Active = false;
        _lockedState ??= _lockedTemplate.Instantiate(_lockedRoot);
        _lockedState.Show(PlayerModel.GetUnlockLevelForFeature(Feature.Arena), inMaintenance: !Player.IsFeatureAvailable(Feature.Arena));
        // The gate stays shut in a lesson that hasn't reached the fight, and also while the
        // feature is closed by level or maintenance.
        if (isOpen && (IsAtFightStep || !Tutorials.IsInArenaTutorial()))
        {
            // Recorded before the doors move and not after, so it is kept even if the routine
            // doesn't reach its end.
            Tutorials.SetArenaUnlockSeen();
            StartRoutine(UnlockArenaView(_lockedState));
        }
    }

    private IEnumerator UnlockArenaView(ArenaLockedPanel gate)
    {
        Play(_arenaUnlockedSfx);
        // Waits for the gate's "Show" event, so the arena appears behind opening doors and not
        // before them. The bars and the tutorial follow only when it is there.
        yield return gate.Unlock();
        ShowUnlocked();
        SetBars();
        TellTutorial();
    }

    private void ShowUnlocked()
    {
        _lockedState?.Close();
        _unlockedState.Active = true;
        // Pairs figures and kinds by position and stops at the shorter list. Each id that is used
        // must be known to the DragonDatabase, as a null kind would throw at MaxTier.
        foreach (var (figure, kind) in _duellists.Zip(_duellistKinds.Select(DragonDatabase.Get().GetDragonById)))
        {
            figure.Show(kind!, kind!.MaxTier);
        }

        Refresh();
    }

    private void Refresh()
    {
        // Events can arrive while the gate is still shown. Nothing is lost by returning, as
        // ShowUnlocked calls this again.
        if (!_unlockedState.ActiveInHierarchy)
        {
            return;
        }

        _defensePowerText.Text = ArenaUtil.Number(ArenaModel.GetArenaTeamPower(Player.GetDefenseTeam()));
        ShowProtection();
        if (!IsLockedForAnimations && Arena is { HasUnseenResult: true, IsPassedThrough: false })
        {
            ShowEndBattleSequence();
        }
        else if (!IsLockedForAnimations)
        {
            // First draws the state that was seen last, then starts the routine that animates the
            // difference. If nothing differs, the routine ends at once and the drawn values are
            // already today's.
            SetupWinStreakWithCurrentValues();
            SetupTrophiesAndLeague();
            StartShow(CheckForTrophyLeagueAndRankUp());
        }

        // Has to come before UpdateNotifications, which counts free places only if the defence
        // button has been made interactable here. This also corrects what ShowProtection drew from
        // the button's previous state.
        RefreshMainButton();
        UpdateNotifications();
        SetUpTimer();
    }

    private void ShowProtection()
    {
        // Positive while the truce lasts. The timer is given this method as its callback, so that
        // icon and places are drawn again when the time is up.
        var left = ArenaModel.Shared.ProtectionTimestamp - ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp;
        _protectionTimer.SetTime(left * TimeModel.MsToSeconds, ShowProtection, Localization.Get("arena_defence_truce"));
        _defenseTeamIcon.Art = ArenaUtil.GetIcon(left > 0 ? "Arena_Protection" : "Arena_Player_Defense");
        // Must follow SetTime, because ShowFreePlaces reads whether the timer's object is active.
        ShowFreePlaces();
    }

    /// <summary>There is no room for them beside a truce, during which they can wait.</summary>
    private void ShowFreePlaces()
    {
        var count = _defenseTeamButton.Interactable ? ApplicationFacade.GetModel<NotificationModel>().DefensiveTeamBadgeCount : 0;
        (_freePlaces.GameObject.Active, _freePlaces.Text) = (count > 0 && !_protectionTimer.GameObject.Active, Localization.Format("arena_defence_places", count));
    }

    /// <summary>The countdown, at whose end the season is looked at again.</summary>
    private void SetUpTimer()
    {
        var (season, state) = (Arena.SeasonData, Arena.GetSeasonState());
        // Each timed phase counts down to the moment that ends it. An unclaimed season takes the
        // default with 0, as it is ended by the player's press and not by the clock.
        var (label, until) = state switch
        {
            ArenaSeasonState.Active => ("global_arena_timer", Arena.GameDowntime),
            ArenaSeasonState.Pending => ("global_arena_season_pending", season.SeasonDownTime),
            ArenaSeasonState.DownTime => ("global_arena_season_over", season.SeasonEnd),
            ArenaSeasonState.Invalid => ("global_arena_season_over", season.SeasonStart),
            _ => ("global_arena_season_over", 0),
        };
        ArenaUtil.CountDown(_seasonEndTimer, label, until, OnSeasonTimerEnd);
    }

    /// <summary>
    /// Sets the timer up again for the phase that has begun. It doesn't call Refresh, so the
    /// passing of time alone starts no animation.
    /// </summary>
    private void OnSeasonTimerEnd()
    {
        RefreshMainButton();
        UpdateNotifications();
        SetUpTimer();
    }

    /// <summary>Finds an opponent, ends the season or rests. The lesson's fight takes place in any season.</summary>
    private void RefreshMainButton()
    {
        var state = IsAtFightStep && !IsPastFirstKill ? ArenaSeasonState.Active : Arena.GetSeasonState();
        (_spinner.Active, _mainButtonText.GameObject.Active) = (false, true);
        // The defence can still be edited in Pending and DownTime, when the main button is already
        // inactive.
        _defenseTeamButton.Interactable = state is not (ArenaSeasonState.Unclaimed or ArenaSeasonState.Invalid);
        _mainButton.Interactable = state is ArenaSeasonState.Active or ArenaSeasonState.Unclaimed;
        _mainButtonText.Text = Localization.Get(state switch
        {
            ArenaSeasonState.Unclaimed => "global_arena_end_season",
            ArenaSeasonState.Pending => "global_arena_end_season_pending",
            _ => "global_arena_find_opponent_btn",
        });
        // Comes before the colour, so that a face coloured for an unclaimed season returns to its
        // usual look in the other states.
        _mainButtonFace.ResetState();
        if (state == ArenaSeasonState.Unclaimed)
        {
            _mainButtonFace.ShowWithColor(Swatches.Buttons.GetDefault());
        }
    }

    /// <summary>
    /// The first is red and says where to begin. Of the others only those show that a look doesn't settle. A duel that could be fought has none, as the button
    /// for it is the largest, and the number of duels stands below.
    /// </summary>
    private void UpdateNotifications()
    {
        var counts = ApplicationFacade.GetModel<NotificationModel>();
        var freePlaces = _defenseTeamButton.Interactable ? counts.DefensiveTeamBadgeCount : 0;
        ShowFreePlaces();
        (CountBadge Badge, int Count, bool IsLeft)[] places =
        [
            (_pogNotification, counts.PathOfGloryBadgeCount, true),
            (_logsNotification, counts.ArenaLogBadgeCount, false),
            (_defenseNotification, freePlaces, true),
            (_mainNotification, counts.ArenaSeasonBadgeCount, true),
            (_shopNotification, counts.ArenaShopBadgeCount, false),
        ];
        // The order of the list decides which badge is red. If no count is above 0, this is null
        // and no badge matches it.
        var first = places.FirstOrDefault(static place => place.Count > 0).Badge;
        foreach (var (badge, count, isLeft) in places)
        {
            // A badge that isn't first keeps its count only if isLeft is true. With 0 for the
            // path, 2 logs, 1 free place and 3 in the shop, the logs are red with 2, the defence
            // shows 1 and the shop is given 0.
            badge.Show(badge == first || isLeft ? count : 0, isRed: badge == first, NotificationModel.GetDisplayedNotificationValue(count));
        }
    }

    private void OnEndSeasonConfirm(bool success)
    {
        // A failure only has to bring the button back from its spinner. Success is handled by
        // OnNewSeason.
        if (!success)
        {
            RefreshMainButton();
        }
    }

    private void OnNewSeason(ArenaEndSeasonConfirmResponse response)
    {
        // Without rewards there is no popup to wait for, so the resources are taken over whole,
        // trophies included, and the screen is set up anew at once.
        if (!response.Rewards.HasRewards)
        {
            Player.SetResources(response.UpdatedResources);
            Initialize();
            return;
        }

        ShowRewardPopup(response);
    }

    private void ShowRewardPopup(ArenaEndSeasonConfirmResponse response)
    {
        // Taken first, so that a Refresh caused by the updates below starts no routine under the
        // popup.
        SetArenaLockStateForRewardSequence(true);
        // Refresh isn't called until the rewards are over, so the spinner and the old countdown
        // have to be replaced here.
        RefreshMainButton();
        SetUpTimer();
        Navigation.ShowPopup<ArenaSeasonClaimPopupHandler>(out var popup);
        popup.Rank = response.Rank;
        popup.RankBracket = response.RankBracket;
        popup.Trophies = response.FinalTrophyCount;
        popup.HighScore = response.FinalHighScore;
        popup.Rewards = response.Rewards;

        // The player has them now, and may have other amounts by the time that he has read all this. The trophies came with the new season.
        var previousTrust = Player.CaptureTrust();
        Player.SetResources(response.UpdatedResources.Where(static resource => resource.Type != ResourceType.Trophy));
        // Has to come after CaptureTrust, whose result the payload carries as the state before
        // these rewards.
        var newDragonIds = Player.UpdateDragons(response.Rewards.PlayerDragonsGiven, updateCache: true);
        // Either answer must lead to the release of the hold: here directly, or at the end of
        // ShowRewards. Otherwise the screen would stay blocked.
        popup.Question
            .Then(() => ShowRewards(new(response.Rewards, newDragonIds, previousTrust) { WasListed = true }))
            .Otherwise(() => SetArenaLockStateForRewardSequence(false));
    }

    /// <summary>The screen comes back when the rewards have been seen, and then shows what the new season has taken.</summary>
    private void ShowRewards(RewardSequencePayload rewards)
    {
        var sequence = ApplicationFacade.GetEventBus<RewardSequenceEventBus>();
        // Connected before Play, so that even a sequence that ends immediately is heard.
        sequence.SequenceDone.ConnectOnce(() =>
        {
            // The hold has to go before Refresh, which starts no routine while one exists and
            // would then leave the old trophies standing.
            SetArenaLockStateForRewardSequence(false);
            Refresh();
        });
        sequence.Play.Invoke(rewards, RewardSequenceStep.PlayAllSteps);
    }

    /// <summary>Also before the screen is there, so that it begins with what the player saw last.</summary>
    private void SetArenaLockStateForRewardSequence(bool locked)
    {
        if (locked)
        {
            // Holds aren't counted: a second lock keeps the first one, and a single unlock
            // releases it. ShowEndBattleSequence can therefore lock again after the event has
            // already done so.
            _held ??= LeasedSwitch.HoldAll([.. Bars.WhileResultIsShown(), Bars.EnableTopBannerNotifications]);
        }
        else
        {
            _held?.Dispose();
            _held = null;
        }
    }

    /// <summary>As the player saw them last.</summary>
    private void SetupTrophiesAndLeague()
    {
        // Aims by the highest count already shown, or by the season's record if none has been
        // noted yet. The old amount is drawn after that.
        _nextReward.Aim(Arena.PreviousHighscore ?? ArenaModel.Shared.HighScoreSeason);
        UpdateTrophies(ViewedScore);
        SetLeagueIcon(ViewedStanding);
    }

    private void UpdateTrophies(int amount)
    {
        _trophyCount.Text = ArenaUtil.Number(amount);
        _nextReward.Show(amount);
    }

    private void SetLeagueIcon(ArenaStanding standing) => _league.Setup(standing);

    private void SetupWinStreakWithCurrentValues() => SetupWinStreak(ArenaModel.Own.CurrentWinStreak);

    private void SetupWinStreak(int streak) => _arenaWinStreak.SetupWinStreak(
        streak, OrvaneConfig.GetMedalBonusForWinStreak(streak), OrvaneConfig.GetTrophyBonusForWinStreak(streak), OrvaneConfig.GetMaxWinStreak());

    /// <summary>In the middle of a show, its last part tells what has become of the streak.</summary>
    private void OnWinStreakUpdated()
    {
        if (!IsLockedForAnimations)
        {
            SetupWinStreakWithCurrentValues();
        }
    }

    /// <summary>A show that has nothing to show is over inside this call.</summary>
    private void StartShow(IEnumerator steps)
    {
        // Only one routine may run, as each ends by clearing the shared state. The flag must be
        // set before StartRoutine: steps that end inside that call clear it in EndShow, and
        // setting it afterwards would block the screen for good.
        _show?.Stop();
        (_isShowing, _playRankingAnimation) = (true, false);
        _show = StartRoutine(steps);
    }

    private void EndShow()
    {
        _isShowing = false;
        if (_held != null && !Arena.IsStreakOpen)
        {
            ArenaModel.OweResult("");
        }

        // Writes the preferences only after a change or a held result, so that an ordinary Refresh
        // doesn't save each time.
        if (ViewedScore != ArenaModel.Trophies || ViewedStanding != ArenaModel.Standing || _held != null)
        {
            SavePreviouslyViewedStandingAndTrophy();
        }

        // Comes last, because both conditions above still read _held.
        SetArenaLockStateForRewardSequence(false);
    }

    /// <summary>When the player is taken elsewhere in the middle of it: what he has missed is not shown again.</summary>
    private void CutShowShort()
    {
        // The stopped routine no longer reaches its own EndShow, so it is called by hand below.
        // That stores today's values as seen and unblocks the input.
        _show?.Stop();
        EndAllAnimations();
        _starMfx?.Destroy();
        _starMfx = null;
        EndShow();
    }

    private void EndAllAnimations() => _animator.Advance(SecondsOfAnyAnimation);

    private void CheckForRankUp()
    {
        if (_playRankingAnimation)
        {
            // Runs after EndShow, since GoTo refuses while a show is on. The flag is set first, so
            // that it stands when the view opens.
            Arena.RankingUp = true;
            GoTo<PathOfGloryView>();
        }
    }

    private IEnumerator StartEndBattleSequence(bool isWon, int trophiesBefore, int streakBefore)
    {
        yield return new WaitForSeconds(SecondsBeforeResults);
        if (!isWon)
        {
            // Comes before the streak is compared. If the player's decision has restored it,
            // ShowWinStreakChanges finds no difference and plays nothing.
            yield return ShowWinStreakUpsellIfNecessary(streakBefore);
        }

        ShowMedalChanges();
        yield return CheckForTrophyAndLeagueChanges(trophiesBefore);
        yield return ShowWinStreakChanges(streakBefore);
        TellTutorial();
        EndShow();
        CheckForRankUp();
    }

    /// <summary>Goes on when the player has decided about the streak that he has lost. None outlasts its season, whose last battles are over by then.</summary>
    private static IEnumerator ShowWinStreakUpsellIfNecessary(int lostStreak)
    {
        // The minimum of 1 covers a missing or zero setting, so a lost streak of 0 is never
        // offered back. With a setting of 3, a streak of 2 is passed over and one of 3 is offered.
        if (lostStreak >= Math.Max(OrvaneConfig.LoadedConfig?.ArenaConfig?.WinStreakUpsellWinRequired ?? 0, 1) && Arena.GetSeasonState() == ArenaSeasonState.Active)
        {
            // The wait is prepared before the popup opens, so that a decision made at once isn't
            // missed.
            var decided = ArenaEvents.ArenaMoveEndSequence.GetYieldInstruction();
            ArenaWinStreakUpsellPopupHandler.Offer(lostStreak);
            yield return decided;
        }
    }

    private IEnumerator CheckForTrophyLeagueAndRankUp()
    {
        yield return CheckForTrophyAndLeagueChanges(ViewedScore);
        EndShow();
        CheckForRankUp();
    }

    /// <summary>
    /// The starting count comes from the caller, being computed for a battle and stored for a plain
    /// check. The old standing comes from the preferences in both cases, which EndShow hasn't
    /// overwritten yet.
    /// </summary>
    private IEnumerator CheckForTrophyAndLeagueChanges(int from)
    {
        if (from != ArenaModel.Trophies)
        {
            yield return ShowTrophyChanges(from, ArenaModel.Trophies);
        }

        if (ViewedStanding != ArenaModel.Standing)
        {
            yield return AnimateLeague(ViewedStanding, ArenaModel.Standing);
            // Draws the next reward again for today's count, after Welcome may have changed it for
            // the new standing.
            UpdateTrophies(ArenaModel.Trophies);
        }
    }

    private IEnumerator ShowTrophyChanges(int from, int to)
    {
        var road = ArenaDatabase.Get();
        var highest = Arena.PreviousHighscore ?? ArenaModel.Shared.HighScoreSeason;
        // Compares with the highest count and not with the starting one, so that winning back lost
        // trophies celebrates no step twice. If 480 and 510 find steps at 400 and 500, it is set.
        // If either count finds no step, the comparison with null is false.
        _playRankingAnimation = road.GetPathOfGloryDataByTrophyCount(highest)?.TrophyCount < road.GetPathOfGloryDataByTrophyCount(to)?.TrophyCount;
        // Raised only after the comparison above. The reward still aims by the old value, so that
        // its way begins where the player left it.
        Arena.PreviousHighscore = Math.Max(highest, to);
        _nextReward.Aim(highest);
        _trophyChangeAmount.Text = ArenaUtil.Signed(to - from);
        _trophyChangeAmount.Color = to > from ? Swatches.Arena.GetTextVictory() : Swatches.Arena.GetTextDefeat();
        // The caller has ruled out equal counts, so anything that isn't a gain is a loss. The
        // animation runs while the number counts, and its end is awaited afterwards.
        _animator.SetTrigger(to > from ? TrophiesWon : TrophiesLost);
        yield return TrophyProgressAnim(from, to);
        yield return _animator.WaitForStateEnd(to > from ? TrophyUp : TrophyDown);
    }

    private IEnumerator TrophyProgressAnim(int from, int to)
    {
        // The curve's length is the duration in seconds, and its value is the share of the way:
        // 0.5 between 100 and 130 shows 115.
        for (var time = 0f; time < _trophyIncreaseEasing.Length; time += FrameTime.DeltaTime)
        {
            UpdateTrophies((int)MathF.Round(float.Lerp(from, to, _trophyIncreaseEasing.Evaluate(time))));
            yield return null;
        }

        // The last frame seldom falls exactly on the curve's end, and a curve of length 0 skips
        // the loop, so the exact count is set here.
        UpdateTrophies(to);
    }

    private IEnumerator AnimateLeague(ArenaStanding old, ArenaStanding current)
    {
        // Relies on ArenaStanding being declared from the lowest standing to the highest.
        var isUp = old < current;
        if (isUp)
        {
            _nextReward.Welcome(current);
            Play(_rankUpSfx);
        }

        if (!ArenaModel.IsSameLeague(old, current))
        {
            _duellists.ForEach(dragon => dragon.Cheer());
            _animator.SetTrigger(isUp ? "League_Up" : "League_Down");
            // The trigger doesn't put the animator into the state at once, so its beginning is
            // awaited before its end. The new icon is set by the "next_shield" event along the
            // way.
            yield return _animator.WaitForState(isUp ? LeagueUp : LeagueDown);
            yield return _animator.WaitForStateEnd(isUp ? LeagueUp : LeagueDown);
            yield break;
        }

        _animator.SetTrigger(isUp ? TierUp : TierDown);
        // A won star lands at its place in the new standing, while a lost one breaks away from its
        // place in the old.
        var star = isUp ? DropStar(current) : _starLostMfxTemplate.Instantiate(_league.GetStarAnchor(old));
        _starMfx = star.GameObject;
        star.OnAnimationEvent = (_, reached) => OnStarAnimationEvent(AnimationEventUtil.GetText(reached));
        // Ends when the star's "AnimEnd" event clears the field. A star animation without that
        // event would keep the screen blocked until the show is cut short.
        while (_starMfx != null)
        {
            yield return null;
        }
    }

    private void OnStarAnimationEvent(string name)
    {
        // The icon changes at the star's first event, whatever its name, and setting it again
        // later does no harm. "AnimEnd" also lets AnimateLeague go on.
        SetLeagueIcon(ArenaModel.Standing);
        if (name == "AnimEnd")
        {
            _starMfx?.Destroy();
            _starMfx = null;
        }
    }

    private AnimationEventListener DropStar(ArenaStanding standing)
    {
        var star = _starWonMfxTemplate.Instantiate(_league.GetStarAnchor(standing));
        star.Setup(standing);
        return star.GetAnimationEventListener();
    }

    private IEnumerator ShowWinStreakChanges(int before)
    {
        var most = OrvaneConfig.GetMaxWinStreak();
        var now = Math.Min(ArenaModel.Own.CurrentWinStreak, most);
        // Both sides are capped, so a streak that grows beyond the maximum plays nothing: with a
        // maximum of 10, going from 12 to 13 compares 10 with 10.
        if (now == Math.Min(before, most))
        {
            yield break;
        }

        if (now > 0)
        {
            _arenaWinStreak.PlayBarVfx(now, most);
        }
        else
        {
            _arenaWinStreak.SetSlider(0, most);
        }

        Play(now > 0 ? _winStreakUpSfx : _winStreakDownSfx);
        var state = now > 0 ? WinStreakState : WinStreakTurnOffState;
        // Entered directly and not by a trigger. While it plays, its events let OnAnimationEvent
        // change the bonus figures.
        _animator.Play(state);
        yield return _animator.WaitForStateEnd(state);
    }

    private void OnAnimationEvent(string name)
    {
        // The names must match the events in the animations, as an unknown one is ignored and its
        // figure keeps the old value. The values are read at the moment of the event, so they are
        // today's.
        switch (name)
        {
            case "TrophyUpdate":
                _arenaWinStreak.SetTrophyBonus(OrvaneConfig.GetTrophyBonusForWinStreak(ArenaModel.Own.CurrentWinStreak));
                break;
            case "MedalUpdate":
                _arenaWinStreak.SetMedalBonus(OrvaneConfig.GetMedalBonusForWinStreak(ArenaModel.Own.CurrentWinStreak));
                break;
            case "next_shield":
                SetLeagueIcon(ArenaModel.Standing);
                break;
        }
    }
}
