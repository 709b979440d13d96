namespace Kelvar.Data.OnlineOptions;

/// <summary>The game configuration that the server hands out.</summary>
[Record]
public partial class OrvaneConfig
{
    [Field(1)] public partial BattleConfig? BattleConfig { get; set; }
    [Field(2)] public partial EnergyConfig? EnergyConfig { get; set; }
    [Field(3)] public partial GeneralConfig? GeneralConfig { get; set; }
    [Field(4)] public partial NurturingConfig? NurturingConfig { get; set; }
    [Field(5)] public partial CurrencyConversionConfig? CurrencyConversionConfig { get; set; }
    [Field(6)] public partial PlayerConfig? PlayerConfig { get; set; }
    [Field(7)] public partial BreedingConfig? BreedingConfig { get; set; }
    [Field(8)] public partial QuestConfig? QuestConfig { get; set; }
    [Field(9)] public partial AlphaConfig? AlphaConfig { get; set; }
    [Field(11)] public partial SocialConfig? SocialConfig { get; set; }
    [Field(12)] public partial RewardConfig? RewardConfig { get; set; }
    [Field(13)] public partial ExplorationConfig? ExplorationConfig { get; set; }
    [Field(14)] public partial MissionsConfig? MissionsConfig { get; set; }
    [Field(15)] public partial HelpshiftTierConfig? HelpshiftConfig { get; set; }
    [Field(16)] public partial AssetBundleConfig? AssetBundleConfig { get; set; }
    [Field(17)] public partial ProgressionConfig? ProgressionConfig { get; set; }
    [Field(18)] public partial StorageCapacityConfig? StorageCapacityConfig { get; set; }
    [Field(19)] public partial TapjoyConfig? TapjoyConfig { get; set; }
    [Field(20)] public partial RateConfig? RateConfig { get; set; }
    [Field(21)] public partial CoppaConfig? CoppaConfig { get; set; }
    [Field(22)] public partial GoToGachaConfig? GoToGachaConfig { get; set; }
    [Field(23)] public partial PerformanceConfig? PerformanceConfig { get; set; }
    [Field(24)] public partial AvailabilityConfig? AvailabilityConfig { get; set; }
    [Field(25)] public partial SubscriptionConfig? SubscriptionConfig { get; set; }
    [Field(26)] public partial ArenaConfig? ArenaConfig { get; set; }
    [Field(27)] public partial ArenaMatchmakingConfig? ArenaMatchmakingConfig { get; set; }
    [Field(28)] public partial BattleAuthorityConfig? BattleAuthorityConfig { get; set; }
    [Field(29)] public partial ShopConfig? ShopConfig { get; set; }
    [Field(30)] public partial NotificationConfig? NotificationConfig { get; set; }
    [Field(31)] public partial DraftConfig? DraftConfig { get; set; }
    [Field(32)] public partial AnalyticsConfig? AnalyticsConfig { get; set; }
    [Field(33)] public partial RewardVideoConfig? RewardVideoConfig { get; set; }
    [Field(34)] public partial SKAdNetworkTrackingConfig? SkAdNetworkTrackingConfig { get; set; }
}
