namespace Kelvar.Data;

/// <summary>One tier of a battle item.</summary>
[Record]
public partial class BattleItemTier
{
    [Field(1)] public partial int Tier { get; set; }
    [Field(2), Refers(To.Ability)] public partial string? AbilityId { get; set; }
}
