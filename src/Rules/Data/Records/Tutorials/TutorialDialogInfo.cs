/*
 * Names the dialogue of a step and places its small box by a minimum and a maximum anchor plus an
 * offset.
 */
namespace Kelvar.Data;

/// <summary>The conversation of a step and where its small box stands.</summary>
[Record]
public partial class TutorialDialogInfo
{
    /// <summary>
    /// A key that the content check looks up among the dialogues; the conversation itself isn't
    /// stored here.
    /// </summary>
    [Field(1), Refers(To.Dialogue)] public partial string? DialogId { get; set; }
    [Field(2)] public partial int MiniDialogOffsetX { get; set; }
    [Field(3)] public partial int MiniDialogOffsetY { get; set; }
    [Field(4)] public partial double MiniDialogAnchorMinX { get; set; }
    [Field(5)] public partial double MiniDialogAnchorMinY { get; set; }
    [Field(6)] public partial double MiniDialogAnchorMaxX { get; set; }
    [Field(7)] public partial double MiniDialogAnchorMaxY { get; set; }
    [Field(8)] public partial bool ShowDarkBackground { get; set; }
}
