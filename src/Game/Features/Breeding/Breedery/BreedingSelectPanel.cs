/*
 * Runs the screen on which a pair is chosen, bred and collected. Taps and server replies change
 * the breeding spot through events, and RefreshView then derives the view from that spot: it works
 * out the pair, UpdateState picks a state, and entering that state calls OnStateChanged, which
 * redraws places, buttons, timers, odds and the list of dragons. OnCreated has to build the state
 * machine before Open, and Close drops the connections and the timed update. The order of the list
 * and the last preview are remembered between refreshes, so that neither jumps about.
 */
using System.Numerics;
using AudioSystem;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;
using Zodireru.Toolbox;
using static Kelvar.SortDragons;
using static OmbrelNet.Localization.LocalizationManager;

namespace Kelvar;

/// <summary>
/// Where the player picks a pair, reads what may come of it, lets it breed and takes the egg. All that it shows follows from the
/// player's breeding spot.
/// </summary>
public sealed partial class BreedingSelectPanel : Component
{
    private const string SpotId = BreedingController.BreedSpotId;
    private const float SmallestEgg = 0.5f;
    private const int FewInRow = 3;
    private const int ManyInRow = 5;
    private const float SmallCard = 0.84f;
    private const float LargeCard = 1.3f;
    private const string MeetTrigger = "Meet";
    private const string TeamWarningColor = "<color=#FFD95C>";

    private readonly BusConnections _connections = new();

    /// <summary>Makes room for the time that the pair will take.</summary>
    [Authored] private GameObject _range;
    [Authored] private Label _headerText;
    [Authored] private BreedingPlace _placeA;
    [Authored] private BreedingPlace _placeB;
    [Authored] private RectTransform _growingEgg;
    [Authored] private TimerComponent _totalTime;
    [Authored] private ProgressComponent _progress;
    [Authored] private TimerComponent _timer;
    [Authored] private Button _mainButton;
    [Authored] private Label _mainText;
    [Authored] private Button _retryButton;
    [Authored] private SpeedUpButtons _speedUp;
    [Authored] private BreedingBoostGauge _boostGauge;
    [Authored] private Label _previewCaption;
    [Authored] private GameObject _noPreview;
    [Authored] private ScrollView _previewRow;
    [Authored] private ScrollView _previewGrid;
    [Authored] private DragonSelection _dragonSelection;
    [Authored] private GameObject _noDragonText;
    [Authored] private AudioEvent _selectSound;

    /// <summary>
    /// The names of two states double as names of animator parameters, which OnStateChanged sets,
    /// so renaming those members of BreederyState needs the same change in the animator.
    /// </summary>
    [Authored, AnimationNeeds(Parameters = [nameof(BreederyState.Breeding), nameof(BreederyState.ReadyToCollect), MeetTrigger])]
    private Animator _animator;

    private LocalDragonCardPool? _previewCards;
    /// <summary>
    /// Refreshes the odds while a pair is ready, or the progress while it breeds. ShowBreedTimer
    /// disposes the former one before it starts another.
    /// </summary>
    private RuntimeHook.TimedEvent? _progressUpdate;
    private SortStrategy _currentSortStrategy = SortStrategy.RarityHighToLow;

    /// <summary>The dragons offered now, by uid or kind. They keep their order while the player changes his mind about the second parent.</summary>
    private List<string> _row = [];

    /// <summary>None unless two dragons stand on the spot that can breed with each other.</summary>
    private BreedingPair? _pair;

    /// <summary>What the preview shows, so that it keeps its place while nothing changes.</summary>
    private (ScrollView? List, List<OffspringOdds> Odds) _preview = (null, []);

    public BreederyState State => (BreederyState)Model.BreedingStateMachine!.GetCurrentState();

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    private static BreedingModel Model => ApplicationFacade.GetModel<BreedingModel>();

    private static BreedingEventBus Events => ApplicationFacade.GetEventBus<BreedingEventBus>();

    private static FloatingNotificationEventBus Notifications => ApplicationFacade.GetEventBus<FloatingNotificationEventBus>();

    /// <summary>
    /// Looked up anew at each use, as are the two dragons below, so that code after an event sees
    /// what the event has changed.
    /// </summary>
    private static PlayerBreedSpotData Spot => Player.BreedSpots[SpotId];

