using Kelvar.Data;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>How far the player is in the tutorials. Many features ask it before they let the player do something.</summary>
public sealed partial class TutorialsModel : IModel
{
    private readonly OrderedDictionary<string, TutorialState> _tutorialStates = [];
    private TutorialState? _currentActiveTutorialState;

    /// <summary>By their ids, in the order in which the server has told them.</summary>
    public IReadOnlyDictionary<string, TutorialState> TutorialStates => _tutorialStates;

    /// <summary>The screen that has announced itself last.</summary>
    public TutorialView CurrentTutorialView { get; set; } = TutorialView.Home;

    /// <summary>The server has put the player back to a check point.</summary>
    public bool TutorialProgressWasReset { get; set; }

    public bool CheckpointStepNotActivatedYet { get; set; } = true;

    public bool TutorialStatesObtained { get; set; }

    /// <summary>A step was to be activated before the states had arrived.</summary>
    public bool TutorialActivateCurrentTutorialStep { get; set; }

    public bool IsTutorialActive() => GetCurrentTutorialState() != null;

    public bool IsInBasicTutorial() => IsIn(BasicTutorialId);

    public bool IsInHatcheryTutorial() => IsIn(HatcheryTutorialId);

    public bool IsInBreedingTutorial() => IsIn(BreedingTutorialId);

    public bool IsInArenaTutorial() => IsIn(ArenaTutorialId);

    /// <summary>The only one that was started; of several the one that was active last, or else the first that knows its step.</summary>
    public TutorialState? GetCurrentTutorialState()
    {
        var started = _tutorialStates.Values.Where(state => state.OverallState == TutorialOverallState.Started).ToList();
        return started.Count == 1 ? started[0]
            : _currentActiveTutorialState is { OverallState: not TutorialOverallState.Done } active ? active
            : started.Find(state => GetCurrentTutorialStep(state) != null);
    }

    public TutorialStepInfo? GetCurrentTutorialStep() => GetCurrentTutorialState() is { } state ? GetCurrentTutorialStep(state) : null;

    public TutorialStepInfo? GetCurrentTutorialStep(TutorialState state) => GetSteps(state).Find(step => step.Id == state.CurrentStepId);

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

        if (!wasActive && IsTutorialActive())
        {
            ApplicationFacade.GetEventBus<TutorialsEventBus>().ActivateTutorialEvents.Invoke();
        }
    }

    public void Clear() => _tutorialStates.Clear();

    private static List<TutorialStepInfo> GetSteps(TutorialState state) =>
        TutorialsDatabase.Get().GetTutorialById(state.TutorialId)?.TutorialSteps ?? [];

    private bool IsIn(string tutorialId) => GetCurrentTutorialState()?.TutorialId == tutorialId;
}
