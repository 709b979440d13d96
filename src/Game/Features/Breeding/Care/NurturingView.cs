/*
 * Runs the page for one dragon and decides whether the player sees the main page, the choice of
 * teachers, or the show of a result. Requests go out over NurturingEventBus and answers come back
 * as events, so no method here waits for a result. Gaining focus connects the handlers and losing
 * it cuts them. SequenceStarted begins a show, SequenceComplete opens a popup or resets the page,
 * and ResetView makes the page usable again. Until then IsLocked makes InitializeUi refuse to
 * redraw. The dragon and the mode are kept in NurturingModel, so a choice of teachers can outlast
 * a visit to another view.
 */
using System.Collections;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;
using Zodireru.Navigation;
using static Kelvar.ZazAvadadBottomBar;
using static OmbrelNet.Localization.LocalizationManager;

namespace Kelvar;

/// <summary>The screen on which one dragon is petted, learns from others that are released, and is trained.</summary>
public sealed partial class NurturingView : NavigationView, IShow
{
    /// <summary>
    /// The stage, the animation view and the panel add their connections here too, so one Dispose
    /// cuts all of them together.
    /// </summary>
    private readonly BusConnections _connections = new();
    /// <summary>
    /// The train button invokes this instead of OnRankUpPressed, so that quick repeated presses
    /// don't each get through.
    /// </summary>
    private readonly ThrottledBusEvent _throttledRankUp = new(1);

    [Authored] private NurturingStage _stage;
    [Authored] private DragonInfoPanel _dragonInfo;
    [Authored] private NurturingInteraction _interaction;
    [Authored] private NurturingAnimView _animView;

    /// <summary>Takes every touch while the screen is locked.</summary>
    [Authored] private GameObject _inputBlocker;

    /// <summary>Says during a show that the player knows that a tap shortens it.</summary>
    [Authored] private GameObject _hurryHint;

    /// <summary>
    /// Level and energy as they were at the last ResetView, before a lesson or training could raise
    /// them. CheckForPlayerLevelUp compares against them.
    /// </summary>
    private int _oldPlayerLevel;
    private int _oldEnergy;
    /// <summary>
    /// True from SequenceStarted until ResetView, and so also while the popup with the result is
    /// open.
    /// </summary>
    private bool _isCelebrating;

    /// <summary>In this visit.</summary>
    private bool _hasSeenGrowth;

    public override bool AdmitsUnasked => !IsLocked;

    /// <summary>
    /// Narrower than IsLocked: a held LockUi, with the answer still to come, doesn't count.
    /// </summary>
    public bool IsOnlyWatched => _isCelebrating;

    /// <inheritdoc cref="NurturingStage.Figure"/>
    public Puppet? Figure => _stage.Figure;

    /// <summary>Who has taught or trained one dragon knows how the others grow.</summary>
    public bool IsDecided => Model.SeenWithStar.Contains(Model.LevelUpInformation.RankedUp);

    /// <summary>For a battle's sake a dragon has grown here, and nobody is left to teach it more.</summary>
    private bool IsDoneForBattle => _hasSeenGrowth && (ComingBattle.IsBeingPrepared || Model.IsForBattle) && !_dragonInfo.IsAnybodyFree;

    /// <summary>From a press until its answer has been shown.</summary>
    private bool IsLocked => Events.LockUi.IsHeld || _isCelebrating;

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    private static NurturingModel Model => ApplicationFacade.GetModel<NurturingModel>();

    /// <summary>
    /// CurrentPlayerDragonData has to be set before the view gains focus, because OnGainFocus
    /// already reads it. After NurturingModel.Clear it is null, and handlers that use it would
    /// throw.
    /// </summary>
    private static PlayerDragonData Dragon => Model.CurrentPlayerDragonData!;

    /// <summary>The player had it, and has released it on another device meanwhile. One that is still to be won has no level.</summary>
    private static bool HasGone => Dragon.Level > 0 && !Player.Dragons.ContainsKey(Dragon.Uid);

    /// <summary>Until those that are chosen have gone. Their pupil may be at the end of its way by then.</summary>
    private static bool IsChoosing => Model.CurrentMode == NurturingViewMode.LevelUp
        && Model.ConsumedDragons.TrueForAll(static chosen => Player.Dragons.ContainsKey(chosen.DragonUid));

