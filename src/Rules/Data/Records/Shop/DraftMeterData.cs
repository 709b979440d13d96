namespace Kelvar.Data;

/// <summary>Collects points from the player's draws and pays out at its milestones.</summary>
[Record]
public partial class DraftMeterData : IComponent
{
    [Field(1)] public partial string? Guid { get; set; }
    [Field(2)] public partial string? Id { get; set; }
    [Field(4)] public partial string? ChestRewardId { get; set; }
    [Field(5)] public partial string? ExtraRewardProductId { get; set; }
    [Field(6)] public partial int TimerInDays { get; set; }
    [Field(8)] public partial string? NameId { get; set; }
    [Field(9)] public partial List<DraftMeterMilestone>? Milestones { get; set; }
    [Field(10)] public partial double UpsellMultiplier { get; set; }

    public void SetupFields() => Milestones = [];
}
