namespace Kelvar.Data;

/// <summary>What can end a step.</summary>
public enum TutorialEndTriggerType
{
    HardCoded = 0,
    ClickButton = 1,
    EndDialogue = 2,
    DraftResolved = 3,
    Activate = 4,
    GridAction = 5,
    Delay = 6,
}