    private static NurturingEventBus Events => ApplicationFacade.GetEventBus<NurturingEventBus>();

    private static NavigationEventBus NavigationEvents => ApplicationFacade.GetEventBus<NavigationEventBus>();

    private static TutorialsEventBus Tutorials => ApplicationFacade.GetEventBus<TutorialsEventBus>();

    private static KelvarNavigationManager Navigation => ApplicationFacade.GetManager<KelvarNavigationManager>();

    public override IEnumerator OnEnterView()
    {
        Navigation.Model.NurturingScene?.SetActive(true);
        // The tutorial and the navigation hear of the view only after this, when the handlers are
        // connected and the page is filled.
        yield return OnGainFocus();
        Tutorials.EnterView.Invoke(TutorialView.Nurture);
        NavigationEvents.ViewLoaded.Invoke(GetType());
    }

    public override IEnumerator OnGainFocus()
    {
        RegisterEvents();
        // An empty choice counts as one to resume, since TrueForAll holds for an empty list. If
        // one of the chosen has left the roster, or a show was cut off, the page starts anew.
        if (IsChoosing && !_isCelebrating)
        {
            ResumeSelection();
        }
        else
        {
            ResetView();
        }

        // Comes after both branches, because InitializeUi may have replaced the record, and
        // whether it is ready to train decides the feature.
        NurturingUtils.TrackFeature(Dragon);
        ApplicationFacade.GetEventBus<AudioEventBus>().ResumeSfxLoop.Invoke();
        yield break;
    }

    /// <summary>
    /// Unlike OnGainFocus, this doesn't keep a choice under way: the mode goes back to Main.
    /// </summary>
    public override void OnTopView() => ResetView();

    public override IEnumerator OnLoseFocus()
    {
        // Cut first, so that events raised while the animations and the panel are cleared no
        // longer reach this view.
        _connections.Dispose();
        _animView.ResetAnimations();
        _dragonInfo.Clear();
        ApplicationFacade.GetEventBus<AudioEventBus>().StopSfxLoop.Invoke();
        yield break;
    }

    public override IEnumerator OnLeaveView()
    {
        yield return OnLoseFocus();
        _stage.ClearCurrentDragon();
        Navigation.Model.NurturingScene?.SetActive(false);
        Events.LeaveNurturing.Invoke();
    }

    public override void OnGameCloses() => Events.LeaveNurturing.Invoke();

    public override void OnOcclusionStateChanged(bool occluded)
    {
        // The 3D scene is an object apart from this view, so it has to be switched along with it.
        Navigation.Model.NurturingScene?.SetActive(!occluded);
        base.OnOcclusionStateChanged(occluded);
    }

    public override void OnBackOut()
    {
        // A press while locked is dropped, not kept for later. Otherwise the first press closes
        // the choice of teachers and only the next one leaves.
        if (IsLocked)
        {
            return;
        }

        if (Model.CurrentMode == NurturingViewMode.LevelUp)
        {
            SetMode(NurturingViewMode.Main);
        }
        else
        {
            Leave();
        }
    }

    protected override void OnDestroyed() => _connections.Dispose();

    /// <summary>Teachers leave for good, and a newcomer needs all his dragons in the battles of the first lesson.</summary>
    private static bool NeedsAllDragons() => ApplicationFacade.GetModel<TutorialsModel>().IsInBasicTutorial();

    /// <summary>To the other dragons, or back to the battle for whose sake the player has come.</summary>
    private static void Leave()
    {
        // Asked before IsForBattle, so that where both hold this view is merely removed.
        // ReturnToBattle is for a battle whose screen had to go.
        if (ComingBattle.IsBeingPrepared)
        {
            Navigation.RemoveView<NurturingView>();
        }
        else if (Model.IsForBattle)
        {
            ApplicationFacade.GetEventBus<ExplorationEventBus>().ReturnToBattle.Invoke();
        }
        else
        {
            Navigation.AddView<BookOfDragonsView>();
        }
    }

    /// <summary>Where the cross leads too.</summary>
    private static void GoOn() => Navigation.Model.GetView<ZazAvadadBottomBar>()?.OnBack();

    private static void GoHome() => Navigation.LoadMenuViewsWith<HomeView>(true);

