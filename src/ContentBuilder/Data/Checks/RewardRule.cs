/*
 * Looks through the rewards for mistakes in shape, amount and weight, and yields each with the
 * entry it stands in. Check first runs what compares entries with one another, such as steps in a
 * series or draws of the same rarity, and then takes each reward by itself. A reward that holds
 * itself makes the database throw InvalidDataException: the private Check turns that into a
 * reason, while CertainIn answers with nothing, so that the other checks can go on. Findings are
 * made lazily, as the caller reads them.
 */
using System.Globalization;
using System.Text.RegularExpressions;
using Kelvar.Data;

namespace Kelvar.ContentBuilder.Data.Checks;

/// <summary>Rewards give something, and none holds itself.</summary>
public sealed partial class RewardRule : Rule
{
    /// <summary>
    /// Compared letter by letter with the names of the entries. If the reward is renamed without
    /// this, FindMissingColours finds no gift and says nothing.
    /// </summary>
    private const string FirstGift = "new player";
    /// <summary>
    /// How many times the smallest weight of its rarity an option may have in FindUneven, if the
    /// rarity has at least FewestAlike options or just one of the two dragons is shown. With a
    /// smallest weight of 2 that is 80; otherwise MostAlone applies, and the limit is 10.
    /// </summary>
    private const int MostFavour = 40;

    /// <summary>Of a dragon that is favoured alone, or alone left behind.</summary>
    private const int MostAlone = 5;
    /// <summary>
    /// Shared by several checks: the size of a rarity in FindUneven and FindAlone, the dragons a
    /// table must have in FindForgotten, and the colours of a resource in Check. A change moves all
    /// of them.
    /// </summary>
    private const int FewestAlike = 4;

    /// <summary>Of a reward to both of those with the numbers before and after its own.</summary>
    private const int MostTimesBeside = 4;

    /// <summary>
    /// One entry can be told several times, for different reasons. The entry is null where the
    /// mistake stands in the options. A reward that holds itself still goes through the later
    /// checks, so what is added there must bear one.
    /// </summary>
    public override IEnumerable<(Entity? Entry, string Reason)> Check(GameContent content)
    {
        // A table without a list of entries passes, and so does one whose list is empty. However
        // many entries are wrong, the table is told once.
        foreach (var (entry, _) in All<NoiseTableData>(content.Rewards).Where(static table => table.Component.Entries?.TrueForAll(static entry => entry.IsValid(null)) == false))
        {
            yield return (entry, "Each entry needs a weight above 0, and a multiplier of -1 or more: nobody loses more than all of it.");
        }

        // Chests are counted by their reward, so three with the same one give a single message.
        // Without a config for the raids there is nothing to count.
        foreach (var (reward, _) in (content.Options.AlphaConfig?.ChestConfigs ?? []).CountBy(static chest => chest.RewardGuid!).Where(static reward => reward.Value > 1))
        {
            yield return (null, $"options: Two chests of the raids hold \"{reward}\", though one takes more keys. Check their rewardGuid.");
        }

        // These three compare entries across the whole database, so they run once, and not for
        // each reward in the loop below.
        foreach (var mistake in FindOutOfStep(content.Rewards).Concat(FindMissingColours(content)).Concat(FindForgotten(content)))
        {
            yield return mistake;
        }

        foreach (var (entry, head) in All<RewardTypeData>(content.Rewards))
        {
            // Only the first reason comes back, so a reward with two faults of this sort shows the
            // second when the first is mended.
            if (Check(entry, head, content) is { } reason)
            {
                yield return (entry, reason);
            }

            // FindAlone is asked only when FindUneven finds nothing, so a draw is told at most
            // once for its weights. Both find nothing in a reward that isn't a draw.
            if ((FindUneven(RewardsDatabase.GetWeightedReward(entry), entry.Name!, content) ?? FindAlone(RewardsDatabase.GetWeightedReward(entry), entry.Name!, content)) is { } uneven)
            {
                yield return (entry, uneven);
            }

            // Only the direct parts of a list are compared. Coins in the list and coins in a list
            // within it aren't taken for a repetition.
            foreach (var (resource, _) in ResourcesIn(RewardsDatabase.GetListReward(entry), content).CountBy(static resource => resource).Where(static resource => resource.Value > 1))
            {
                yield return (entry, $"It gives {resource} twice. Write the sum, or what the second should be.");
            }

            // Resources that differ only by colour fall into one group, and groups of fewer than
            // four are passed over.
            foreach (var alike in CertainIn(entry, content.Rewards).GroupBy(static part => DragonColour.Without(part.Key)).Where(static alike => alike.Count() >= FewestAlike))
            {
                var (least, most) = (alike.MinBy(static part => part.Value), alike.MaxBy(static part => part.Value));
                // The limit itself is allowed: beside a least amount of 100, 400 passes and 401 is
                // told.
                if (most.Value > MostTimesBeside * least.Value)
                {
                    yield return (entry, $"It gives {most.Value} {most.Key}, and {least.Value} {least.Key}. Check both.");
                }
            }

            // "three eggs" that gives coins is told, as its name speaks of eggs. A part such as
            // "egg bag 2" is exempt if there is an "egg bag", because it is named after the whole
            // and not after what it holds.
            if (RewardsDatabase.GetResourceReward(entry) is { ResourceType: var held } && !IsPart(entry, content.Rewards) && ResourceNames.FindOther(entry.Name!, held) is { } other)
            {
                yield return (entry, $"It is called after {other}, and gives {held}. Check both.");
            }

            // The highest amount that the reward can give is what counts. A reward without an
            // amount is taken as 0.
            if (RewardsDatabase.GetResourceReward(entry) is { ResourceType: var stored } && FindExcess(content, stored, head.Amount?.MaxAmount ?? 0) is { } excess)
            {
                yield return (entry, excess);
            }
        }
    }

