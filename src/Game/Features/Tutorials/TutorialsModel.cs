using Kelvar.Core;
using Kelvar.Data;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>How far the player is in the tutorials. Many features ask it before they let the player do something.</summary>
public sealed class TutorialsModel : IModel
{
    public const string BasicTutorialId = "Basic";
    public const string HatcheryTutorialId = "Hatchery";
    public const string BreedingTutorialId = "Breeding";
    public const string GuildsTutorialId = "Guilds";
    public const string ArenaTutorialId = "Arena";
    public const string TutorialStepLegalGateAccepted = "LegalGateAccepted";
    public const string TutorialStepLoginPrompt = "LoginPrompt";
    public const string TutorialStepPushNotifications = "PushNotifications";
    public const string TutorialStepLongMatch = "LongMatch";
    public const string TutorialStepTapTrain1 = "TapTrain1";
    public const string TutorialStepTapStart = "TapStart";
    public const string TutorialStepTapExitNurture1 = "TapExitNurture1";
    public const string TutorialStepTapExitNurture2 = "TapExitNurture2";
    public const string TutorialStepTapExitNurture3 = "TapExitNurture3";
    public const string TutorialStepWatchAbility = "WatchAbility";
    public const string TutorialStepTapNode2 = "TapNode2";
    public const string TutorialStepObtainDraftToken = "ObtainDraftToken";
    public const string TutorialStepTapSingleDraft = "TapSingleDraft";
    public const string TutorialStepObtainStoryDragon = "ObtainStoryDragon";
    public const string TutorialStepReachMap = "ReachMap";
    public const string TutorialStepTapFishery = "TapFishery";
    public const string TutorialStepSelectDragon1 = "SelectDragonToRelease1";
    public const string TutorialStepThruskIntroAnimation = "ThruskIntroAnimation";
    public const string DownloadPopup = "DownloadPopup";
    public const string TutorialStepViewArena = "ViewArena";
    public const string TutorialStepFirstKill = "FirstKill";
    public const string TutorialStepWaitForMatchmaking = "WaitForMatchmaking";
    public const string TutorialStepWaitForReroll = "WaitForReroll";
    public const string TutorialStepArenaBattleEnd = "ArenaBattleEnd";

    private readonly OrderedDictionary<string, TutorialState> _tutorialStates = [];
    private TutorialState? _currentActiveTutorialState;
    private bool _guildTutorialToDisplay;
    private bool _arenaUnlocked;
    private IDisposable? _heldBars;

    /// <summary>By their ids, in the order in which the server has told them.</summary>
    public IReadOnlyDictionary<string, TutorialState> TutorialStates => _tutorialStates;

    /// <summary>The screen that has announced itself last.</summary>
    public TutorialView CurrentTutorialView { get; private set; } = TutorialView.Home;

    /// <summary>The server has put the player back to a check point.</summary>
    public bool TutorialProgressWasReset { get; set; }

    public bool CheckpointStepNotActivatedYet { get; set; } = true;

    public bool TutorialStatesObtained { get; set; }

    /// <summary>A step was to be activated before the states had arrived.</summary>
    public bool TutorialActivateCurrentTutorialStep { get; set; }

    /// <summary>Between two steps the player can't wander off by the bars.</summary>
    public bool HoldsBars
    {
        get => _heldBars != null;
        set
        {
            if (value)
            {
                _heldBars ??= LeasedSwitch.HoldAll(ApplicationFacade.GetEventBus<NavigationEventBus>().Touch());
            }
            else
            {
                _heldBars?.Dispose();
                _heldBars = null;
            }
        }
    }

    /// <summary>A player whom the current step leaves free has opened something above its screen, such as the shop, which he closes again by himself.</summary>
    public bool IsPlayerAside { get; set; }

    public bool IsTutorialActive() => GetCurrentTutorialState() != null;

    /// <summary>Whether a lesson is still to come, though the player may be free until he goes there.</summary>
    public bool IsTutorialDue() => IsTutorialActive() || _tutorialStates.Values.Any(AwaitsPlayer);

