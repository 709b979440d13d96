namespace Kelvar.Data;

/// <summary>What the ranks up to this one earn at the end of a season.</summary>
[Record]
public partial class ArenaLeaderboardData
{
    /// <summary>The last rank that this row covers.</summary>
    [Field(1)] public partial int Rank { get; set; }
    [Field(2), Refers(To.Reward)] public partial string? RewardGuid { get; set; }
}