    private static PlayerDragonData? DragonA => Find(Spot.CurrentDragonAId);

    private static PlayerDragonData? DragonB => Find(Spot.CurrentDragonBId);

    /// <summary>There the clock stands until the player has learned to hurry it.</summary>
    private static bool IsInTutorial => ApplicationFacade.GetModel<TutorialsModel>().IsInBreedingTutorial();

    public void Open()
    {
        _connections.Connect(Events.BreedDragonsCompleted, OnBreedDragonsCompleted);
        _connections.Connect(Events.CollectEggCompleted, _ => RefreshView());
        _connections.Connect(Events.SpeedUpBreedingVideoCompleted, RefreshView);
        // The spot is read when the connection drops, not when the screen opens, so the pair
        // chosen by then is the one that is kept.
        _connections.Connect(ApplicationFacade.GetEventBus<ApplicationEventBus>().OnDisconnect, static (_, _) => Model.CachedSpot = Spot);
        // Restoring comes before the refresh, because the refresh draws what stands on the spot.
        Events.RestoreBreedSpot.Invoke();
        RefreshView();
        // This needs the refresh before it: HasBoostLapsed asks the state machine whether a pair
        // is breeding, and the gauge has to be set up before it plays its effect.
        TellOfBoost();
    }

    /// <summary>A pair that hasn't begun is not kept.</summary>
    public void Close()
    {
        _connections.Dispose();
        _progressUpdate?.Dispose();
        // Null has no enter action, so nothing is redrawn while the screen closes. From here on
        // Assign ignores a dragon whose training popup is answered late.
        Model.BreedingStateMachine!.SetState((int)BreederyState.Null, force: false);
        ClearDragonBreedingSlots();
        // Hides both lists and gives their cards back. As no list is remembered then, the next
        // Open builds the preview afresh.
        ShowPreview(null, []);
        _dragonSelection.Clear();
        _row.Clear();
    }

    public void RefreshView()
    {
        // The slots are emptied before the pair is worked out from them, so no pair is left to
        // breed during an upgrade.
        if (BuildingUtil.IsBuildingUpgrading(BuildingType.Breedery))
        {
            ClearDragonBreedingSlots();
        }

        _pair = DragonA?.Data is { } first && DragonB?.Data is { } second ? BreedingPair.Of(DatabaseManager.Content, first, second) : null;
        // The swap comes before the rarity, price, time and odds are read, so in the tutorial they
        // all follow from the same variant of the pair.
        _pair = IsInTutorial ? _pair?.AsFirst : _pair;
        Model.HighestPossibleRarity = _pair?.HighestRarity ?? DragonRarity.Invalid;
        // Players see levels one higher than the stored ones: 0 goes into the range as 1, and 4 as
        // 5. A missing value stays null when 1 is added, and 1 is shown in its place.
        var (least, best) = ((int?)OrvaneConfig.LoadedConfig?.BreedingConfig?.MinBreedRarity + 1, (int?)BreedingCandidates.Breedery?.BestBreedLevel + 1);
        _headerText.Text = Numbers.Fill(GetLocalizedValue("breed_stars"), Numbers.Range(least ?? 1, best ?? 1));
        UpdateState();
    }

    /// <summary>
    /// The state is asked first, because a pair can still stand on the spot while its egg waits.
    /// Going by the pair alone would charge for another breeding instead of collecting.
    /// </summary>
    public void OnMainButton()
    {
        if (State == BreederyState.ReadyToCollect)
        {
            Events.CollectEgg.Invoke(SpotId);
        }
        else if (_pair != null)
        {
            // On his way for fish the player leaves this screen, which then forgets who was chosen.
            var (first, second) = (Spot.CurrentDragonAId!, Spot.CurrentDragonBId!);
            Spend.Fish(_pair.Cost).Then(() => Events.BreedDragons.Invoke(SpotId, first, second));
        }
    }

    public void OnSpeedUp() => Events.SpeedUpBreeding.Invoke(SpotId);

