/*
 * Groups BookFamily entries under a title key; each family in turn lists its dragons and the
 * rewards for owning enough of them.
 */
namespace Kelvar.Data;

/// <summary>A section of the book of dragons.</summary>
[Record]
public partial class BookSectionData : IComponent
{
    [Field(1)] public partial string? Guid { get; set; }
    [Field(3), Refers(To.Text)] public partial string? TitleId { get; set; }
    [Field(4)] public partial List<BookFamily>? Families { get; set; }
    [Field(5)] public partial int Index { get; set; }
    [Field(6)] public partial bool AlphabeticalSorting { get; set; }
}
