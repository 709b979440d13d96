namespace Kelvar.Data.OnlineOptions;

/// <summary>What a new player level earns.</summary>
[Record]
public partial class PlayerConfig
{
    [Field(1)] public partial string? TrainDragonXpGuid { get; set; }
    [Field(2)] public partial string? LevelUpDragonXpGuid { get; set; }
    [Field(3)] public partial string? LevelUpRewardGuid { get; set; }
}
