namespace Kelvar.Data;

/// <summary>One dragon of a test battle, of either side.</summary>
[Record]
public partial class TestDragon
{
    [Field(1), Refers(To.Nothing)] public partial string? Id { get; set; }
    [Field(2)] public partial int Tier { get; set; }
    [Field(3)] public partial int Level { get; set; }
    [Field(4)] public partial int AbilityRank { get; set; }
    [Field(5)] public partial int InitialDamage { get; set; }
}
