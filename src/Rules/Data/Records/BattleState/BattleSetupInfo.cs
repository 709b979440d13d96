namespace Kelvar.Data;

/// <summary>The server's description of a battle it started.</summary>
[Record]
public partial class BattleSetupInfo
{
    /// <summary>A battle type.</summary>
    [Field(1)] public partial BattleType Type { get; set; }
    [Field(2), Refers(To.Nothing)] public partial string? Category { get; set; }
    [Field(3)] public partial List<DragonInfo>? Team { get; set; }
    [Field(4), Refers(To.Nothing)] public partial string? BattleId { get; set; }
}