    private static void OnMaxSelectionReached() => ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().Show(
        Numbers.Fill(GetLocalizedValue("nur_leveling_dragons_already_selected_float"), OrvaneConfig.LoadedConfig?.NurturingConfig?.ReleasingDragonsMaxCount));

    private void RegisterEvents()
    {
        // Empties the set for reuse, so that gaining focus twice in a row doesn't connect a
        // handler twice.
        _connections.Dispose();
        _connections.Connect(Events.DragonUpdated, InitializeUi);
        _connections.Connect(ApplicationFacade.GetEventBus<ApplicationEventBus>().PlayerGameUpdated, InitializeUi);
        _connections.Connect(Events.SequenceStarted, OnSequenceStarted);
        _connections.Connect(Events.SequenceComplete, OnSequenceComplete);
        _connections.Connect(Events.MaxSelectionReached, OnMaxSelectionReached);
        _connections.Connect(Events.LockUi, OnLockUi);
        _connections.Connect(_throttledRankUp, OnRankUpPressed);
        _stage.RegisterEvents(_connections);
        _animView.RegisterEvents(_connections);
        _dragonInfo.RegisterEvents(_connections);
    }

    private void OnLockUi(bool isLocked)
    {
        _inputBlocker.Active = isLocked;
        // When the lock opens, this catches up on updates that were refused meanwhile. During a
        // show it still does nothing, for _isCelebrating keeps IsLocked true.
        InitializeUi();
    }

    private void ResetView()
    {
        // Gives back what OnSequenceStarted held on the top bar, also when a show was cut off
        // before SequenceComplete.
        LeasedSwitch.LetGo(this);
        // Follows LockUi instead of simply going off, since an answer may still be awaited.
        _inputBlocker.Active = Events.LockUi.IsHeld;
        // Has to precede InitializeUi, which returns at once while _isCelebrating is true.
        _isCelebrating = _hurryHint.Active = false;
        _interaction.Enabled = true;
        (_oldPlayerLevel, _oldEnergy) = (Player.GetCurrentLevel(), Player.GetResourceAmount(ResourceType.PuzzleEnergy));
        Model.ResetLevelUpInfo();
        _animView.ResetAnimations();
        _dragonInfo.RevealDragonSelection();
        NavigationEvents.SetTopBarLayout.Invoke(ZazAvadadTopBar.Layout.AllBasic);
        InitializeUi();
        // InitializeUi has drawn the buttons for the old mode. This draws them again for Main,
        // from the renewed record, and closes the selection.
        SetMode(NurturingViewMode.Main);
    }

    /// <summary>Who was in the shop meanwhile, for the fish that it takes, finds his choice as he left it.</summary>
    private void ResumeSelection()
    {
        _inputBlocker.Active = Events.LockUi.IsHeld;
        NavigationEvents.SetTopBarLayout.Invoke(ZazAvadadTopBar.Layout.AllBasic);
        // Called directly as well, because InitializeUi returns early while LockUi is held, and
        // the bottom bar would keep the buttons of the other view.
        SetButtonContext();
        InitializeUi();
    }

    /// <summary>What an answer brings is not shown before its sequence.</summary>
    private void InitializeUi()
    {
        if (IsLocked)
        {
            return;
        }

        if (HasGone)
        {
            Leave();
            return;
        }

        // An update may bring a new record for the same Uid, so it is fetched again. A dragon
        // still to be won isn't in the roster and keeps the record it has.
        Model.CurrentPlayerDragonData = Player.Dragons.PlayerDragons.GetValueOrDefault(Dragon.Uid) ?? Dragon;
        _stage.Show(Dragon);
        SetButtonContext();
        _dragonInfo.Setup(Dragon);
    }

    private void SetMode(NurturingViewMode mode)
    {
        // Stored first, because SetButtonContext reads the mode from the model.
        Model.CurrentMode = mode;
        SetButtonContext();
        (mode == NurturingViewMode.LevelUp ? Events.OpenSelection : Events.CloseSelection).Invoke();
    }

    private void SetButtonContext()
    {
        var isSelecting = Model.CurrentMode == NurturingViewMode.LevelUp;
        var layout = isSelecting ? ButtonLayout.FullContextualLayout
            : Dragon.Data!.Species.CanBeTrained() ? ButtonLayout.SimpleContextualLayout
            : ButtonLayout.SimpleCloseLayout;
        NavigationEvents.SetBottomBarLayout.Invoke(layout, EnergiesLayout.None, OthersLayout.None);
        NavigationEvents.RefreshContextualButton.Invoke(isSelecting ? GenerateLevelUpButtonAttributes() : GenerateStartButtonAttributes());
    }

