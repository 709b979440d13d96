/*
 * Moves the player through a tutorial step by step. Events from the buses are compared with the
 * activation and end triggers of the current step, and a match leads to
 * ActivateCurrentTutorialStep or EndCurrentTutorialStep. TutorialsModel holds which step is
 * current; this class only keeps what concerns the waiting, such as the step on the shield, the
 * overlay flag and the idle time. Update looks each frame for what no event announces. No step is
 * activated before the server's tutorial states have arrived, and progress is reported back with
 * retries.
 */
using System.Collections;
using System.Globalization;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Navigation;
using OmbrelNet.Authentication;
using OmbrelNet.Framework;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>
/// Runs the tutorials: begins the current step when its trigger happens anywhere in the game, shows it, ends it and tells the server.
/// The other features only announce what they do, on the tutorials' bus.
/// </summary>
public sealed class TutorialsController : IController
{
    /// <summary>
    /// Seconds that a step with a Delay trigger lasts when its parameter is missing or isn't a
    /// number.
    /// </summary>
    private const float UsualDelay = 0.5f;

    /// <summary>Seconds after which nothing that a step waits for can still be on its way.</summary>
    private const float Patience = 20;

    /// <summary>The same once the player has read that something has failed. A new try that takes longer shows that it is under way.</summary>
    private const float PatienceAfterFailure = 2;

    private readonly TutorialsEventBus _tutorialsEventBus = ApplicationFacade.GetEventBus<TutorialsEventBus>();
    private readonly TutorialsModel _tutorialsModel = ApplicationFacade.GetModel<TutorialsModel>();
    /// <summary>
    /// Only needed for its Disconnected event. Where it is null, a lost connection doesn't hide the
    /// overlay.
    /// </summary>
    private readonly Bootstrap? _bootstrap = ApplicationFacade.GetService<Bootstrap>();
    /// <summary>
    /// The connections that are only needed while a tutorial runs or is due.
    /// DisconnectTutorialEvents drops them together, and ConnectTutorialEvents fills the same
    /// object again.
    /// </summary>
    private readonly BusConnections _stepHandlers = new();
    private readonly TutorialShield _shield = new();
    private readonly TutorialAdvice _advice = new();
    /// <summary>
    /// Keeps ConnectTutorialEvents from connecting the handlers twice, which would run them twice
    /// for one event.
    /// </summary>
    private bool _eventsConnected;
    /// <summary>
    /// Set when the overlay has loaded for a step that can be ended, and cleared when that step
    /// ends. While it is set, a settled screen other than FtueView means that the overlay was
    /// replaced.
    /// </summary>
    private bool _awaitsOverlay;
    /// <summary>
    /// Remembers that an error popup was seen during the present wait, even after the popup is
    /// closed.
    /// </summary>
    private bool _hasFailed;
    /// <summary>
    /// Seconds for which the step has been overdue without a break. A single frame in which it
    /// isn't sets this back to 0.
    /// </summary>
    private float _idleFor;

    /// <summary>
    /// The step handlers are connected at once, so that the request for the states is heard. The
    /// other two connections last until Dispose: they must outlive DisconnectTutorialEvents, or no
    /// later tutorial could connect the handlers again.
    /// </summary>
    public TutorialsController()
    {
        ConnectTutorialEvents();
        _tutorialsEventBus.ActivateTutorialEvents.Connect(ActivateTutorialEvents);
        ApplicationFacade.GetEventBus<LoginEventBus>().PostLoginSuccess.Connect(CatchUp);
    }

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    private static IBackend Backend => ApplicationFacade.GetManager<IBackend>();

    private static KelvarNavigationManager Navigation => ApplicationFacade.GetManager<KelvarNavigationManager>();

    /// <summary>
    /// Read from the model at each use, so it can name another step after a call that ends one.
    /// Code that runs a frame or more later therefore keeps its own step and compares.
    /// </summary>
    private TutorialStepInfo? Step => _tutorialsModel.GetCurrentTutorialStep();

