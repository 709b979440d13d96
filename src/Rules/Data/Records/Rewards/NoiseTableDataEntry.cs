namespace Kelvar.Data;

/// <summary>One multiplier with its weight.</summary>
[Record]
public partial class NoiseTableDataEntry : ISelfValidating
{
    /// <summary>Not below -1.</summary>
    [Field(1)] public partial double Multiplier { get; set; }
    [Field(2)] public partial int Weight { get; set; }

    public bool IsValid(string? fallbackName) => Weight > 0 && !(Multiplier < -1);
}
