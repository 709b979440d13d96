namespace Kelvar.Data;

/// <summary>A tile that lies on the board at the start.</summary>
[Record]
public partial class BattleM3InitTile
{
    [Field(1)] public partial int X { get; set; }
    [Field(2)] public partial int Y { get; set; }
    [Field(3), Refers(To.Nothing)] public partial string? Type { get; set; }
    [Field(4)] public partial TileColor Color { get; set; }
}
