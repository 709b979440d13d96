namespace Kelvar.Data.OnlineOptions;

/// <summary>The support desk's spending tiers.</summary>
[Record]
public partial class HelpshiftTierConfig
{
    [Field(1)] public partial List<HelpshiftTier>? HelpshiftTiers { get; set; }
}
