using System.Globalization;

namespace Kelvar.Data;

/// <summary>One step of a tutorial.</summary>
[Record]
public partial class TutorialStepInfo
{
    /// <summary>Some ids make screens do something of their own.</summary>
    [Field(1), Refers(To.Nothing)] public partial string? Id { get; set; }
    [Field(2)] public partial TutorialStepType StepType { get; set; }
    [Field(3)] public partial TutorialView StepView { get; set; }
    [Field(4)] public partial TutorialStepActivationTrigger? ActivationTrigger { get; set; }
    [Field(5)] public partial TutorialStepEndTrigger? EndTrigger { get; set; }
    [Field(6)] public partial TutorialArrowInfo? ArrowInfo { get; set; }
    [Field(7)] public partial TutorialDialogInfo? DialogInfo { get; set; }
    [Field(8)] public partial TutorialForcedFlowInfo? ForcedFlowInfo { get; set; }

    /// <summary>In battle steps the seed of the battle.</summary>
    [Field(9), Refers(To.WhatItsTypeAsks)] public partial string? MiscParameter { get; set; }
    [Field(10), Refers(To.Nothing)] public partial string? Description { get; set; }
    [Field(11)] public partial TutorialCheckPointInfo? CheckPointInfo { get; set; }
    [Field(12)] public partial TutorialBattleForcedFlowInfo? BattleForcedFlowInfo { get; set; }
    [Field(13)] public partial bool ActivateNotchOffset { get; set; }

    /// <summary>Whether the player finds the way by himself. Such a step lasts until the next one has a reason to begin.</summary>
    public bool LeavesPlayerFree => this is { ForcedFlowInfo: { VisibleDarkHole: false, DisplayPressedDownState: false }, ArrowInfo.VisibleArrow: false };

    /// <summary>The kinds that the step is about; none in a battle step.</summary>
    public IReadOnlyList<string> Dragons => int.TryParse(MiscParameter, CultureInfo.InvariantCulture, out _)
        ? []
        : (MiscParameter ?? "").Split(' ', StringSplitOptions.RemoveEmptyEntries);
}