    /// <summary>
    /// The first case that fits wins. A dragon outside the roster gets an explanation about trust,
    /// and one that is ready trains even during the basic tutorial. Only then may the button say
    /// continue, and a lesson is what remains.
    /// </summary>
    private ContextualButtonAttributes GenerateStartButtonAttributes()
    {
        var (train, color) = (GetLocalizedValue("nur_train_train_btn"), NurturingUtils.GetButtonColor(Dragon));
        // The price is left empty, so the train button shows its plain label or the scales that
        // are missing: with 3 of 10 it ends in 3/10.
        return !Player.Dragons.ContainsKey(Dragon.Uid) ? new(true, train, () => NotEnoughTrustPopupHandler.Show(Dragon), null, Swatches.Buttons.GetDefault(), false)
            : Dragon.IsReadyToTrain ? new(true, NurturingUtils.GetTrainText(Dragon, price: ""), _throttledRankUp.Invoke, null, color, false)
            : NeedsAllDragons() || IsDoneForBattle ? new(true, GetLocalizedValue("popup_continue_btn"), GoOn, null, Swatches.Buttons.GetConfirmActive(), false)
            : new(Dragon.CanReleaseDragons, NurturingUtils.GetLessonText(Dragon), OnTeachPressed, null, _dragonInfo.IsAnybodyFree ? color : Swatches.Buttons.GetDefault(), false, "nur_nothing_to_teach");
    }

    /// <summary>The panel writes the price on it. Sheep may be chosen already, and nobody sends them away with a double click on the button that has led here.</summary>
    private ContextualButtonAttributes GenerateLevelUpButtonAttributes() =>
        new(false, NurturingUtils.GetLessonText(Dragon), OnLevelUpPressed, _dragonInfo.OnSortSelection, NurturingUtils.GetButtonColor(Dragon), false, _dragonInfo.WhyNoTeacher)
        {
            SecondsToLook = 0.5,
        };

    private void OnTeachPressed()
    {
        if (_dragonInfo.IsAnybodyFree && BetterPupil.Find(Dragon) is { } better)
        {
            BetterPupil.Ask(Dragon, better).Then(() => Teach(better)).Otherwise(why =>
            {
                // Declining the better pupil goes on with this dragon. After any other hindrance
                // the page stays as it is.
                if (why == Hindrance.Declined)
                {
                    OpenSelection();
                }
            });
        }
        else
        {
            OpenSelection();
        }
    }

    private void Teach(PlayerDragonData dragon)
    {
        // Set before InitializeUi, so that stage and panel show the new pupil by the time the
        // selection opens.
        Model.CurrentPlayerDragonData = dragon;
        InitializeUi();
        OpenSelection();
    }

    private void OpenSelection()
    {
        SetMode(NurturingViewMode.LevelUp);
        Tutorials.HardCodedTrigger.Invoke(TutorialsModel.TutorialStepSelectDragon1);
    }

    private void OnLevelUpPressed()
    {
        if (!IsLocked)
        {
            // Dragon and list are read when the question is answered, not at the press. The
            // model's own list goes out, not a copy.
            _dragonInfo.AskAboutSpareTeachers().Then(static () => Events.ReleaseDragons.Invoke(Dragon.Uid, Model.ConsumedDragons));
        }
    }

    private void OnRankUpPressed()
    {
        if (IsLocked)
        {
            return;
        }

        if (ApplicationFacade.GetModel<TutorialsModel>().IsAtStep(TutorialsModel.BasicTutorialId, TutorialsModel.TutorialStepTapTrain1))
        {
            // This tutorial step trains at once, without the popup. Otherwise the popup only
            // receives the dragon, and nothing is requested from here.
            Events.RankUpDragon.Invoke(Dragon.Uid, new());
            return;
        }

        Navigation.ShowPopup<TrainPopupHandler>(out var popup);
        popup.CurrentDragonData = Dragon;
    }

