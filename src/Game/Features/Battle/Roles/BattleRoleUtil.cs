using Kelvar.Data;

namespace Kelvar;

/// <summary>The dragons that share a role or a tag.</summary>
public static class BattleRoleUtil
{
    /// <param name="range">Keeps only those that play the role with this range.</param>
    public static List<DragonData> GetDragonsWithTagRange(IBattleTag? tag, BattleRange? range)
    {
        List<DragonData> kinds = tag switch
        {
            BattleSpecialty role => [.. (DragonDatabase.Get().GetAllDragonsWithSpecialty(role) ?? [])
                .Where(kind => range == null || (kind.SpecialtyId == role.Guid ? kind.RangeId : kind.SubrangeId) == range.Guid).Distinct()],
            BattleSubtag subtag => [.. DragonDatabase.Get().GetAllDragonsWithSubtag(subtag) ?? []],
            _ => [],
        };
        kinds.Sort(SortDragonTags);
        return kinds;
    }

    /// <summary>The rarest first, then by class and name.</summary>
    public static int SortDragonTags(DragonData a, DragonData b) =>
        a.Rarity != b.Rarity ? SortDragons.RarityHighToLowSort(a, b) : a.ClassType != b.ClassType ? SortDragons.ClassSort(a, b) : SortDragons.NameSort(a, b);
}
