namespace Kelvar.Data;

/// <summary>Whether a step starts again when its screen is entered.</summary>
[Record]
public partial class TutorialCheckPointInfo
{
    [Field(1)] public partial bool IsCheckPoint { get; set; }
    [Field(2)] public partial bool ActivateOnEnterView { get; set; }
}
