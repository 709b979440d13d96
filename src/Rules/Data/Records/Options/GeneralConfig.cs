namespace Kelvar.Data.OnlineOptions;

/// <summary>Settings that belong to no single feature.</summary>
[Record]
public partial class GeneralConfig
{
    /// <summary>In minutes; below it, finishing costs one rune.</summary>
    [Field(1), Usual(5)] public partial int MinSpeedUpTime { get; set; }
    [Field(2)] public partial List<SpeedUpConfig>? SpeedUpConfigs { get; set; }
    [Field(3)] public partial DragonRatingFormula? DragonRatingFormula { get; set; }

    /// <summary>The curve of the level that each tier asks for.</summary>
    [Field(5), Refers(To.Curve)] public partial string? TrainingLevelGuid { get; set; }
    [Field(7)] public partial int TermsOfServiceVersion { get; set; }
    [Field(8)] public partial int PrivacyPolicyVersion { get; set; }
    [Field(9), Usual(25)] public partial int MinPurchaseConfirmationCost { get; set; }
    [Field(10), Usual(100)] public partial int MinMedalConfirmationCost { get; set; }
    [Field(11)] public partial int MaxIdfaPrepromptCount { get; set; }
    [Field(12)] public partial int IdfaPrepromptDaysDelay { get; set; }
}
