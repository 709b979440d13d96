namespace Kelvar.Data;

/// <summary>One member of the team of a battle.</summary>
[Record]
public partial class DragonInfo
{
    [Field(1), Refers(To.Nothing)] public partial string? Uid { get; set; }
    [Field(2)] public partial int Index { get; set; }
}
