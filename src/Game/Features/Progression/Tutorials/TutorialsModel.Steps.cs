using Kelvar.Data;

namespace Kelvar;

/// <content>From one step to the next.</content>
public sealed partial class TutorialsModel
{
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

        if (GetSteps(state).ElementAtOrDefault(GetCurrentTutorialStepIndex() + 1) is { } next)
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
