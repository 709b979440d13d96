namespace Kelvar.Data;

/// <summary>Dragons that belong together in the book.</summary>
[Record]
public partial class BookFamily
{
    [Field(1)] public partial string? Id { get; set; }
    [Field(2)] public partial string? TitleId { get; set; }
    [Field(5)] public partial List<BookFamilyReward>? Rewards { get; set; }

    /// <summary>Guids of the dragons' entities.</summary>
    [Field(6)] public partial List<string>? Dragons { get; set; }
}
