namespace Kelvar.Data;

/// <summary>An item for battles, with one ability for each tier.</summary>
[Record]
public partial class BattleItemData : IComponent
{
    [Field(1)] public partial string? Guid { get; set; }
    [Field(2), Refers(To.Nothing)] public partial string? Id { get; set; }
    [Field(3)] public partial List<BattleItemTier>? Tiers { get; set; }

    public void SetupFields() => Tiers = [];
}