    /// <summary>
    /// Only the buttons are redrawn here, as they follow IsInVideoSpeedupFlow. The rest of the view
    /// is refreshed when SpeedUpBreedingVideoCompleted arrives.
    /// </summary>
    public void OnSpeedUpVideo()
    {
        Events.SpeedUpBreedingVideo.Invoke(SpotId);
        SetButton();
    }

    public void RetryLast()
    {
        if (Spot.LastDragonsAvailable)
        {
            Events.SetTwoBreedingDragons.Invoke(Spot.LastDragonAId!, Spot.LastDragonBId!, false);
            // With no remembered places the list falls back to the chosen sorting, instead of
            // holding the order that it had for another choice.
            _row.Clear();
            RefreshView();
        }
    }

    /// <summary>
    /// Two popups in a row: the first explains why nothing can breed now, and once it is accepted
    /// the building's own popup for hurrying the upgrade follows.
    /// </summary>
    public void OnPressedWhileUpgradeRunning() => SpeedUpUtil
        .ShowSpeedUpPopup("popup_speedup_title", "breed_cannot_breed_during_upgrade_content", static () => BuildingUtil.GetUpgradeTimeLeft(BuildingType.Breedery))
        .Then(static () => BuildingUtil.ShowSpeedUpPopup(BuildingType.Breedery));

    protected override void OnCreated()
    {
        // All states but Null share one enter action, which looks at State itself. A new member of
        // the enum therefore gets drawn without being registered here, but UpdateState must learn
        // when to pick it.
        Model.BreedingStateMachine = new([.. Enum.GetValues<BreederyState>().Select(state => new State((int)state, OnEnter: state == BreederyState.Null ? null : OnStateChanged))]);
        _dragonSelection.SetOnClickActions(OnDragonSelected, DragonTooltips.Show);
    }

    /// <summary>
    /// Repeats part of Close for a panel that is destroyed while still open, so that no event or
    /// timed update reaches it afterwards.
    /// </summary>
    protected override void OnDestroyed()
    {
        _connections.Dispose();
        _progressUpdate?.Dispose();
        _previewCards?.ReleaseAll();
    }

    /// <summary>
    /// A missing id is replaced before the lookup, as a dictionary throws on a null key. A uid that
    /// isn't found gives null, which callers treat as an empty place.
    /// </summary>
    private static PlayerDragonData? Find(string? uid) => Player.Dragons.PlayerDragons.GetValueOrDefault(uid ?? "");

    private static void ClearDragonBreedingSlots()
    {
        Events.SetTwoBreedingDragons.Invoke("", "", false);
        // Otherwise a pair kept from a disconnect would outlive the choice that is dropped here.
        Model.CachedSpot = null;
    }

    private static void OnDragonButtonSet(DragonSelection.ButtonData entry)
    {
        var card = entry.Button!;
        // An entry without a player's dragon stands for a kind only, so it has no teams, checkmark
        // or lock to show.
        if (entry.PlayerDragon is not { } dragon)
        {
            card.ShowWithState(CardState.ParentsKnown, entry.Dragon);
            return;
        }

        card.ShowOwnedDragon(dragon);
        card.ShowTeams(dragon);
        // The checkmark is tested before the lock, so a parent that is already chosen is marked as
        // such even if it couldn't be picked now.
        if (dragon == DragonA || dragon == DragonB)
        {
            card.Checkmark.Show();
        }
        else if (!BreedingCandidates.DragonCanBeBred(dragon, out _))
        {
            card.LockIcon.Show();
        }
    }

    /// <summary>
    /// The backend is told as well, because SetBoostState replaces the local flags with the
    /// server's. Without the report the same explanation could come again.
    /// </summary>
    private static void TellOfLostBoost(string messageKey, bool byTime)
    {
        ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<BreedingOddsPopupHandler>(out var popup);
        (popup.TitleText, popup.MessageText) = (GetLocalizedValue("popup_breedery_boost_lost_title"), GetLocalizedValue(messageKey));
        ApplicationFacade.GetManager<IBackend>().SeeBoostResetInfo(new SeeBoostResetInfoRequest { SeenTimer = byTime });
    }

