namespace Kelvar.Data;

/// <summary>Collects points from the player's draws and pays out at its milestones.</summary>
[Record]
public partial class DraftMeterData : IComponent
{
    [Field(1)] public partial string? Guid { get; set; }
    [Field(2), Refers(To.Nothing)] public partial string? Id { get; set; }
    [Field(4), Refers(To.Chest)] public partial string? ChestRewardId { get; set; }
    [Field(5), Refers(To.Nothing)] public partial string? ExtraRewardProductId { get; set; }
    [Field(6), Positive, Usual(4)] public partial int TimerInDays { get; set; }
    [Field(8), Refers(To.Text)] public partial string? NameId { get; set; }
    [Field(9)] public partial List<DraftMeterMilestone>? Milestones { get; set; }
    [Field(10), Positive] public partial double UpsellMultiplier { get; set; }

    public void SetupFields() => Milestones = [];

    /// <summary>The points at which it is full.</summary>
    public int GetTopPoints() => Milestones is { Count: > 0 } ? Milestones.Max(static milestone => milestone.PointRequired) : 0;

    /// <summary>The names of the rewards that so many points have earned.</summary>
    public List<string> GetEarnedRewards(int points) =>
        [.. from milestone in Milestones ?? [] where milestone.PointRequired <= points select milestone.RewardId!];

    public bool IsClaimable(DraftMeterStateData state, long now) => state.DraftMeterPoints >= GetTopPoints() || state.ExtraRewardEndTimestamp <= now;

    /// <summary>Whether its time is over before anything was earned.</summary>
    public bool IsBurnt(DraftMeterStateData state, long now) => state.ExtraRewardEndTimestamp <= now && GetEarnedRewards(state.DraftMeterPoints).Count == 0;
}
