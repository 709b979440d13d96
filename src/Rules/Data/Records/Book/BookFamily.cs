namespace Kelvar.Data;

/// <summary>Dragons that belong together in the book.</summary>
[Record]
public partial class BookFamily
{
    [Field(1), Refers(To.Nothing)] public partial string? Id { get; set; }
    [Field(2), Refers(To.Text)] public partial string? TitleId { get; set; }
    [Field(5)] public partial List<BookFamilyReward>? Rewards { get; set; }

    /// <summary>Guids of the dragons' entities.</summary>
    [Field(6), Refers(To.DragonOrSheep)] public partial List<string>? Dragons { get; set; }
}
