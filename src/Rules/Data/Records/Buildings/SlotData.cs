namespace Kelvar.Data;

/// <summary>A place where eggs hatch: its cost, its time and what comes out.</summary>
[Record]
public partial class SlotData : IComponent
{
    [Field(1)] public partial string? Guid { get; set; }
    [Field(2)] public partial SlotType SlotType { get; set; }
    [Field(5)] public partial List<CostData>? UseCosts { get; set; }

    /// <summary>In seconds.</summary>
    [Field(6), Positive] public partial int UseTime { get; set; }
    [Field(8), Refers(To.Reward)] public partial string? RewardId { get; set; }
    [Field(9)] public partial HatchSlotType HatchType { get; set; }

    /// <summary>The text with the name of the nest; the next says what it is good for.</summary>
    public string TitleKey => $"hatch_{HatchType}_slot_title".ToLowerInvariant();

    public string MessageKey => $"hatch_{HatchType}_slot_content".ToLowerInvariant();

    public void SetupFields() => UseCosts = [new CostData()];

    public void RemoveCost(CostData data) => UseCosts?.Remove(data);
}