    /// <summary>Gems of a colour do nothing for who has no dragon of it.</summary>
    private static IEnumerable<(Entity? Entry, string Reason)> FindMissingColours(GameContent content) =>
        from gift in content.Rewards.GetAllEntities()
        where gift.Name == FirstGift
        let team = content.Rewards.SplitFlattenReward([gift.Guid!]).Dragons.Keys.Select(dragon => content.Dragons.GetDragonById(dragon)?.ClassType).ToHashSet()
        from colour in content.Dragons.GetTable<DragonData>().Where(static dragon => dragon.Species.CanBeTrained()).Select(static dragon => dragon.ClassType).Distinct()
        where !team.Contains(colour)
        select ((Entity?)gift, $"A new player gets no {colour} dragon, and gems of that colour are lost on him. Check the dragons.");

    /// <summary>Whoever a draw or an egg leaves out, though it gives all others who are as rare.</summary>
    private static IEnumerable<(Entity? Entry, string Reason)> FindForgotten(GameContent content)
    {
        // Options that give no dragon drop out here. A table comes once for each pair of rarity
        // and elite among its dragons, so a mixed draw is compared separately for each.
        var tables = (
            from entry in content.Rewards.GetAllEntities()
            let dragons = (RewardsDatabase.GetWeightedReward(entry)?.RewardGuids ?? []).Select(option => content.Dragons.GetDragonByEntityGuid(RewardsDatabase.GetDragonReward(content.Rewards.GetEntity(option.Key))?.DragonGuid)).OfType<DragonData>().ToList()
            from alike in dragons.GroupBy(static dragon => (dragon.Rarity, dragon.IsElite))
            select (Entry: entry, Kind: alike.Key, Dragons: alike.Select(static dragon => dragon.Id!).ToHashSet())).ToList();
        // "All" are the dragons that tables of this kind give between them, so one that is in no
        // table isn't missed. If they are five, a table with four is told, and one with three is
        // taken for a choice of its own.
        return
            from kind in tables.GroupBy(static table => table.Kind)
            let all = kind.SelectMany(static table => table.Dragons).Distinct().ToList()
            from table in kind
            where table.Dragons.Count == all.Count - 1 && table.Dragons.Count >= FewestAlike
            select ((Entity?)table.Entry, $"It gives all others who are {kind.Key.Rarity}, but not {all.Find(dragon => !table.Dragons.Contains(dragon))}. Was it forgotten?");
    }

