namespace Kelvar.Data;

/// <summary>A chest of the guild raid.</summary>
[Record]
public partial class AlphaChestData
{
    [Field(1)] public partial string? Guid { get; set; }
    [Field(2)] public partial int Chest { get; set; }
    [Field(3)] public partial int Price { get; set; }
}
