namespace Kelvar.Data;

/// <summary>One step of the trophy road.</summary>
[Record]
public partial class ArenaStandingData
{
    [Field(1), Graded] public partial int TrophyCount { get; set; }
    [Field(2), Refers(To.Reward)] public partial string? RewardGuid { get; set; }

    /// <summary>Opens a place in the defence team.</summary>
    [Field(3)] public partial bool NewTeamSlot { get; set; }
    [Field(4)] public partial ArenaStanding Standing { get; set; }
}