    /// <summary>False while a later tutorial waits for its first step or for a battle: the player has to be free to get there.</summary>
    public bool IsLeading() => IsInBasicTutorial() || CanEndCurrentTutorialStep()
        || (GetCurrentTutorialStepIndex() > 0 && GetCurrentTutorialStep()?.StepView != TutorialView.Battle);

    /// <summary>Whether the current step shows no more than it must, and the player does what it is about by himself.</summary>
    public bool LetsPlayerFindHisWay() => CanEndCurrentTutorialStep() && GetCurrentTutorialStep() is { LeavesPlayerFree: true };

    public bool IsInBasicTutorial() => IsIn(BasicTutorialId);

    /// <summary>Through the first two, move by move. In the third the player has all buttons of a battle.</summary>
    public bool LeadsBattles => IsInBasicTutorial() && !IsAtStepOrAfter(BasicTutorialId, TutorialStepTapStart);

    public bool IsInHatcheryTutorial() => IsIn(HatcheryTutorialId);

    public bool IsInBreedingTutorial() => IsIn(BreedingTutorialId);

    public bool IsInArenaTutorial() => IsIn(ArenaTutorialId);

    /// <summary>
    /// The only one that was started; of several the one that was active last, or else the first that knows its step. One that still waits
    /// for the player to come by doesn't count: he may take his time, and nothing else has to wait with it.
    /// </summary>
    public TutorialState? GetCurrentTutorialState()
    {
        var started = _tutorialStates.Values.Where(state => state.OverallState == TutorialOverallState.Started && !AwaitsPlayer(state)).ToList();
        return started.Count == 1 ? started[0]
            : _currentActiveTutorialState is { OverallState: not TutorialOverallState.Done } active ? active
            : started.Find(state => GetCurrentTutorialStep(state) != null);
    }

    public TutorialStepInfo? GetCurrentTutorialStep() => GetCurrentTutorialState() is { } state ? GetCurrentTutorialStep(state) : null;

    public TutorialStepInfo? GetCurrentTutorialStep(TutorialState state) => GetSteps(state).Find(step => step.Id == state.CurrentStepId);

    public TutorialStepInfo? GetNextTutorialStep() =>
        GetCurrentTutorialState() is { } state ? GetSteps(state).ElementAtOrDefault(GetCurrentTutorialStepIndex() + 1) : null;

    /// <summary>The player's dragon that the current step is about.</summary>
    public string? PupilUid => GetCurrentTutorialStep()?.Dragons is [var kind]
        ? ApplicationFacade.GetModel<PlayerModel>().Dragons.Select(static owned => owned.Value).FirstOrDefault(dragon => dragon.Id == kind)?.Uid
        : null;

    /// <summary>The player has come to a screen. A lesson that has waited for him there begins, unless another is leading him.</summary>
    public void Visit(TutorialView view)
    {
        CurrentTutorialView = view;
        if (!IsLeading() && _tutorialStates.Values.FirstOrDefault(state => AwaitsPlayer(state) && PlaceOf(state) == view) is { } awaiting)
        {
            _currentActiveTutorialState = awaiting;
        }
    }

    /// <summary>Takes the server's word on all tutorials.</summary>
    public void UpdateTutorialStates(IEnumerable<TutorialState> states)
    {
        var wasActive = IsTutorialActive();
        _tutorialStates.Clear();
        _currentActiveTutorialState = null;
        foreach (var state in states)
        {
            _tutorialStates[state.TutorialId] = state;
        }

        if (!wasActive && IsTutorialDue())
        {
            ApplicationFacade.GetEventBus<TutorialsEventBus>().ActivateTutorialEvents.Invoke();
        }
    }

    public void Clear() => _tutorialStates.Clear();

    private static List<TutorialStepInfo> GetSteps(TutorialState state) =>
        TutorialsDatabase.Get().GetTutorialById(state.TutorialId)?.TutorialSteps ?? [];

    private static TutorialView? PlaceOf(TutorialState state) => TutorialsDatabase.Get().GetTutorialById(state.TutorialId)?.MeetingPlace;

