namespace Kelvar.Data;

/// <summary>The player's swap in one turn. A turn without one carries a move with no field set.</summary>
[Record]
public partial class PlayerMove
{
    [Field(1)] public partial int XFrom { get; set; }
    [Field(2)] public partial int YFrom { get; set; }
    [Field(3)] public partial int XTo { get; set; }
    [Field(4)] public partial int YTo { get; set; }
}
