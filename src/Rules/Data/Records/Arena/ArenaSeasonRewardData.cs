namespace Kelvar.Data;

/// <summary>What a league earns at the end of a season.</summary>
[Record]
public partial class ArenaSeasonRewardData
{
    [Field(1)] public partial ArenaStanding Standing { get; set; }
    [Field(2), Refers(To.Reward)] public partial string? RewardGuid { get; set; }
}
