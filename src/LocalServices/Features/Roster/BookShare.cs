using Kelvar.Data;

namespace Kelvar.LocalServices.Features;

/// <summary>The families whose rewards still wait for a prepared player. Those of all others he has claimed.</summary>
internal sealed class BookShare() : PlayerShare<List<string>>("bookRewards")
{
    protected override void Apply(List<string> waiting, Player player)
    {
        var book = player.Content.Book;
        if (waiting.Find(id => book.GetFamilyById(id) is null) is { } unknown)
        {
            throw new InvalidDataException($"The book has no family \"{unknown}\".");
        }

        foreach (var family in book.BookFamilies.Where(family => !waiting.Contains(family.Id!)))
        {
            player.Game.BookState[family.Id!] = [.. Enumerable.Range(0, book.CountOwned(family, player.Game.OwnedDragons))];
        }
    }
}