    public void Update()
    {
        // The flag is set when a step should have begun before the states were there. The call
        // sets it again until they are, so this tries once a frame and stops by itself.
        if (_tutorialsModel.TutorialActivateCurrentTutorialStep)
        {
            ActivateCurrentTutorialStep();
        }

        GoBackIfStepIsOverdue();

        // An opponent can also come by ways that don't announce him, such as after a refused request.
        if (_shield.Step is { } waiting && IsOpponentThere(waiting))
        {
            // Compares the shield's step with the model's first, so a step that is over already
            // isn't ended again.
            EndIfCurrent(waiting);
        }

        // Something else has changed the screen, such as a popup's button. The start of the game leads back to the last check point.
        if (_awaitsOverlay && Navigation.Model is { NavigationQueue.Count: 0, CurrentView: not FtueView })
        {
            // Cleared before the restart is scheduled, so that the next frame doesn't schedule
            // another.
            _awaitsOverlay = false;
            RuntimeHook.ExecuteNextFrame(Startup.DoRebootstrap);
        }

        _shield.Update();
        // The advice gets a step only while that step can be ended, and the shield sets HoldsBars
        // only while it can't, so the two don't overwrite each other. Null makes the advice remove
        // its canvas and forget its place.
        _advice.Update(_shield.Step is { LeavesPlayerFree: true } step && _tutorialsModel.CanEndCurrentTutorialStep() ? step : null);
        if (_advice.GivesUpWaiting())
        {
            // GivesUpWaiting is true only when Place is set. It also starts its count anew, so the
            // player is brought back again only after another full absence.
            BringBack(_advice.Place!, Step!.StepView);
        }
    }

    public void Dispose()
    {
        DisconnectTutorialEvents();
        ApplicationFacade.GetEventBus<LoginEventBus>().PostLoginSuccess.Disconnect(CatchUp);
        _tutorialsEventBus.ActivateTutorialEvents.Disconnect(ActivateTutorialEvents);
    }

    /// <summary>The server tells only once that a lesson has become due, and the connection may be lost just then.</summary>
    private void CatchUp()
    {
        // Before the first answer this is left to RequestTutorialStates. While a tutorial is
        // active, the model's own states count.
        if (_tutorialsModel.TutorialStatesObtained && !_tutorialsModel.IsTutorialActive())
        {
            Backend.GetTutorialStates(new GetTutorialStatesRequest { TutorialStatesObtained = true }).AddFulfilled(answer =>
            {
                // Asked a second time because a tutorial may have begun while the request was on
                // its way, and the answer would overwrite its progress.
                if (!_tutorialsModel.IsTutorialActive())
                {
                    // Has to come before the update, because it compares the answer with the
                    // states that the model still holds.
                    KeepDone(answer.TutorialStateList);
                    _tutorialsModel.UpdateTutorialStates(answer.TutorialStateList);
                }
            });
        }
    }

    /// <summary>The report that a lesson is done may have been lost with the connection, and is on its way again.</summary>
    private void KeepDone(List<TutorialState> states)
    {
        // A lesson that the model doesn't know yields null here and keeps the state that the
        // server gave. One that is Done in the model stays Done, whatever the answer says.
        foreach (var state in states.Where(state => _tutorialsModel.TutorialStates.GetValueOrDefault(state.TutorialId)?.OverallState == TutorialOverallState.Done))
        {
            state.OverallState = TutorialOverallState.Done;
        }
    }

    private void ConnectTutorialEvents()
    {
        if (_eventsConnected)
        {
            return;
        }

        var (bus, application) = (_tutorialsEventBus, ApplicationFacade.GetEventBus<ApplicationEventBus>());
        _stepHandlers.Connect(bus.GetTutorialStates, RequestTutorialStates);
        _stepHandlers.Connect(bus.SkipTutorial, SkipTutorial);
        _stepHandlers.Connect(bus.EnterView, OnEnterView);
        _stepHandlers.Connect(bus.LeaveView, OnLeaveView);
        _stepHandlers.Connect(bus.CloseDialog, OnCloseDialog);
        _stepHandlers.Connect(bus.ProcessInput, OnProcessInput);
        _stepHandlers.Connect(bus.AnimationDone, OnAnimationDone);
        _stepHandlers.Connect(bus.GridEvent, OnGridEvent);
        _stepHandlers.Connect(bus.GridAction, OnGridAction);
        _stepHandlers.Connect(bus.HardCodedTrigger, OnHardCodedTrigger);
        _stepHandlers.Connect(bus.IntroductionToThruskAnimationDone, OnThruskIntroductionAnimationDone);
        _stepHandlers.Connect(bus.RequestEndStep, RequestGoToNextTutorialStep);
        _stepHandlers.Connect(bus.FtueViewLoaded, OnFtueViewLoaded);
        _stepHandlers.Connect(application.OpenQuitPopup, OnQuitPopupOpen);
        _stepHandlers.Connect(application.CloseQuitPopup, OnQuitPopupClose);
        // Separate from CatchUp, which listens to the same event for as long as the controller
        // lives. This one only shows the overlay again.
        _stepHandlers.Connect(ApplicationFacade.GetEventBus<LoginEventBus>().PostLoginSuccess, OnPlayerLogin);
        // A plain event that _stepHandlers doesn't hold, so DisconnectTutorialEvents has to take
        // it off by itself.
        _bootstrap?.Disconnected += OnPlayerDisconnect;
        _eventsConnected = true;
    }

