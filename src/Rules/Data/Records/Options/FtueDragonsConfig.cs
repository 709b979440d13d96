namespace Kelvar.Data.OnlineOptions;

/// <summary>The dragons of a new player.</summary>
[Record]
public partial class FtueDragonsConfig
{
    [Field(1)] public partial List<FtueDragonData>? StartingDragons { get; set; }
}
