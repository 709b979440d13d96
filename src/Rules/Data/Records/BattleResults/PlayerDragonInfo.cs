namespace Kelvar.Data;

/// <summary>One dragon of the player's team as the battle set it up.</summary>
[Record]
public partial class PlayerDragonInfo
{
    [Field(1), Refers(To.Dragon)] public partial string? DragonId { get; set; }
    [Field(2)] public partial int BaseAttack { get; set; }
    [Field(3)] public partial int BaseDefense { get; set; }
    [Field(4)] public partial double SpiritRegen { get; set; }
    [Field(5)] public partial int Level { get; set; }
    [Field(6)] public partial int Tier { get; set; }
}