    /// <summary>Some fear to lose the parents for good, and others notice only in their next battle who is missing.</summary>
    /// <returns>With "{0}" for the time.</returns>
    private static string TellOfRest(PlayerDragonData first, PlayerDragonData second) => (first.IsInTeam, second.IsInTeam) switch
    {
        (false, false) => GetLocalizedValue("breed_pair_rests"),
        (true, true) => TeamWarningColor + GetLocalizedValue("breed_pair_rests_both_missed"),
        _ => TeamWarningColor + Numbers.Fill(GetLocalizedValue("breed_pair_rests_one_missed"), "{0}", LocalizationUtils.GetDragonName((first.IsInTeam ? first : second).Id)),
    };

    /// <summary>
    /// The refresh runs whether or not the breeding has begun, and before the trigger, so that the
    /// animator already has its new state when the parents meet.
    /// </summary>
    private void OnBreedDragonsCompleted(bool hasBegun)
    {
        RefreshView();
        if (hasBegun)
        {
            _animator.SetTrigger(MeetTrigger);
        }
    }

    /// <summary>A new step is celebrated, and each of the two ways to lose them all is explained once.</summary>
    private void TellOfBoost()
    {
        // This is the object that UpdateBoostState makes the current one at the end, so the flags
        // set on it below are not lost.
        var boost = Model.GetLatestBoostState();
        if (Model.HasBoostIncremented() && Model.MustDisplayBoostIncrement)
        {
            Model.MustDisplayBoostIncrement = false;
            _boostGauge.PlayBarVfx();
        }
        else if (Model.HasBoostLapsed() && !boost.BreedingOddsBoostFirstTimeOverSeen)
        {
            boost.BreedingOddsBoostFirstTimeOverSeen = true;
            TellOfLostBoost("popup_breedery_boost_lost_time_description", byTime: true);
        }
        else if (Model.HasBoostStateChanged() && boost is { BreedingOddsBoost: 0, BreedingOddsBoostFirstHighestRaritySeen: false })
        {
            // A change that is no rise and ends at 0, say from 3 steps to 0, is put down to the
            // highest rarity, unless the branch for the elapsed time has taken it first.
            boost.BreedingOddsBoostFirstHighestRaritySeen = true;
            TellOfLostBoost("popup_breedery_boost_lost_max_description", byTime: false);
        }

        // This has to come last, since the tests above compare the latest state with the current
        // one. Afterwards both are the same, so a rise or loss isn't told again at the next visit.
        Model.UpdateBoostState();
    }

    private void UpdateState()
    {
        // The first match wins, so an upgrade outranks a breeding pair. In the tutorial a finished
        // pair still counts as Breeding, which keeps the speed-up on the screen. Two dragons that
        // don't match leave the state at Idle.
        var state = BuildingUtil.IsBuildingUpgrading(BuildingType.Breedery) ? BreederyState.Upgrading
            : Spot.InProgress ? Spot.IsDone && !IsInTutorial ? BreederyState.ReadyToCollect : BreederyState.Breeding
            : _pair != null ? BreederyState.ReadyToBreed
            : BreederyState.Idle;
        // Picking the first parent keeps the state at Idle and yet changes the view, so the state
        // is forced even when it is the same.
        Model.BreedingStateMachine!.SetState((int)state, force: true);
    }

    /// <summary>The gauge comes before the odds, because it lets a boost lapse.</summary>
    private void OnStateChanged()
    {
        // True during an upgrade too. The cards then still take taps, and OnDragonSelected answers
        // them with the offer to hurry the upgrade.
        var isChoosing = Model.IsBreederyNotCurrentlyBreeding();
        _animator.SetBool(nameof(BreederyState.Breeding), State == BreederyState.Breeding);
        _animator.SetBool(nameof(BreederyState.ReadyToCollect), State == BreederyState.ReadyToCollect);
        _placeA.Show(DragonA, State, isNext: DragonA == null, isChoosing ? OnDragonSelected : null);
        // The second place is marked only once the first is filled, so at most one of them shows
        // the effect.
        _placeB.Show(DragonB, State, isNext: DragonA != null && DragonB == null, isChoosing ? OnDragonSelected : null);
        SetBars(isChoosing);
        SetButton();
        ShowBreedTimer();
        _boostGauge.SetupBoostGauge(showInfoButton: true, showTimer: isChoosing);
        GetPossibleOffsprings(isChoosing ? _previewRow : _previewGrid);
        _dragonSelection.GameObject.Active = isChoosing;
        if (isChoosing)
        {
            RefreshDragonSelection();
        }
        else
        {
            // The hidden list forgets its order, so the next choice starts from the plain sorting.
            _row.Clear();
        }
    }

