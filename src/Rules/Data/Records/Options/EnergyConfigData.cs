namespace Kelvar.Data.OnlineOptions;

/// <summary>Size and refill of one energy.</summary>
[Record]
public partial class EnergyConfigData
{
    [Field(1), Positive] public partial int InitialValue { get; set; }
    [Field(2), Positive] public partial int BaseMaxValue { get; set; }

    /// <summary>Seconds for one point.</summary>
    [Field(3), Positive(AtLeast = 60)] public partial int FillRate { get; set; }
}
