namespace Kelvar.Data;

/// <summary>The one place of the darkened screen that the player can tap.</summary>
[Record]
public partial class TutorialForcedFlowInfo
{
    [Field(1)] public partial bool VisibleDarkHole { get; set; }
    [Field(2)] public partial int DarkHoleOffsetX { get; set; }
    [Field(3)] public partial int DarkHoleOffsetY { get; set; }
    [Field(4)] public partial int DarkHoleWidth { get; set; }
    [Field(5)] public partial int DarkHoleHeight { get; set; }
    [Field(6)] public partial double DarkHoleAnchorMinX { get; set; }
    [Field(7)] public partial double DarkHoleAnchorMinY { get; set; }
    [Field(8)] public partial double DarkHoleAnchorMaxX { get; set; }
    [Field(9)] public partial double DarkHoleAnchorMaxY { get; set; }
    [Field(10)] public partial bool UseStretchTemplate { get; set; }

    /// <summary>Puts the hole on a node of the map; -1 uses the anchors.</summary>
    [Field(11)] public partial int ExplorationNodeIndex { get; set; }
    [Field(12)] public partial bool DisplayPressedDownState { get; set; }
}