    private void DisconnectTutorialEvents()
    {
        _stepHandlers.Dispose();
        _bootstrap?.Disconnected -= OnPlayerDisconnect;
        // Without a step, the next update of the shield hides its canvas and gives the banners
        // their touches back.
        _shield.Step = null;
        _awaitsOverlay = false;
        _eventsConnected = false;
    }

    /// <summary>Lets go of the player. Only a lesson that waits for him somewhere still has to hear where he goes.</summary>
    private void Rest()
    {
        (_shield.Step, _awaitsOverlay) = (null, false);
        // A lesson that is due but not begun needs OnEnterView and the other handlers, as they are
        // what begins it.
        if (!_tutorialsModel.IsTutorialDue())
        {
            DisconnectTutorialEvents();
        }
    }

    /// <summary>
    /// Where the server has refused what the last tap was for, or its answer was lost, nothing comes that the step could begin after. The
    /// start of the game leads back to the last check point, so that the player does it again rather than go on without it.
    /// </summary>
    private void GoBackIfStepIsOverdue()
    {
        // The step is the one the shield holds the player for, but the model doesn't let it end
        // yet, so it is still waiting to begin.
        var isWaiting = Step != null && _shield.Step == Step && !_tutorialsModel.CanEndCurrentTutorialStep();
        // An error popup seen in one frame counts for the rest of the wait. Once the wait is over
        // the flag falls back to false, so the next step starts with the long patience.
        _hasFailed = isWaiting && (_hasFailed || CorePopup.AllOpen.OfType<ErrorPopupHandler>().Any());
        // Time only counts while nothing is moving, open or about to play, since each of these may
        // still bring what the step waits for.
        var isOverdue = isWaiting
            && Navigation.Model is { NavigationQueue.Count: 0, CurrentPopup: null, CurrentView: not (null or RewardSequenceView or BattleView or FtueView or DialogueView) }
            && !Navigation.Model.IsViewLoaded<BattleView>()
            && CorePopup.OpenCount == 0
            && !ApplicationFacade.GetModel<RewardSequenceModel>().SequenceWillPlay;
        // A popup that opens after 19 seconds sets the count to 0, and once it is closed the full
        // 20 have to pass again. After an error popup it is just over 2.
        _idleFor = isOverdue ? _idleFor + FrameTime.DeltaTime : 0;
        if (_idleFor > (_hasFailed ? PatienceAfterFailure : Patience))
        {
            // Without this the restart would be scheduled again in each frame until it happens.
            _idleFor = 0;
            RuntimeHook.ExecuteNextFrame(Startup.DoRebootstrap);
        }
    }

    private void ActivateTutorialEvents()
    {
        // Rest may have dropped the handlers. If they are still connected, this does nothing.
        ConnectTutorialEvents();
        RuntimeHook.ExecuteNextFrame(BeginIfAtHome);
    }

    /// <summary>A player who is in the village already would not enter it, and could do what the tutorial is about to show.</summary>
    private void BeginIfAtHome()
    {
        // Stands in for the event that entering the village would have raised. With a screen in
        // the queue or a reward sequence to come the player is about to leave, so nothing begins
        // yet.
        if (Navigation.Model is { CurrentView: HomeView, NavigationQueue.Count: 0 } && !ApplicationFacade.GetModel<RewardSequenceModel>().SequenceWillPlay)
        {
            OnEnterView(TutorialView.Home);
        }
    }

    // The states at the start of the game.

    private void RequestTutorialStates()
    {
        if (!_tutorialsModel.TutorialStatesObtained)
        {
            // A failed request goes through AskAgain back to RequestTutorialStates, so the check
            // above is made again before each new try.
            Backend.GetTutorialStates(new GetTutorialStatesRequest()).AddFulfilled(OnGetTutorialStatesSuccess).AddFailed(OnGetTutorialStatesFailed);
        }
    }

