namespace Kelvar.Data;

/// <summary>One multiplier with its weight.</summary>
[Record]
public partial class NoiseTableDataEntry
{
    /// <summary>Not below -1.</summary>
    [Field(1)] public partial double Multiplier { get; set; }
    [Field(2)] public partial int Weight { get; set; }
}
