/*
 * Pairs the kind of trigger with its details.
 */
namespace Kelvar.Data;

/// <summary>What starts a step.</summary>
[Record]
public partial class TutorialStepActivationTrigger
{
    [Field(1)] public partial TutorialActivationTriggerType Type { get; set; }
    /// <summary>
    /// Reads as Battle when unset, so check Type first, as MeetingPlace does.
    /// </summary>
    [Field(2)] public partial TutorialView ViewTrigger { get; set; }
    [Field(3), Refers(To.Nothing)] public partial string? Parameter { get; set; }
}
