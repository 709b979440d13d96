namespace Kelvar.Data.OnlineOptions;

/// <summary>The price of finishing a timer with so much time left.</summary>
[Record]
public partial class SpeedUpConfig
{
    /// <summary>In minutes.</summary>
    [Field(1), Positive, Graded] public partial int RemainingTime { get; set; }

    /// <summary>In runes.</summary>
    [Field(2), Positive, Graded] public partial int Cost { get; set; }
}
