using Kelvar.Data;

namespace Kelvar.ContentBuilder.Data.Checks;

/// <summary>Every dragon that players can have is in the book.</summary>
public sealed class BookRule : Rule
{
    public override IEnumerable<(Entity? Entry, string Reason)> Check(GameContent content)
    {
        var families = content.Book.GetTable<BookSectionData>().SelectMany(static section => section.Families ?? []).ToList();
        var inBook = families.SelectMany(static family => family.Dragons ?? []).ToHashSet();
        return families.Count == 0 ? [] :
            from dragon in All<DragonData>(content.Dragons)
            where dragon.Component.InRelease && dragon.Component.Species.CanBeTrained() && !inBook.Contains(dragon.Component.Id!)
            select ((Entity?)dragon.Entry, "The book doesn't show it. Add it to a family in book.yaml.");
    }
}
