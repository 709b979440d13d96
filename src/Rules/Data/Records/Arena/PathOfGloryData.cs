namespace Kelvar.Data;

/// <summary>The trophy road, with the highest step first, and the rewards at the end of a season.</summary>
[Record]
public partial class PathOfGloryData : IComponent
{
    [Field(1)] public partial string? Guid { get; set; }
    [Field(2)] public partial List<ArenaStandingData>? StandingData { get; set; }
    [Field(3)] public partial List<ArenaLeaderboardData>? LeaderboardData { get; set; }
    [Field(4)] public partial List<ArenaSeasonRewardData>? SeasonRewardData { get; set; }
}