    private void OnGetTutorialStatesFailed(BackendError error) => NetworkUtil.AskAgain(error, RequestTutorialStates);

    private void OnGetTutorialStatesSuccess(GetTutorialStatesResponse answer)
    {
        // The states have to be in the model before the guild and arena lessons are updated, and
        // all of it before the model is asked whether a tutorial is active.
        _tutorialsModel.UpdateTutorialStates(answer.TutorialStateList);
        _tutorialsModel.TutorialProgressWasReset = answer.TutorialProgressReset;
        _tutorialsModel.TutorialStatesObtained = true;
        _tutorialsModel.UpdateGuildTutorial();
        _tutorialsModel.UpdateArenaTutorial();
        TakeCheckPoint(answer);
        if (!_tutorialsModel.IsTutorialActive())
        {
            Rest();
        }
        else if (_tutorialsModel.IsInTutorialView())
        {
            _tutorialsModel.HoldsBars = true;
        }

        // Comes after Rest, which clears the shield's step.
        _shield.Step = Step;
        _tutorialsEventBus.TutorialStatesReceived.Invoke();
    }

    /// <summary>A player who was put back to a check point has again what was there then.</summary>
    private static void TakeCheckPoint(GetTutorialStatesResponse answer)
    {
        var player = Player;
        // Each part of the answer that is null leaves what the player has. The breeding spots are
        // replaced one by one by their id, so those that aren't named stay.
        if (answer.UpdatedResources is { } resources)
        {
            player.SetResources(resources);
        }

        if (answer.UpdatedDragons is { } dragons)
        {
            player.SetDragons(dragons);
        }

        if (answer.ExplorationState is { } position)
        {
            ApplicationFacade.GetModel<ExplorationModelV2>().SetCurrentExplorationState(position);
        }

        TakeTeams(answer.Teams);
        answer.BreedSpots?.ForEach(spot => player.BreedSpots[spot.Id] = spot);
        player.Hatchery = answer.Hatchery ?? player.Hatchery;
        player.BuildingsState = answer.Buildings ?? player.BuildingsState;
    }

    private static void TakeTeams(List<PlayerTeamData>? teams)
    {
        // Null leaves the teams alone, while an empty list is passed on like any other.
        if (teams != null)
        {
            Player.TakeServerTeams(teams);
        }
    }

    // What begins and ends a step.

    private void OnEnterView(TutorialView view)
    {
        _tutorialsModel.Visit(view);
        // This may end the current step. Step is therefore read only afterwards, so the same event
        // can go on to activate the step that follows.
        PassOn(next => next.ActivationTrigger is { Type: TutorialActivationTriggerType.EnterView } trigger && trigger.ViewTrigger == view);
        // On entering the village, a redirection ends the handling here even if the step's trigger
        // is the village itself, because another screen is on its way.
        if (Step is not { } step || (view == TutorialView.Home && Redirect(step.StepView)))
        {
            return;
        }

        // A check point can begin in its own view although its trigger is something else, since
        // what triggered it may lie before the restart. This holds only until it has been
        // activated.
        var resumes = step.CheckPointInfo is { IsCheckPoint: true, ActivateOnEnterView: true } && view == step.StepView && _tutorialsModel.CheckpointStepNotActivatedYet;
        if (resumes || step.ActivationTrigger is { Type: TutorialActivationTriggerType.EnterView } trigger && trigger.ViewTrigger == view)
        {
            ActivateCurrentTutorialStep();
        }
    }

    /// <summary>The game opens in the village, wherever the tutorial goes on.</summary>
    private bool Redirect(TutorialView destination)
    {
        // True means that a way to the destination was taken. On false OnEnterView goes on to look
        // at the triggers, while BringBack restarts the game. A battle outside the basic tutorial,
        // or care without a pupil, counts as false.
        switch (destination)
        {
            case TutorialView.Battle when _tutorialsModel.IsInBasicTutorial():
                _tutorialsEventBus.SetupBattle.Invoke();
                return true;
            case TutorialView.Exploration:
                ApplicationFacade.GetEventBus<ExplorationEventBus>().GoToExploration.Invoke();
                return true;
            case TutorialView.Draft:
                ShopGachaView.Open();
                return true;
            case TutorialView.Arena:
                Navigation.LoadMenuViewsWith<ArenaView>(removeLoadScreen: true);
                return true;
            case TutorialView.Nurture when _tutorialsModel.PupilUid is { } pupil:
                ApplicationFacade.GetEventBus<NurturingEventBus>().OpenNurturing.Invoke(pupil, true);
                return true;
            default:
                return false;
        }
    }

