/*
 * Holds three ids for OrvaneConfig.PlayerConfig. Only LevelUpRewardGuid is marked as referring to
 * a reward; the others refer to nothing.
 */
namespace Kelvar.Data.OnlineOptions;

/// <summary>What a new player level earns.</summary>
[Record]
public partial class PlayerConfig
{
    [Field(1), Refers(To.Nothing)] public partial string? TrainDragonXpGuid { get; set; }
    [Field(2), Refers(To.Nothing)] public partial string? LevelUpDragonXpGuid { get; set; }
    [Field(3), Refers(To.Reward)] public partial string? LevelUpRewardGuid { get; set; }
}