    private bool AwaitsPlayer(TutorialState state) =>
        state is { OverallState: TutorialOverallState.Started, CurrentStepState: TutorialStepState.Inactive } && state != _currentActiveTutorialState
        && PlaceOf(state) != null && GetSteps(state)[0].Id == state.CurrentStepId;

    private bool IsIn(string tutorialId) => GetCurrentTutorialState()?.TutorialId == tutorialId;

    public bool ArenaTutorialFirstDragonKilled { get; set; }

    /// <summary>Whether the player has yet to be shown the guilds.</summary>
    public bool IsInGuildTutorial() => _guildTutorialToDisplay;

    public void UpdateGuildTutorial() =>
        _guildTutorialToDisplay |= TutorialStates.GetValueOrDefault(GuildsTutorialId) is { OverallState: not TutorialOverallState.Done };

    public void ResetGuildTutorialSeen() => _guildTutorialToDisplay = false;

    public bool IsArenaUnlocked() => _arenaUnlocked;

    public void UpdateArenaTutorial() =>
        _arenaUnlocked |= TutorialStates.GetValueOrDefault(ArenaTutorialId) is { OverallState: TutorialOverallState.Done }
            || IsAtStepOrAfter(ArenaTutorialId, TutorialStepViewArena);

    public void SetArenaUnlockSeen() => _arenaUnlocked = true;

    /// <summary>Counts from 0. -1 for a step that the tutorial doesn't have.</summary>
    public int GetCurrentTutorialStepIndex() =>
        GetCurrentTutorialState() is { } state ? GetSteps(state).FindIndex(step => step.Id == state.CurrentStepId) : 0;

    /// <summary>Stays true for one step longer, unless it is the tutorial's first.</summary>
    public bool IsAtStep(string tutorialId, string stepId)
    {
        if (GetCurrentTutorialState() is not { } state || state.TutorialId != tutorialId)
        {
            return false;
        }

        var before = GetCurrentTutorialStepIndex() - 1;
        return state.CurrentStepId == stepId || (before >= 1 && GetSteps(state)[before].Id == stepId);
    }

    public bool IsAtStepOrAfter(string tutorialId, string stepId) =>
        GetCurrentTutorialState() is { } state
        && state.TutorialId == tutorialId
        && GetSteps(state).Find(step => step.Id == stepId || step.Id == state.CurrentStepId)?.Id == stepId;

    public bool IsCurrentStepEndedByUserInput() =>
        GetCurrentTutorialStep()?.EndTrigger?.Type is TutorialEndTriggerType.ClickButton or TutorialEndTriggerType.EndDialogue;

    /// <summary>Whether the player is on the screen to which the current step belongs.</summary>
    public bool IsInTutorialView() => GetCurrentTutorialStep()?.StepView == CurrentTutorialView;

    public bool CanEndCurrentTutorialStep() => GetCurrentTutorialState()?.CurrentStepState == TutorialStepState.Active;

    /// <summary>Whether the step has become active by this call. A check point can do so again after a reset.</summary>
    public bool ActivateCurrentTutorialStep()
    {
        _currentActiveTutorialState = GetCurrentTutorialState();
        if (_currentActiveTutorialState is not { } state
            || (state.CurrentStepState != TutorialStepState.Inactive && !(TutorialProgressWasReset && CheckpointStepNotActivatedYet)))
        {
            return false;
        }

        state.CurrentStepState = TutorialStepState.Active;
        CheckpointStepNotActivatedYet = false;
        return true;
    }

    /// <summary>Ends the current step. False when no tutorial is left.</summary>
    public bool GoToNextTutorialStep()
    {
        if (GetCurrentTutorialState() is not { } state)
        {
            return false;
        }

        if (GetNextTutorialStep() is { } next)
        {
            (state.CurrentStepId, state.CurrentStepState) = (next.Id ?? "", TutorialStepState.Inactive);
            return true;
        }

        state.OverallState = TutorialOverallState.Done;
        _currentActiveTutorialState = null;
        _currentActiveTutorialState = GetCurrentTutorialState();
        CheckpointStepNotActivatedYet |= _currentActiveTutorialState != null;
        return _currentActiveTutorialState != null;
    }
}
