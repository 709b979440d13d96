namespace Kelvar.Data;

/// <summary>The overlay of the battle board, piece by piece.</summary>
[Record]
public partial class TutorialBattleForcedFlowInfo
{
    [Field(1)] public partial List<TutorialTileType>? TutorialTiles { get; set; }
}