    private void SetBars(bool isChoosing)
    {
        var bars = ApplicationFacade.GetEventBus<NavigationEventBus>();
        bars.SetTopBarLayout.Invoke(ZazAvadadTopBar.Layout.AllBasic);
        bars.SetBottomBarLayout.Invoke(
            isChoosing ? ButtonLayout.FullContextualLayout : ButtonLayout.SimpleContextualLayout,
            EnergiesLayout.None,
            State == BreederyState.Upgrading ? OthersLayout.ProgressBar : OthersLayout.None);
        bars.RefreshContextualButton.Invoke(
            BuildingUtil.GenerateButtonAttributes(BuildingType.Breedery, BreedingView.ValidateCanUpgrade) with { OnClickSortAction = OnSortingChanged });
    }

    private void SetButton()
    {
        // The last pair is offered only while both places are empty, so it can't replace a choice
        // already begun. During an upgrade the button stays visible but can't be pressed.
        _retryButton.GameObject.Active = DragonA == null && DragonB == null && Spot.LastDragonsAvailable;
        _retryButton.Interactable = State != BreederyState.Upgrading;
        _mainButton.GameObject.Active = State is BreederyState.ReadyToBreed or BreederyState.ReadyToCollect;
        // UpdateState picks ReadyToBreed only with a pair, so there is a cost to read. In states
        // without the main button the text doesn't matter.
        _mainText.Text = State == BreederyState.ReadyToBreed ? Numbers.Fill(GetLocalizedValue("breed_pair_cost_btn"), _pair!.Cost) : GetLocalizedValue("popup_collect_btn");
        _mainButton.Interactable = !Model.IsInVideoSpeedupFlow;
        _speedUp.GameObject.Active = false;
        if (State == BreederyState.Breeding)
        {
            _speedUp.Show(PlacementCategory.BreederySpeedup, BreedingController.GetSpeedUpCost(Spot), Spot.TimeLeft);
        }

        // Stands after Show, so that nothing Show does to the buttons can undo the lock during a
        // video.
        if (Model.IsInVideoSpeedupFlow)
        {
            _speedUp.Interactable = false;
        }
    }

    private void ShowBreedTimer()
    {
        // The old update has to stop before the state is looked at: RefreshOdds relies on a pair,
        // which may be gone by now.
        _progressUpdate?.Dispose();
        (_totalTime.GameObject.Active, _progress.GameObject.Active) = (false, State == BreederyState.Breeding);
        _range.Active = State is not (BreederyState.ReadyToBreed or BreederyState.Breeding or BreederyState.ReadyToCollect);
        if (State == BreederyState.ReadyToBreed)
        {
            // The lesson ends the first wait at once, so its pair leaves no gap in the team.
            _totalTime.ShowTime(_pair!.GetSeconds(BreedingCandidates.Breedery!), IsInTutorial ? GetLocalizedValue("breed_pair_rests") : TellOfRest(DragonA!, DragonB!));
            // It needn't run at once, because OnStateChanged draws the odds right after this
            // method.
            _progressUpdate = new RuntimeHook.TimedEvent(RefreshOdds, 1, firstInvoke: false);
        }
        else if (State == BreederyState.Breeding)
        {
            ShowProgress();
            if (IsInTutorial)
            {
                // Shows the full time and starts no update, so the clock stands still.
                _timer.ShowTime(Spot.GetTotalTime() * TimeModel.MsToSeconds, GetLocalizedValue("breed_wait_time_amt"));
                return;
            }

            _timer.SetTime(Spot.TimeLeft * TimeModel.MsToSeconds, UpdateProgress);
            _progressUpdate = new RuntimeHook.TimedEvent(UpdateProgress, 1, firstInvoke: false);
        }
    }