    private void BringBack(Type place, TutorialView destination)
    {
        // The care that is still open may be another dragon's.
        var isAboutDragon = destination == TutorialView.Nurture && _tutorialsModel.PupilUid != null;
        // The ways back are tried in order: a screen that is still loaded below the current one,
        // then the battle info, then the redirection, and the restart only when none of them
        // applies.
        if (!isAboutDragon && Navigation.Model.IsViewLoaded(place) && Navigation.Model.CurrentView!.GetType() != place)
        {
            Navigation.GoToView(place);
        }
        else if (destination == TutorialView.BattleInfo)
        {
            Navigation.AddView<BattleInfoView>();
        }
        else if (!Redirect(destination))
        {
            RuntimeHook.ExecuteNextFrame(Startup.DoRebootstrap);
        }
    }

    /// <summary>What a player who finds the way by himself takes along from the shop isn't what the step is about.</summary>
    private void OnLeaveView(TutorialView view)
    {
        if (!_tutorialsModel.LetsPlayerFindHisWay() || !Navigation.Model.IsViewLoaded<ShopView>())
        {
            // The trigger can't be null here, because Begins compares its type before it asks this
            // condition.
            ActivateOn(TutorialActivationTriggerType.LeaveView, step => step.ActivationTrigger!.ViewTrigger == view);
        }
    }

    private void OnCloseDialog()
    {
        // One closed dialogue either ends a step or begins one. If it did both, it would end a
        // step and at once begin the next one that waits for a closed dialogue.
        if (!EndOn(TutorialEndTriggerType.EndDialogue))
        {
            ActivateOn(TutorialActivationTriggerType.DialogClosed);
        }
    }

    private void OnProcessInput() => EndOn(TutorialEndTriggerType.ClickButton);

    private void OnAnimationDone() => ActivateOn(TutorialActivationTriggerType.AnimationDone);

    private void OnGridEvent() => ActivateOn(TutorialActivationTriggerType.GridEvent);

    private void OnGridAction()
    {
        if (Step?.EndTrigger?.Type == TutorialEndTriggerType.GridAction)
        {
            // EndOn leaves the overlay open, so the step is ended here without it.
            // EndCurrentTutorialStep still checks whether the step may end.
            _tutorialsEventBus.CloseFtueView.Invoke();
            EndCurrentTutorialStep();
        }
    }

    private void OnHardCodedTrigger(string stepId)
    {
        // The same id can end a step or begin it. If both triggers of a step are HardCoded, an
        // announcement made while the model doesn't let it end yet activates it, and a later one
        // ends it.
        if (Step?.Id != stepId || !EndOn(TutorialEndTriggerType.HardCoded))
        {
            ActivateOn(TutorialActivationTriggerType.HardCoded, step => step.Id == stepId);
        }
    }

    private void OnThruskIntroductionAnimationDone() => OnHardCodedTrigger(TutorialsModel.TutorialStepThruskIntroAnimation);

    private void ActivateOn(TutorialActivationTriggerType happened, Func<TutorialStepInfo, bool>? isMeant = null)
    {
        // Has to come first: if the next step begins with this event, it becomes the current one
        // here and is activated just below.
        PassOn(Begins);
        if (Step is { } step && Begins(step))
        {
            ActivateCurrentTutorialStep();
        }

        // Without isMeant the call yields null, which differs from false, so the type of the
        // trigger alone decides.
        bool Begins(TutorialStepInfo step) => step.ActivationTrigger?.Type == happened && isMeant?.Invoke(step) != false;
    }

    /// <summary>A player who finds the way by himself has found it when the next step has a reason to begin.</summary>
    private void PassOn(Func<TutorialStepInfo, bool> begins)
    {
        if (_tutorialsModel.LetsPlayerFindHisWay() && _tutorialsModel.GetNextTutorialStep() is { } next && begins(next))
        {
            // EndCurrentTutorialStep sends no report for a step that counts as ended by the
            // player's input, so it is sent here, while the model still names the step that is
            // left.
            RequestGoToNextTutorialStep();
            EndCurrentTutorialStep();
        }
    }

