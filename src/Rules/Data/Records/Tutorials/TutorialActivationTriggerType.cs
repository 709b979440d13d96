namespace Kelvar.Data;

/// <summary>What can start a step.</summary>
public enum TutorialActivationTriggerType
{
    HardCoded = 0,
    PreviousStepEnd = 1,
    EnterView = 2,
    DialogClosed = 3,
    AnimationDone = 4,
    LeaveView = 5,
    GridEvent = 6,
}
