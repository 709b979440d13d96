namespace Kelvar.Data;

/// <summary>One rare reward with its weight and quantity.</summary>
[Record]
public partial class RareLootTableDataEntry
{
    [Field(1)] public partial string? RewardId { get; set; }
    [Field(2)] public partial int Weight { get; set; }
    [Field(3)] public partial int Quantity { get; set; }
}
