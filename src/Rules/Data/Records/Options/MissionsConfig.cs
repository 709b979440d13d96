namespace Kelvar.Data.OnlineOptions;

/// <summary>Chests and waiting times of missions.</summary>
[Record]
public partial class MissionsConfig
{
    /// <summary>One for each difficulty, in order.</summary>
    [Field(1)] public partial List<MissionChestConfig>? ChestConfigs { get; set; }
    [Field(2), Usual(30)] public partial int RerollMinuteDelay { get; set; }
    [Field(4), Usual(10)] public partial int ChestMinuteDelay { get; set; }
    [Field(5), Usual(3)] public partial int TopBannerDelay { get; set; }
}