    private bool EndOn(TutorialEndTriggerType happened)
    {
        // The result tells the caller that the event is used up. A matching trigger isn't enough
        // if the model doesn't let the step end yet.
        var ends = Step?.EndTrigger?.Type == happened && _tutorialsModel.CanEndCurrentTutorialStep();
        if (ends)
        {
            EndCurrentTutorialStep();
        }

        return ends;
    }

    // The life of a step.

    private void ActivateCurrentTutorialStep()
    {
        // Before the states have arrived this only notes the wish, and Update tries again.
        // Afterwards it clears the note.
        _tutorialsModel.TutorialActivateCurrentTutorialStep = !_tutorialsModel.TutorialStatesObtained;
        // The model's own activation is asked last, so it runs only with the states there and a
        // step to begin. If it declines, nothing is shown or reported.
        if (!_tutorialsModel.TutorialStatesObtained || Step is not { } step || !_tutorialsModel.ActivateCurrentTutorialStep())
        {
            return;
        }

        _shield.Step = step;
        ApplicationFacade.GetEventBus<AnalyticsEventBus>().TutorialActivateStep.Invoke();
        ApplicationFacade.GetEventBus<TooltipEventBus>().HideTooltip.Invoke();
        // Hands over the id rather than the step, so that a retry names the same tutorial even if
        // the player has gone on.
        RequestActivateCurrentTutorialStep(_tutorialsModel.GetCurrentTutorialState()!.TutorialId);
        if (step.StepType == TutorialStepType.HardCoded)
        {
            ExecuteHardcodedTutorialStepBehavior(step);
        }

        if (MustSkipCurrentStep(step))
        {
            // Returns before the overlay and the end triggers are set up, as they would otherwise
            // act for a step that is about to vanish.
            RuntimeHook.ExecuteNextFrame(() => Skip(step));
            return;
        }

        // A step that leaves the player free gets no overlay. TutorialAdvice shows it instead,
        // called from Update.
        if (MustShowFtueView(step) && !step.LeavesPlayerFree)
        {
            Navigation.GoToView<FtueView>()?.AddFulfilled(_ => _tutorialsEventBus.FtueViewLoaded.Invoke());
        }

        if (step.EndTrigger is { Type: TutorialEndTriggerType.Delay, Parameter: var text })
        {
            // Read the same on any device: "1.5" gives 1.5 seconds also where a comma is usual,
            // and null or "abc" gives 0.5.
            RuntimeHook.StartRoutine(EndAfter(step, float.TryParse(text, NumberStyles.Any, CultureInfo.InvariantCulture, out var seconds) ? seconds : UsualDelay));
        }
        else if (step.EndTrigger?.Type == TutorialEndTriggerType.Activate)
        {
            // Waits a frame so that the activation is finished before the step is ended.
            RuntimeHook.ExecuteNextFrame(() => EndIfCurrent(step));
        }
    }

    private static bool MustShowFtueView(TutorialStepInfo step) => step.StepType != TutorialStepType.HardCoded;

    /// <summary>A mask that leaves no move open would hold the player for ever.</summary>
    private static bool MustSkipCurrentStep(TutorialStepInfo step) => IsOpponentThere(step)
        || (step is { StepType: TutorialStepType.BattleForcedFlow, BattleForcedFlowInfo.TutorialTiles: { } tiles } && TutorialBattleDarkHole.FindMove(tiles) == null);

    /// <summary>
    /// True only for the two steps that wait for an opponent. A finished search isn't enough, there
    /// must also be active matchmaking data; if the private arena data is null, the answer is
    /// false.
    /// </summary>
    private static bool IsOpponentThere(TutorialStepInfo step) =>
        step.Id is TutorialsModel.TutorialStepWaitForMatchmaking or TutorialsModel.TutorialStepWaitForReroll
        && ApplicationFacade.GetModel<ArenaModel>().MatchmakingState == ArenaMatchmakingState.MatchmakingDone
        && Player.ArenaData.Private?.GetActiveMatchmakingData() != null;

    private void ExecuteHardcodedTutorialStepBehavior(TutorialStepInfo step)
    {
        // An id without a case does nothing here, and neither does the download step when there is
        // no remote manifest or nothing to load.
        switch (step.Id)
        {
            case TutorialsModel.TutorialStepThruskIntroAnimation:
                _tutorialsEventBus.PlayIntroductionToThruskAnimation.Invoke();
                break;
            case TutorialsModel.TutorialStepReachMap:
                ApplicationFacade.GetEventBus<ExplorationEventBus>().GoToExploration.Invoke();
                break;
            case TutorialsModel.DownloadPopup when BundleManifestHandler.AvailableManifest == ManifestType.Remote && BundleManager.AllRemoteAssetsSize() > 0:
                Navigation.ShowPopup<DownloadEverythingPopupHandler>();
                break;
        }
    }

