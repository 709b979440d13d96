namespace Kelvar.Data;

/// <summary>A dragon of the book with a reward of its own.</summary>
[Record]
public partial class BookDragon
{
    [Field(1), Refers(To.DragonOrSheep)] public partial string? Id { get; set; }
    [Field(2), Refers(To.Reward)] public partial string? Reward { get; set; }
}
