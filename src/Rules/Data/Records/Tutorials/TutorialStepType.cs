/*
 * Numbers the step types; a step without one reads as Dialog, the 0.
 */
namespace Kelvar.Data;

/// <summary>What a step shows.</summary>
public enum TutorialStepType
{
    Dialog = 0,
    MiniDialog = 1,
    ForcedDraftReward = 2,
    ForcedFlow = 3,
    MiniDialogAndForcedFlow = 4,
    HardCoded = 5,
    BattleForcedFlow = 6,
}
