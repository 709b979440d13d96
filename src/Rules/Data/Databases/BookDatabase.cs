namespace Kelvar.Data;

/// <summary>The book of dragons.</summary>
[EcsDatabase("Book", "BIN_BOOK")]
public sealed class BookDatabase : EcsDatabase<BookDatabase>
{
    private readonly BackgroundCache<Dictionary<string, BookFamily>> _familyByDragon;

    public BookDatabase() => _familyByDragon = new(FindFamilies);

    public IReadOnlyList<BookSectionData> BookSections => GetTable<BookSectionData>();

    public IReadOnlyList<BookFamily> BookFamilies { get; private set; } = [];

    /// <summary>The guids of all dragons of the book, in order. A dragon of two families stands here twice.</summary>
    public IReadOnlyList<string> BookDragons { get; private set; } = [];

    /// <summary>The family of each dragon, by the guid of the dragon's entity.</summary>
    public IReadOnlyDictionary<string, BookFamily> FamilyByDragonId => _familyByDragon.Value;

    /// <summary>How many entries of the book players can fill.</summary>
    public int DragonCount => BookFamilies
        .SelectMany(family => (family.Dragons ?? []).Distinct())
        .Count(dragon => Content!.Dragons.GetDragonByEntityGuid(dragon) is { InRelease: true });

    public override void BuildCache()
    {
        BookFamilies = [.. BookSections.SelectMany(section => section.Families ?? [])];
        BookDragons = [.. BookFamilies.SelectMany(family => family.Dragons ?? [])];
        _familyByDragon.Prepare();
    }

    public BookSectionData? GetSectionByGuid(string? guid) => GetTable<BookSectionData>().Find(section => section.Guid == guid);

    public BookFamily? GetFamilyById(string? id) => BookFamilies.FirstOrDefault(family => family.Id == id);

    /// <summary>How many entries of a family are filled by somebody who has owned these kinds.</summary>
    public int CountOwned(BookFamily family, ICollection<string> kinds) =>
        (family.Dragons ?? []).Count(dragon => Content!.Dragons.GetDragonByEntityGuid(dragon)?.Id is { } kind && kinds.Contains(kind));

    private Dictionary<string, BookFamily> FindFamilies()
    {
        var families = new Dictionary<string, BookFamily>();
        foreach (var family in BookFamilies)
        {
            foreach (var dragon in family.Dragons ?? [])
            {
                families[dragon] = family;
            }
        }

        return families;
    }
}