    /// <summary>
    /// Once the pair is done, the refresh leads to ShowBreedTimer, which disposes the update that
    /// calls this method, so the calls end by themselves.
    /// </summary>
    private void UpdateProgress()
    {
        ShowProgress();
        if (Spot.IsDone)
        {
            RefreshView();
        }
    }

    private void ShowProgress()
    {
        // With 30 of 120 seconds left this gives 1 - 0.25 = 0.75. A total of 0 is raised to 1 to
        // avoid dividing by zero, and the clamp covers a time left that is negative or longer than
        // the total.
        var progress = IsInTutorial ? 0 : Math.Clamp(1 - ((float)Spot.TimeLeft / Math.Max(Spot.GetTotalTime(), 1)), 0, 1);
        _progress.SetProgress(progress);
        // The egg grows from half to full size; a progress of 0.75 gives a scale of 0.875.
        _growingEgg.LocalScale = new Vector3(new Vector2(float.Lerp(SmallestEgg, 1, progress)), 1);
        _speedUp.Refresh(BreedingController.GetSpeedUpCost(Spot), Spot.TimeLeft);
    }

    private void GetPossibleOffsprings(ScrollView list)
    {
        _noPreview.Active = _pair == null;
        // The first match wins. Two dragons that don't match are handled before a single one,
        // because the test for a single one would accept them as well.
        _previewCaption.Text = State == BreederyState.Upgrading ? GetLocalizedValue("popup_upgrade_breedery_rests")
            : _pair != null
            ? Numbers.Fill(GetLocalizedValue("breed_possible_results_subtitle"), LocalizationUtils.GetDragonName(DragonA!.Id), LocalizationUtils.GetDragonName(DragonB!.Id))
            : Spot.Occupied ? GetLocalizedValue("breed_no_match_subtitle")
            : (DragonA ?? DragonB) is { } chosen ? Numbers.Fill(
                GetLocalizedValue(BreedingCandidates.HasPartner(chosen) ? "breed_select_partner_subtitle" : "breed_no_partner_subtitle"), LocalizationUtils.GetDragonName(chosen.Id))
            : GetLocalizedValue("breed_select_dragons_subtitle");
        ShowPreview(list, _pair == null ? [] : OffspringOdds.Of(_pair, Model));
    }

    /// <summary>The boost or a live event may end while the player makes up his mind.</summary>
    private void RefreshOdds() => ShowPreview(_previewRow, OffspringOdds.Of(_pair!, Model));

    /// <summary>
    /// The list may be null only when there are no odds, as in Close; then no card is placed and
    /// both lists are hidden.
    /// </summary>
    private void ShowPreview(ScrollView? list, List<OffspringOdds> odds)
    {
        // The timed update calls this again and again. Without the early return each call would
        // rebuild the cards and throw the player's scrolling back to the start.
        if (list == _preview.List && odds.SequenceEqual(_preview.Odds))
        {
            return;
        }

        _preview = (list, odds);
        (_previewCards ??= new LocalDragonCardPool()).ReleaseAll();
        (_previewRow.GameObject.Active, _previewGrid.GameObject.Active) = (list == _previewRow, list == _previewGrid);
        odds.ForEach(child => CreateCardPreview(child, list!.Content));
        FillGrid(odds.Count);
        (_previewRow.HorizontalNormalizedPosition, _previewGrid.VerticalNormalizedPosition) = (0, 1);
    }

    /// <summary>While the pair nests there is room for two rows, which a few babies fill as well as many.</summary>
    private void FillGrid(int babies)
    {
        var grid = _previewGrid.Content.GetComponent<Grid>()!;
        // Up to 6 babies fit into two rows of 3, and from 7 on there are 5 columns. The cards
        // shrink earlier, from 4 on: 3 babies stand large in one row, 4 to 6 small in two.
        grid.Columns = babies > 2 * FewInRow ? ManyInRow : FewInRow;
        grid.Transform.LocalScale = new Vector3(new Vector2(babies > FewInRow ? SmallCard : LargeCard), 1);
    }