    private static void ExecuteHardcodedTutorialStepEnd(TutorialStepInfo? step)
    {
        if (step?.Id is TutorialsModel.TutorialStepObtainDraftToken or TutorialsModel.TutorialStepObtainStoryDragon)
        {
            ApplicationFacade.GetEventBus<RewardSequenceEventBus>().SimulateTap.Invoke();
        }
    }

    private IEnumerator EndAfter(TutorialStepInfo step, float seconds)
    {
        // Nothing stops this routine if the step ends sooner. EndIfCurrent then finds another step
        // and does nothing.
        yield return new WaitForSeconds(seconds);
        EndIfCurrent(step);
    }

    /// <summary>No move has been made, so the board doesn't say again that it is ready.</summary>
    private void Skip(TutorialStepInfo step)
    {
        // The step has to end first, so that the grid event meets the next one and can activate
        // it.
        EndIfCurrent(step);
        OnGridEvent();
    }

    private void EndIfCurrent(TutorialStepInfo step)
    {
        // Guards the calls that come a frame or some seconds after they were planned, when the
        // player may already be at another step.
        if (Step == step)
        {
            _tutorialsEventBus.CloseFtueView.Invoke();
            EndCurrentTutorialStep();
        }
    }

    private void EndCurrentTutorialStep()
    {
        // Several events can try to end the same step. Once the model has moved on to a step that
        // can't be ended yet, the later ones stop here.
        if (!_tutorialsModel.CanEndCurrentTutorialStep())
        {
            return;
        }

        // Otherwise Update would take the closing overlay for one that was lost, and restart the
        // game.
        _awaitsOverlay = false;
        // Holds the bars during the change of steps. GoToNextTutorialStep lets go of them if no
        // step leads on.
        _tutorialsModel.HoldsBars = true;
        // This and the report need the step that is ending, so both come before the model moves
        // on.
        ExecuteHardcodedTutorialStepEnd(Step);

        // The overlay has reported a step that the player has ended.
        if (!_tutorialsModel.IsCurrentStepEndedByUserInput())
        {
            RequestGoToNextTutorialStep();
        }

        GoToNextTutorialStep();
    }

    private void GoToNextTutorialStep()
    {
        // Read before the model moves on, since it may not name the finished tutorial afterwards.
        var tutorialId = _tutorialsModel.GetCurrentTutorialState()!.TutorialId;
        // False means that the tutorial has no further step. Rest comes last there because it may
        // disconnect the handlers.
        if (!_tutorialsModel.GoToNextTutorialStep())
        {
            _tutorialsModel.HoldsBars = false;
            if (tutorialId == TutorialsModel.BasicTutorialId)
            {
                ApplicationFacade.GetEventBus<BookEventBus>().RegisterRoster.Invoke();
            }

            _tutorialsEventBus.TutorialSequenceComplete.Invoke();
            Rest();
            return;
        }

        // A next step that doesn't lead the player leaves the shield empty, and he is free until
        // its trigger comes.
        _shield.Step = _tutorialsModel.IsLeading() ? Step : null;
        if (_shield.Step == null)
        {
            _tutorialsModel.HoldsBars = false;
            // He may be in the village already, where no event would tell a step that waits for
            // it.
            RuntimeHook.ExecuteNextFrame(BeginIfAtHome);
        }

        if (Step?.ActivationTrigger?.Type == TutorialActivationTriggerType.PreviousStepEnd)
        {
            // No bus event announces this trigger, so such a step is begun from here, one frame
            // after the other has ended.
            RuntimeHook.ExecuteNextFrame(ActivateCurrentTutorialStep);
        }
    }

    // Reports to the server.

    private static void RequestActivateCurrentTutorialStep(string tutorialId) =>
        Backend.ActivateCurrentTutorialStep(new ActivateCurrentTutorialStepRequest { TutorialId = tutorialId })
            .AddFailed(error => NetworkUtil.HandleErrorWithRetry(error, () => RequestActivateCurrentTutorialStep(tutorialId), inBootstrap: false));

    private void RequestGoToNextTutorialStep()
    {
        // Reads the current step from the model, so it has to be called before the model goes on
        // to the next.
        if (_tutorialsModel.GetCurrentTutorialState() is { } state)
        {
            Report(state.TutorialId, state.CurrentStepId);
        }
    }

