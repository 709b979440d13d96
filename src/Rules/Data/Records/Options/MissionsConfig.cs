namespace Kelvar.Data.OnlineOptions;

/// <summary>Chests and waiting times of missions.</summary>
[Record]
public partial class MissionsConfig
{
    /// <summary>One for each difficulty, in order.</summary>
    [Field(1)] public partial List<MissionChestConfig>? ChestConfigs { get; set; }
    [Field(2)] public partial int RerollMinuteDelay { get; set; }
    [Field(4)] public partial int ChestMinuteDelay { get; set; }
    [Field(5)] public partial int TopBannerDelay { get; set; }
}
