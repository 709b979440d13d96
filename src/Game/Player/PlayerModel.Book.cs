using Kelvar.Data;

namespace Kelvar;

/// <content>What the player has claimed in the book of dragons, by the id of the family.</content>
public sealed partial class PlayerModel
{
    private readonly Dictionary<string, List<int>> _bookState = [];

    /// <summary>Families that aren't given keep their state.</summary>
    public void SetBookState(IReadOnlyDictionary<string, List<int>> claimed)
    {
        foreach (var (family, rewards) in claimed)
        {
            _bookState[family] = rewards;
        }
    }

    public List<int> GetBookStateClaimedRewards(string familyId)
    {
        if (!_bookState.TryGetValue(familyId, out var claimed))
        {
            _bookState[familyId] = claimed = [];
        }

        return claimed;
    }

    public int GetOwnedCountByFamily(BookFamily family) => (family.Dragons ?? []).Count(
        guid => DragonDatabase.Get().GetDragonByEntityGuid(guid)?.Id is { } kind && _ownedDragons.Contains(kind));

    public bool CanClaim(string familyId) =>
        BookDatabase.Get().GetFamilyById(familyId) is { } family && GetBookStateClaimedRewards(familyId).Count < GetOwnedCountByFamily(family);

    /// <summary>The first one in the order of the book; none when nothing can be claimed.</summary>
    public BookFamily? GetNextClaimableFamily() => DatabaseManager.TryGetDatabase<BookDatabase>(out var book)
        ? book.BookSections.OrderBy(section => section.Index)
            .SelectMany(section => DragonUtils.GetSortedBookFamilies(section))
            .FirstOrDefault(family => CanClaim(family.Id!))
        : null;

    public int GetClaimableRewardsCount() => DatabaseManager.TryGetDatabase<BookDatabase>(out var book)
        ? book.BookFamilies.Sum(GetOwnedCountByFamily) - _bookState.Values.Sum(claimed => claimed.Count)
        : 0;
}
