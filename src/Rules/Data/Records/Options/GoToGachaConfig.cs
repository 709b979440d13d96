namespace Kelvar.Data.OnlineOptions;

/// <summary>The landing on the draws at start, and the trust boost.</summary>
[Record]
public partial class GoToGachaConfig
{
    [Field(1)] public partial bool GachaRedirectToggle { get; set; }
    [Field(2)] public partial bool TrustBoostToggle { get; set; }
    [Field(3), Positive(AtMost = 10), Usual(2)] public partial double TrustBoostMultiplier { get; set; }
    [Field(4), Usual(14400)] public partial int TrustBoostDurationSeconds { get; set; }
}
