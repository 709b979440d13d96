namespace Kelvar.Data;

/// <summary>A chest that is bought outright.</summary>
[Record]
public partial class DirectChestData : IComponent
{
    [Field(1)] public partial string? Guid { get; set; }
    [Field(2), Refers(To.PlayerLevel)] public partial int MinLevel { get; set; }
    [Field(3)] public partial int MaxLevel { get; set; }

    /// <summary>Names the curve that prices one purchase after the other.</summary>
    [Field(4), Refers(To.Curve)] public partial string? CostCurveId { get; set; }
    [Field(5)] public partial DirectChestSize ChestSize { get; set; }
    [Field(6)] public partial bool IsAlwaysVisible { get; set; }
    [Field(7), Refers(To.Nothing)] public partial string? Id { get; set; }
    [Field(8)] public partial int Weight { get; set; }
    [Field(9)] public partial DirectChestType ChestType { get; set; }

    /// <summary>Below 1 there is none.</summary>
    [Field(10), Limit] public partial int PurchaseLimit { get; set; }
    [Field(11), Positive] public partial int DefaultCost { get; set; }
    [Field(12)] public partial ResourceType CostResourceType { get; set; }
    [Field(13)] public partial bool IsVip { get; set; }
    [Field(14), Refers(To.Reward)] public partial string? Rewards { get; set; }

    public bool IsSoldAt(int playerLevel) => MinLevel <= playerLevel && playerLevel <= MaxLevel;

    /// <summary>The price of the next purchase. It climbs along the curve and stays at its end.</summary>
    public int GetCost(int buyCount, CurvesDatabase curves) =>
        !string.IsNullOrEmpty(CostCurveId) && curves.GetIntCurveById(CostCurveId) is { Count: > 0 } curve ? curve.Nearest(buyCount) : DefaultCost;
}
