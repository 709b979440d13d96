using Kelvar.Core;
using Kelvar.Data;

namespace Kelvar;

/// <summary>Tutorials: what they wait for and what they show.</summary>
public sealed class TutorialsEventBus : EventBus
{
    public readonly BusEvent GetTutorialStates = new();
    public readonly BusEvent TutorialStatesReceived = new();

    /// <summary>Payload: skipAll.</summary>
    public readonly BusEvent<bool> SkipTutorial = new();

    public readonly BusEvent<TutorialView> EnterView = new();
    public readonly BusEvent<TutorialView> LeaveView = new();
    public readonly BusEvent CloseDialog = new();
    public readonly BusEvent ProcessInput = new();
    public readonly BusEvent AnimationDone = new();
    public readonly BusEvent GridEvent = new();
    public readonly BusEvent GridAction = new();
    public readonly BusEvent GridActionCompleted = new();

    /// <summary>In a battle the player has chosen an enemy or reads a card, as a remark may have asked of him.</summary>
    public readonly BusEvent LookedAround = new();

    /// <summary>Payload: stepId.</summary>
    public readonly BusEvent<string> HardCodedTrigger = new();

    public readonly BusEvent PlayIntroductionToThruskAnimation = new();
    public readonly BusEvent IntroductionToThruskAnimationDone = new();
    public readonly BusEvent FtueViewLoaded = new();
    public readonly BusEvent CloseFtueView = new();
    public readonly BusEvent SetupBattle = new();
    public readonly BusEvent RequestEndStep = new();
    public readonly BusEvent ReadyToEndStepView = new();

    /// <summary>Payload: visible.</summary>
    public readonly BusEvent<bool> SetViewVisibility = new();

    public readonly BusEvent ActivateTutorialEvents = new();
    public readonly BusEvent TutorialSequenceComplete = new();
}