    private void OnSequenceStarted()
    {
        // Needs LevelUpInformation to be filled before SequenceStarted. Lessons and trainings
        // count apart: who has seen only a lesson gets no hint at his first training.
        _hurryHint.Active = IsDecided;
        (_isCelebrating, _interaction.Enabled) = (true, false);
        NavigationEvents.EnableTopBannerNotifications.HoldBy(this);

        // The answer comes before the news of a new level, whose gifts would already count.
        NavigationEvents.SetTopBarResourcesLocked.HoldBy(this);
        _dragonInfo.HideDragonSelection();
        NavigationEvents.SetTopBarLayout.Invoke(ZazAvadadTopBar.Layout.None);
        NavigationEvents.SetBottomBarLayout.Invoke(ButtonLayout.None, EnergiesLayout.None, OthersLayout.None);
    }

    private void OnSequenceComplete()
    {
        // Frees the top bar for what follows, while _isCelebrating still locks the page behind the
        // popup.
        LeasedSwitch.LetGo(this);
        _hasSeenGrowth = true;
        // Has to happen before ResetView, which clears LevelUpInformation.
        Model.SeenWithStar.Add(Model.LevelUpInformation.RankedUp);
        _hurryHint.Active = false;
        if (Model.LevelUpInformation.RankedUp)
        {
            Navigation.ShowPopup<RankUpPopupHandler>(out var popup);
            popup.PlayerDragonData = Dragon;
            // Hung on Finally, because CheckForPlayerLevelUp calls the ResetView that ends the
            // lock, however the popup was answered.
            popup.Question.Finally(CheckForPlayerLevelUp);
        }
        else if (Model.IsLevelUpInfoSet())
        {
            Navigation.ShowPopup<LevelUpPopupHandler>(out var popup);
            popup.PlayerDragonData = Dragon;
            popup.Question.Finally(CheckForPlayerLevelUp);
        }
        else
        {
            // Comes first, because it renews the record from which the notice is worded.
            ResetView();
            TellWhatWasLearned();
        }
    }

    /// <summary>No popup follows to tell what has come of it. Who had nothing left to learn was there for his ability.</summary>
    private static void TellWhatWasLearned()
    {
        // At the top with the best ability nothing is told, and at the top without it only that
        // the ability was missed. Below the top, FakeLevel 7 gives progress towards level 8, plus
        // the line on the ability unless that is at its best.
        var isAtTop = Dragon.IsAtMaxLevel || Dragon.IsReadyToTrain;
        if (!(isAtTop && Dragon.IsAtMaxAbilityRank) && !ApplicationFacade.GetModel<TutorialsModel>().IsInBasicTutorial())
        {
            var ability = Dragon.IsAtMaxAbilityRank ? "" : $"\n{GetLocalizedValue("nur_ability_missed")}";
            ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().Show(isAtTop
                ? GetLocalizedValue("nur_ability_missed")
                : $"{NurturingUtils.TellProgress(Dragon.FakeLevel + 1)}.{ability}");
        }
    }

    /// <summary>The screen is usable again before the popups that follow, so that nothing hangs on how they are closed.</summary>
    private void CheckForPlayerLevelUp()
    {
        // Copied out first, because ResetView overwrites both old values with the current ones.
        var (oldLevel, oldEnergy, level) = (_oldPlayerLevel, _oldEnergy, Player.GetCurrentLevel());
        ResetView();
        if (level <= oldLevel)
        {
            ShowNewOffers();
            return;
        }

        var payload = PlayerLevelUpPopupHandler.GetLevelUpPayload(level, oldLevel, oldEnergy);
        // A new building draws the player home, but not away from a battle that he is preparing
        // for.
        payload.LeadsHome = payload.UnlockedBuildings.Count > 0 && !Model.IsForBattle && !ComingBattle.IsBeingPrepared;
        PlayerLevelUpPopupHandler.ShowPopup(payload, fromBattle: false).Then(payload.LeadsHome ? GoHome : ShowNewOffers);

        // The tutorial's exit steps are triggered from the callback of the offers, not right away,
        // and without asking which of the three is due.
        static void ShowNewOffers() => ApplicationFacade.GetEventBus<ShopEventBus>().ConsumeAndShowNewOffers.Invoke(static () =>
            Array.ForEach([TutorialsModel.TutorialStepTapExitNurture1, TutorialsModel.TutorialStepTapExitNurture2, TutorialsModel.TutorialStepTapExitNurture3], Tutorials.HardCodedTrigger.Invoke));
    }
}
