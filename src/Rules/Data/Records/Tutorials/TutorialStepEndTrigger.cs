namespace Kelvar.Data;

/// <summary>What ends a step.</summary>
[Record]
public partial class TutorialStepEndTrigger
{
    [Field(1)] public partial TutorialEndTriggerType Type { get; set; }

    /// <summary>Seconds of a delay.</summary>
    [Field(2), Refers(To.WhatItsTypeAsks)] public partial string? Parameter { get; set; }
}