    /// <summary>Of "eggs of region 3", "eggs of region 4" and "eggs of region 5" the second gives about as much as the others.</summary>
    private static IEnumerable<(Entity? Entry, string Reason)> FindOutOfStep(RewardsDatabase rewards) =>
        from entry in rewards.GetAllEntities()
        let name = StepName().Match(entry.Name!)
        where name.Success
        let place = int.Parse(name.Groups[2].Value, CultureInfo.InvariantCulture)
        let beside = new[] { place - 1, place + 1 }.Select(other => CertainIn(rewards.GetEntity($"{name.Groups[1].Value}{other}"), rewards)).ToList()
        from part in CertainIn(entry, rewards)
        let amounts = beside.ConvertAll(other => other.GetValueOrDefault(part.Key))
        where amounts.Min() > 0 && (part.Value * MostTimesBeside < amounts.Min() || part.Value > MostTimesBeside * amounts.Max())
        select ((Entity?)entry, $"It gives {part.Value} {part.Key}, and those of the steps before and after it {amounts[0]} and {amounts[1]}. Check the amount.");

    /// <summary>Nothing for a list that holds itself, which is told as such.</summary>
    private static Dictionary<ResourceType, int> CertainIn(Entity? reward, RewardsDatabase rewards)
    {
        try
        {
            return rewards.GetCertainResources(reward);
        }
        catch (InvalidDataException)
        {
            // An empty map lets the callers find nothing here. If the exception went on, it would
            // end the whole enumeration and lose the findings still to come.
            return [];
        }
    }

    /// <summary>What nobody could keep, when an amount goes beyond the largest store.</summary>
    public static string? FindExcess(GameContent content, ResourceType resource, int amount)
    {
        // The largest store among the buildings that make this resource. If none does, the room is
        // int.MaxValue, and no amount is too much.
        var room = All<GeneratorBuildingData>(content.Buildings).Select(static building => building.Component.Generator).Where(generator => generator?.ResourceType == resource)
            .Select(static generator => generator!.PlayerStorage).DefaultIfEmpty(int.MaxValue).Max();
        // An amount that just fills the largest store passes: with room for 500, 501 is the first
        // to be told.
        return amount > room ? $"{amount} {resource} go into no store: the largest holds {room}. Check the amount." : null;
    }

    /// <summary>A draw may favour those whom it shows, but not so that only one of a rarity ever comes, and of a few others none much.</summary>
    private static string? FindUneven(WeightedRewardData? draw, string name, GameContent content) => (
        from option in draw?.RewardGuids ?? []
        let dragon = content.Dragons.GetDragonByEntityGuid(RewardsDatabase.GetDragonReward(content.Rewards.GetEntity(option.Key))?.DragonGuid)
        where dragon is not null
        group option by dragon.Rarity into alike
        let least = alike.MinBy(static option => option.Value)
        from option in alike
        where option.Value > (alike.Count() >= FewestAlike || IsShown(name, option.Key, content) != IsShown(name, least.Key, content) ? MostFavour : MostAlone) * least.Value
        select $"The weight of {option.Key} is {option.Value}, and that of {least.Key}, who is as rare, {least.Value}. Check both.").FirstOrDefault();