    /// <summary>
    /// A report that is sent again names the same step, though the player may be further by then. Until it is taken the step holds him, so
    /// one that is refused again has the game start anew, which leads back to the last check point.
    /// </summary>
    private void Report(string tutorialId, string stepId, bool wasRefused = false) =>
        Backend.GoToNextTutorialStep(new GoToNextTutorialStepRequest { TutorialId = tutorialId, CurrentStepId = stepId })
            .AddFulfilled(OnGoToNextTutorialStepSuccess)
            .AddFailed(error => NetworkUtil.HandleWithRetryWithServerError(
                error,
                wasRefused ? Startup.DoRebootstrap : () => Report(tutorialId, stepId, wasRefused: true),
                () => Report(tutorialId, stepId, wasRefused)));

    private void OnGoToNextTutorialStepSuccess(GoToNextTutorialStepResponse answer)
    {
        var player = Player;
        // Teams and dragons both have to be up to date before RemoveGoneFromTeams compares them.
        TakeTeams(answer.UpdatedTeams);
        if (answer.UpdatedDragons is { } dragons)
        {
            player.SetDragons(dragons);
            RemoveGoneFromTeams(player);
        }

        if (answer.Resources is { } resources)
        {
            player.SetResources(resources);
        }

        player.Hatchery = answer.Hatchery ?? player.Hatchery;
        // Raised last, so that whoever listens finds the player's new dragons and resources in
        // place.
        _tutorialsEventBus.ReadyToEndStepView.Invoke();
    }

    private static void RemoveGoneFromTeams(PlayerModel player)
    {
        var removed = 0;
        foreach (var members in player.GetTeams().Select(static team => team.Dragons))
        {
            // A member stays only if the player still has a dragon with its uid.
            removed += members.RemoveAll(member => !player.Dragons.ContainsKey(member.Uid));
            // Orders the members by position but doesn't renumber them: if the one at 2 of 0 to 3
            // is gone, 0, 1 and 3 remain.
            members.Sort(static (first, second) => first.Position - second.Position);
        }

        // The teams are saved only if a member was removed, not for the sorting alone.
        if (removed > 0)
        {
            ApplicationFacade.GetEventBus<ZazAvadadEventBus>().SaveTeams.Invoke();
        }
    }

    private void SkipTutorial(bool skipAll)
    {
        if (_tutorialsModel.GetCurrentTutorialState() is { } state)
        {
            // Null as the id stands for all tutorials. Even then a current state is needed, or
            // nothing is sent.
            ApplicationFacade.GetManager<ICheatBackend>()
                .SetTutorial(new CheatSetTutorialRequest { TutorialId = skipAll ? null : state.TutorialId, NewTutorialState = (int)TutorialOverallState.Done })
                .AddFulfilled(OnSkipTutorialSuccess);
        }
    }

    private void OnSkipTutorialSuccess(CheatSetTutorialResponse answer)
    {
        Backend.GetBookState(new GetBookStateRequest());
        _tutorialsModel.UpdateTutorialStates(answer.TutorialStateList);
        _tutorialsModel.UpdateArenaTutorial();
        _tutorialsModel.HoldsBars = false;
        // Needs the updated states, from which the model tells whether a lesson is still due. It
        // also clears _awaitsOverlay, so closing the overlay below isn't taken for a loss.
        Rest();
        _tutorialsEventBus.CloseFtueView.Invoke();
    }

    // The overlay.

    private void OnFtueViewLoaded()
    {
        // If the step can't be ended by the time the overlay has loaded, its absence later on is
        // no reason to restart.
        _awaitsOverlay = _tutorialsModel.CanEndCurrentTutorialStep();
        _tutorialsModel.HoldsBars = false;
    }

    private void OnQuitPopupOpen() => _tutorialsEventBus.SetViewVisibility.Invoke(false);

    private void OnQuitPopupClose() => _tutorialsEventBus.SetViewVisibility.Invoke(true);

    /// <summary>
    /// The overlay stays hidden until OnPlayerLogin shows it again after the next successful login.
    /// </summary>
    private void OnPlayerDisconnect(object sender, DisconnectionException? error) => _tutorialsEventBus.SetViewVisibility.Invoke(false);

    private void OnPlayerLogin() => _tutorialsEventBus.SetViewVisibility.Invoke(true);
}
