namespace Kelvar.Data;

/// <summary>The rewards that can drop as rare loot.</summary>
[Record]
public partial class RareLootTableData : IComponent
{
    [Field(1)] public partial string? Guid { get; set; }
    [Field(2)] public partial List<RareLootTableDataEntry>? Entries { get; set; }
}