    /// <summary>Whoever is favoured among the dragons of his rarity is so with others, or is what the draw is about.</summary>
    private static string? FindAlone(WeightedRewardData? draw, string name, GameContent content) => (
        from option in draw?.RewardGuids ?? []
        let dragon = content.Dragons.GetDragonByEntityGuid(RewardsDatabase.GetDragonReward(content.Rewards.GetEntity(option.Key))?.DragonGuid)
        where dragon is not null
        group option by dragon.Rarity into alike
        where alike.Count() >= FewestAlike
        let usual = alike.Select(static option => option.Value).Order().ElementAt(alike.Count() / 2)
        from option in alike
        where option.Value * MostAlone < usual || (option.Value > MostAlone * usual
            && (!IsShown(name, option.Key, content) || alike.Any(other => other.Value * MostAlone < option.Value && IsShown(name, other.Key, content))))
        where alike.Count(other => other.Value == option.Value) == 1
        select $"The weight of {option.Key} is {option.Value}, and that of all others who are as rare about {usual}. Check it.").FirstOrDefault();

    /// <summary>Whether a draw from this table, a standing one or one of the calendar, shows the dragon.</summary>
    private static bool IsShown(string table, string dragon, GameContent content) =>
        Fields.Within(content.Shop.GetGacha()).OfType<Gacha>().Any(draw => draw.Rewards == table && draw.PromoDragons?.Contains(dragon) == true)
        || content.Calendar.Entries.SelectMany(static entry => entry.Turns).Any(payload => payload.Contains($"\"{table}|", StringComparison.Ordinal) && payload.Contains($"\"{dragon}|", StringComparison.Ordinal));

    /// <summary>What stands within another reward has the name of that one, with a number.</summary>
    private static bool IsPart(Entity entry, RewardsDatabase rewards) => StepName().Match(entry.Name!) is { Success: true } name && rewards.GetEntity(name.Groups[1].Value[..^1]) is not null;

    /// <summary>
    /// Parts that aren't plain resources drop out. A resource that stands twice in the list comes
    /// twice, which Check needs for its count.
    /// </summary>
    private static IEnumerable<ResourceType> ResourcesIn(ListRewardData? list, GameContent content) =>
        (list?.RewardGuids ?? []).Select(part => RewardsDatabase.GetResourceReward(content.Rewards.GetEntity(part))).OfType<ResourceRewardData>().Select(static resource => resource.ResourceType);

    /// <summary>
    /// Gives the first thing wrong with the reward itself, or null. Circles come first, then the
    /// shape that its type asks for, then the amount.
    /// </summary>
    private static string? Check(Entity entry, RewardTypeData head, GameContent content)
    {
        try
        {
            // The result is dropped: the call is made only for the exception that a circle of
            // rewards raises.
            content.Rewards.FlattenRewards(entry.Guid);
        }
        catch (InvalidDataException cycle)
        {
            return cycle.Message;
        }

        // The order matters: the case for weights reads the component without a null check,
        // because the one before it has caught draws that lack it or are empty. An amount that
        // comes from a curve isn't judged here, and a reward without an amount passes.
        return head switch
        {
            { RewardType: RewardType.List } when entry.GetComponent<ListRewardData>() is not { RewardGuids.Count: > 0 } => "The list is empty.",
            { RewardType: RewardType.Weighted } when entry.GetComponent<WeightedRewardData>() is not { RewardGuids.Count: > 0 } => "There is nothing to draw.",
            { RewardType: RewardType.Weighted } when entry.GetComponent<WeightedRewardData>()!.RewardGuids!.Values.Any(weight => weight <= 0) =>
                "A weight must be above 0.",
            { Amount.AmountType: not AmountType.Curve, Amount.MaxAmount: < 1 } => "The amount must be above 0.",
            _ => null,
        };
    }

    /// <summary>
    /// "eggs of region 3" gives "eggs of region " and "3". The separator stays with the first
    /// group, so FindOutOfStep can put another number right behind it, and IsPart has to cut it
    /// off. Four digits at most keep int.Parse within range. "box3" has no separator and doesn't
    /// match.
    /// </summary>
    [GeneratedRegex("^(.*[ _])([0-9]{1,4})$")]
    private static partial Regex StepName();
}