    private void CreateCardPreview(OffspringOdds child, RectTransform list)
    {
        var card = CardAnchors.Place(_previewCards!.Get(), list);
        card.ShowDragonBasics(child.Kind);
        card.ShowDragonBreedingOdds(child.Total, child.Bonus, child.IsPromo);
        card.StarTiers.ShowWithMaxTier(child.Kind);
        card.GetOrCreateInspector().ReadyInspection(child.Kind, child.Bonus > 0 ? ExplainBonus : DragonTooltips.Show);

        // Uses the captured child rather than the inspected object, as only the child knows the
        // bonus of this card.
        void ExplainBonus(IInspectable kind) => DragonTooltips.ShowMaxed(child.Kind, Numbers.Fill(GetLocalizedValue("breed_odds_bonus"), Numbers.Percent(child.Bonus)));
    }

    private void RefreshDragonSelection()
    {
        // Dragons that were listed before keep their order, and new ones get the highest number
        // and follow in sorted order, since OrderBy is stable. With a, b, c remembered and c, d, a
        // found, the list becomes a, c, d. The ids must be unique, or building the dictionary
        // throws.
        var places = _row.Index().ToDictionary(static entry => entry.Item, static entry => entry.Index);
        var candidates = BreedingCandidates.Find(DragonA ?? DragonB, _currentSortStrategy)
            .OrderBy(entry => places.GetValueOrDefault(GetId(entry), int.MaxValue)).ToList();
        _row = candidates.ConvertAll(GetId);
        _dragonSelection.StartReplacingContent();
        foreach (var entry in candidates)
        {
            var button = entry.PlayerDragon is { } dragon ? _dragonSelection.AddDragon(dragon, updateCount: false) : _dragonSelection.AddDragon(entry.Dragon!, updateCount: false);
            button.OnButtonSet = OnDragonButtonSet;
        }

        _dragonSelection.StopReplacingContent();
        _noDragonText.Active = candidates.Count == 0;

        // The uid keeps two owned dragons of one kind apart; a kind that isn't owned has only its
        // own id.
        static string GetId(GameDragonData entry) => entry.PlayerDragon?.Uid ?? entry.Dragon!.Id!;
    }

    /// <summary>
    /// Taps in the list and on the two places both end here. Obstacles that only a message can
    /// answer are tested before missing training, which the player can make up for in a popup and
    /// then have the dragon assigned.
    /// </summary>
    private void OnDragonSelected(string uid, DragonCardUI card)
    {
        var dragon = Find(uid);
        if (State == BreederyState.Upgrading)
        {
            OnPressedWhileUpgradeRunning();
        }
        else if (!BreedingCandidates.DragonCanBeBred(dragon, out var message))
        {
            Notifications.Show(message);
        }
        else if (!Player.DragonCanBeBred(dragon))
        {
            TrainingRequiredPopupHandler.Show(dragon).Then(() => Assign(uid));
        }
        else
        {
            Assign(uid);
        }
    }

    private void Assign(string uid)
    {
        // The answer to the training popup may come after Close, and a dragon set then would stay
        // on a spot that was just emptied.
        if (State == BreederyState.Null)
        {
            return;
        }

        // The list offers partners for this dragon. Adding a second parent leaves it the same, so
        // order and scrolling stay; choosing the first one or taking it away changes it, and the
        // list starts anew.
        var suited = DragonA ?? DragonB;
        AudioPlayer.PlayOnce(_selectSound);
        Events.SetDragonToBreedingSpot.Invoke(SpotId, uid);
        var suitsAnother = (DragonA ?? DragonB) != suited;
        if (suitsAnother)
        {
            _row.Clear();
            // Has to be said before the refresh, which replaces the content of the list; the
            // scroll is reset after it, when the new content is there.
            _dragonSelection.LetStayingMove();
        }

        RefreshView();
        if (suitsAnother)
        {
            _dragonSelection.ResetScroll();
        }
    }

    private void OnSortingChanged()
    {
        _currentSortStrategy = Next(_currentSortStrategy, BreedingCandidates.AllowedSortings);
        Notifications.Show($"{GetLocalizedValue("nur_ros_sort_label")} {LocalizationUtils.GetSortStrategyName(_currentSortStrategy)}");
        // The remembered places would otherwise outrank the new sorting. Nothing but the list
        // depends on it, so the rest of the view isn't refreshed.
        _row.Clear();
        RefreshDragonSelection();
        _dragonSelection.ShowNewOrder();
    }
}
