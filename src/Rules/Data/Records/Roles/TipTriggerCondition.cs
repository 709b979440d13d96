/*
 * Describes a test on a target: how many must match, and which property. TipTriggerData looks only
 * at whether its list holds any conditions.
 */
namespace Kelvar.Data;

/// <summary>One condition of a tip.</summary>
[Record]
public partial class TipTriggerCondition : IComponent
{
    [Field(1)] public partial TipTriggerTarget TargetContext { get; set; }
    [Field(2)] public partial int TargetCount { get; set; }
    [Field(3)] public partial bool IsTargetCountAll { get; set; }
    [Field(4)] public partial TipTriggerTargetProperty TargetProperty { get; set; }
    [Field(5), Refers(To.Nothing)] public partial string? PropertyVariable { get; set; }

    /// <summary>
    /// Has no field number, unlike the properties above.
    /// </summary>
    public string? Guid { get; set; }
}
