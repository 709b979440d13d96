namespace Kelvar.Data;

/// <summary>How much of a reward is given.</summary>
[Record]
public partial class Amount
{
    [Field(1)] public partial AmountType AmountType { get; set; }
    [Field(2)] public partial int MinAmount { get; set; }
    [Field(3)] public partial int MaxAmount { get; set; }

    /// <summary>By player level.</summary>
    [Field(4), Refers(To.Curve)] public partial string? AmountCurveGuid { get; set; }
}
