namespace Kelvar.Data;

/// <summary>A place on the map where a battle waits.</summary>
[Record]
public partial class Node
{
    /// <summary>Also names its battle.</summary>
    [Field(1), Refers(To.Nothing)] public partial string? Id { get; set; }
    [Field(2), Positive] public partial int EnergyCost { get; set; }

    /// <summary>Gives only the node's own rewards, not those of region and chapter.</summary>
    [Field(3)] public partial bool NodeRewardOverride { get; set; }
}
