namespace Kelvar.Data;

/// <summary>The arrow that points at that place.</summary>
[Record]
public partial class TutorialArrowInfo
{
    [Field(1)] public partial bool VisibleArrow { get; set; }
    [Field(2)] public partial int ArrowOffsetX { get; set; }
    [Field(3)] public partial int ArrowOffsetY { get; set; }
}
