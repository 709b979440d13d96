/*
 * Compares the sections of the book with the dragons in the data and yields a reason for what
 * doesn't fit. Check builds several queries over the same sections: rewards out of reach, rewards
 * given twice, families without a full row of rewards, dragons or titles shown twice, and a lone
 * species in a family. They run only when the caller reads the result, in the order in which they
 * are joined at the end. LastOf serves the query that compares how families end.
 */
using Kelvar.Data;

namespace Kelvar.ContentBuilder.Data.Checks;

/// <summary>Every dragon that players can have is in the book, and each of its rewards can be reached.</summary>
public sealed class BookRule : Rule
{
    /// <summary>To call one of them a stranger.</summary>
    private const int FewestKin = 4;

    public override IEnumerable<(Entity? Entry, string Reason)> Check(GameContent content)
    {
        // Made into a list because it is read again below: for the dragons shown, for the usual
        // last reward and for the test on an empty book.
        var families = content.Book.GetTable<BookSectionData>().SelectMany(static section => section.Families ?? []).ToList();
        var inBook = families.SelectMany(static family => family.Dragons ?? []).ToHashSet();
        var unreachable =
            from section in All<BookSectionData>(content.Book)
            from family in section.Component.Families ?? []
            from reward in family.Rewards ?? []
            where reward.DragonCount < 1 || reward.DragonCount > family.Dragons?.Count
            select ((Entity?)section.Entry, $"The family {family.Id} has {family.Dragons!.Count} dragons, so nobody gets the reward for {reward.DragonCount}.");
        // The groups span all sections, so a dragon is found twice in one family as well as in two
        // sections. The last place is the one told.
        var doubled =
            from section in All<BookSectionData>(content.Book)
            from dragon in (section.Component.Families ?? []).SelectMany(static family => family.Dragons ?? [])
            group section.Entry by dragon into places
            where places.Skip(1).Any()
            select ((Entity?)places.Last(), $"{places.Key}: The book shows it twice. Remove it from one of the families.");
        // Families without a title count under "", since CountBy takes no null as a key. Two of
        // them in one section are told as well.
        var namesakes =
            from section in All<BookSectionData>(content.Book)
            from title in (section.Component.Families ?? []).CountBy(static family => family.TitleId ?? "")
            where title.Value > 1
            select ((Entity?)section.Entry, $"Two of its families have the title \"{title.Key}\". Check both.");
        var repeated =
            from section in All<BookSectionData>(content.Book)
            from family in section.Component.Families ?? []
            from count in (family.Rewards ?? []).CountBy(static reward => reward.DragonCount)
            where count.Value > 1
            select ((Entity?)section.Entry, $"The family {family.Id} has two rewards for {count.Key} dragons. Check their dragonCount.");

        // Ids that lead to no dragon drop out before the count. Of four dragons, three of one
        // species and one other are told, as 3 is 4 - 1; a family split 3 to 2 is not.
        var strangers =
            from section in All<BookSectionData>(content.Book)
            from family in section.Component.Families ?? []
            let kin = (family.Dragons ?? []).Select(content.Dragons.GetDragonById).OfType<DragonData>().ToList()
            where kin.Count >= FewestKin
            let main = kin.CountBy(static dragon => dragon.Species).MaxBy(static species => species.Value)
            where main.Value == kin.Count - 1
            let stranger = kin.Find(dragon => dragon.Species != main.Key)
            select ((Entity?)section.Entry, $"In the family {family.Id} all are {main.Key} but {stranger.Id}, who is {stranger.Species}. Check its dragons.");

        // All families end with the same reward. A longer one may do without a reward for each of its dragons.
        var last = families.Select(LastOf).CountBy(static reward => reward ?? "").OrderByDescending(static reward => reward.Value).FirstOrDefault().Key;
        // With five dragons and rewards for 1, 2 and 3, missing is 4 and 5, and the reason names
        // 5. A gap is let pass if the family ends with the usual reward.
        var unrewarded =
            from section in All<BookSectionData>(content.Book)
            from family in section.Component.Families ?? []
            let count = family.Dragons?.Count ?? 0
            let missing = Enumerable.Range(1, count).Except((family.Rewards ?? []).Select(static reward => reward.DragonCount)).ToList()
            where missing.Count > 0 && LastOf(family) != last
            select ((Entity?)section.Entry, $"The family {family.Id} has no reward for {missing[^1]} of its {count} dragons, and doesn't end with \"{last}\" as others do. Add it with \"dragonCount: {missing[^1]}\".");
        // Without any family nothing is told, or each trainable dragon in release would be
        // reported as absent from the book.
        return families.Count == 0 ? [] : unreachable.Concat(repeated).Concat(unrewarded).Concat(doubled).Concat(namesakes).Concat(strangers).Concat(
            from dragon in All<DragonData>(content.Dragons)
            where dragon.Component.InRelease && dragon.Component.Species.CanBeTrained() && !inBook.Contains(dragon.Component.Id!)
            select ((Entity?)dragon.Entry, "The book doesn't show it. Add it to a family in book.yaml."));
    }

    /// <summary>
    /// Rewards for more dragons than the family has are left out, so one that can't be reached
    /// doesn't count as the end. Null if none remains.
    /// </summary>
    private static string? LastOf(BookFamily family) => family.Rewards?.Where(reward => reward.DragonCount <= family.Dragons?.Count).MaxBy(static reward => reward.DragonCount)?.Reward;
}
