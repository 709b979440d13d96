namespace Kelvar;

public enum TutorialStepState
{
    /// <summary>Waits for what sets it off.</summary>
    Inactive = 0,
    Active = 1,
}

public enum TutorialOverallState
{
    NotStarted = 0,
    Started = 1,
    Done = 2,
}
