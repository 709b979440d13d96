/*
 * Pairs the current step of a tutorial with two separate states, one for that step and one for the
 * whole tutorial; both enums begin at 0, so a fresh object reads Inactive and NotStarted.
 */
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>How far the player is in a tutorial.</summary>
public sealed class TutorialState
{
    [SfcParameter("tid")] public string TutorialId { get; set; } = "";
    [SfcParameter("ctsid")] public string CurrentStepId { get; set; } = "";
    [SfcParameter("ctss")] public TutorialStepState CurrentStepState { get; set; }
    [SfcParameter("tos")] public TutorialOverallState OverallState { get; set; }
}
