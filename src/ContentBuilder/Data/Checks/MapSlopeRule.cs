/*
 * Looks for numbers on the map that jump. Check goes region by region: four searches judge the
 * rewards, then energy costs are held against what a new player has, then each battle is compared
 * with the one before through FindSteps. The rewards are measured in different ways, against the
 * region's median, the two nodes beside, the nearest amount of the same kind, and the previous
 * region or chapter. GiftsOf supplies two of these searches with the nodes in map order. IsFar
 * decides for battles, energy and the rewards of regions and chapters what is too big a step.
 */
using Kelvar.Data;

namespace Kelvar.ContentBuilder.Data.Checks;

/// <summary>The map gets harder by degrees. A number that stands out from that of the node before is a slip of the pen.</summary>
public sealed class MapSlopeRule : Rule
{
    /// <summary>
    /// Counts in both directions. From level 20 to 30 passes, and 31 is reported.
    /// </summary>
    private const int MostLevels = 10;
    /// <summary>
    /// The factor that IsFar uses.
    /// </summary>
    private const int MostTimes = 3;

    /// <summary>Of one resource, where the end of a region already gives several times as much as the way there.</summary>
    private const int MostTimesGiven = 30;

    /// <summary>Between a node and both of those beside it.</summary>
    private const int MostTimesBeside = 4;

    public override IEnumerable<(Entity? Entry, string Reason)> Check(GameContent content)
    {
        foreach (var region in content.Exploration.GetTable<RegionData>())
        {
            var nodes = (region.Chapters ?? []).SelectMany(static chapter => chapter.Nodes ?? []).ToList();
            // The searches don't know of each other, so one wrong amount can be reported by
            // several of them.
            foreach (var mistake in CompareGifts(region, content).Concat(FindGaps(region, content)).Concat(FindAlone(region, content)).Concat(CompareRewards(region, content)))
            {
                yield return mistake;
            }

            // Without a configured maximum no cost can be above it, and the check falls silent.
            var energy = content.Options.EnergyConfig?.EnergyConfigForType?.GetValueOrDefault(ResourceType.PuzzleEnergy)?.BaseMaxValue ?? int.MaxValue;
            // Each cost is reported once for the region, however many nodes have it.
            foreach (var cost in nodes.Select(static node => node.EnergyCost).Where(cost => cost > energy).Distinct())
            {
                yield return (content.Exploration.GetEntity(region), $"An energyCost is {cost}, and a new player holds {energy}. Check it.");
            }

            // Nodes without a battle drop out, so the battles on both sides of such a gap become
            // neighbours. The list keeps the order of the map, on which the comparison rests.
            var battles = nodes.ConvertAll(node => (Node: node, Battle: content.Battles.GetBattleByNodeIdAndMode(node.Id, region.Mode)!)).FindAll(static node => node.Battle is not null);
            // Starts at the second battle, so the first of a region isn't compared with the end of
            // another region.
            for (var at = 1; at < battles.Count; at++)
            {
                // With the levels 10, 40 and 12, the 40 is reported against 10. The 12 is far from
                // 40 too, but near to 10, so it is passed over and the slip gives one message
                // instead of two.
                var reasons = FindSteps(battles[at - 1], battles[at], energy);

                // After a node that is out of line itself, the next goes on from the one before that.
                var isBack = at > 1 && FindSteps(battles[at - 2], battles[at - 1], energy).Count > 0 && FindSteps(battles[at - 2], battles[at], energy).Count == 0;
                foreach (var reason in isBack ? [] : reasons)
                {
                    yield return (content.Battles.GetEntity(battles[at].Battle), $"{reason} Check both.");
                }
            }
        }
    }

    /// <summary>
    /// A cost above the energy of a new player is reported by Check already. Comparing it with its
    /// neighbours would only repeat that, so energy is then left out and the battles alone are
    /// compared.
    /// </summary>
    private static List<string> FindSteps((Node Node, BattleData Battle) before, (Node Node, BattleData Battle) next, int energy) =>
        [.. Compare(before.Battle, next.Battle), .. Math.Max(before.Node.EnergyCost, next.Node.EnergyCost) > energy ? [] : Compare(before.Node, next.Node)];

    /// <summary>What a region and its chapters give on top of their nodes.</summary>
    private static IEnumerable<(Entity? Entry, string Reason)> CompareRewards(RegionData region, GameContent content)
    {
        // Both kinds of reward are put into one list of a reward and the one numbered just below
        // it. Where either is missing there is nothing to compare and the pair is dropped.
        var (number, mode, rewards) = (region.Number, region.Mode, content.Rewards);
        List<(string What, Entity? Reward, Entity? Before)> parts =
        [
            ("region", rewards.GetRegionRewardEntity(number, mode), rewards.GetRegionRewardEntity(number - 1, mode)),
            .. Enumerable.Range(1, region.Chapters?.Count ?? 0)
                .Select(chapter => ("chapter", rewards.GetChapterRewardEntity(number, chapter, mode), rewards.GetChapterRewardEntity(number, chapter - 1, mode))),
        ];
        // Resources count only if both rewards hold them. One that is new or has gone isn't a
        // mistake here.
        return
            from part in parts
            where part.Reward is not null && part.Before is not null
            let earlier = rewards.SplitFlattenReward([part.Before.Guid!]).Resources
            from resource in rewards.SplitFlattenReward([part.Reward.Guid!]).Resources
            where earlier.TryGetValue(resource.Key, out var amount) && IsFar(resource.Value, amount)
            select ((Entity?)part.Reward, $"The {part.What} gives {resource.Value} {resource.Key}, and the one before {earlier[resource.Key]}. Check both.");
    }

    private static IEnumerable<(Entity? Entry, string Reason)> CompareGifts(RegionData region, GameContent content)
    {
        // Collects every amount of a resource in the region with the reward it comes from. Index
        // counts from 0 and the rewards from 1, hence the added 1.
        var given =
            from chapter in (region.Chapters ?? []).Index()
            from node in (chapter.Item.Nodes ?? []).Index()
            let reward = content.Rewards.GetNodeRewardEntity(region.Number, chapter.Index + 1, node.Index + 1, region.Mode)
            where reward is not null
            from resource in content.Rewards.SplitFlattenReward([reward.Guid!]).Resources
            group (Entry: reward, Amount: resource.Value) by resource.Key;
        // The median serves as the usual amount, because a single slip hardly moves it, as it
        // would an average. Of 10, 10, 20 and 700 it takes the third, 20, and 700 is above 30 * 20
        // = 600. With two gifts it takes the larger one, so neither is reported.
        return
            from resource in given
            let usual = resource.Select(static gift => gift.Amount).Order().ElementAt(resource.Count() / 2)
            from gift in resource
            where gift.Amount > MostTimesGiven * usual
            select ((Entity?)gift.Entry, $"It gives {gift.Amount} {resource.Key}, and other nodes of the region about {usual}. Check the amount.");
    }

    /// <summary>A node that gives far less or more than both beside it. The last one is the great dragon's.</summary>
    private static IEnumerable<(Entity? Entry, string Reason)> FindGaps(RegionData region, GameContent content)
    {
        // The first node has nothing before it and is compared with the two after it. Both
        // neighbours must give the resource, so a default of 0 for a missing one ends the
        // comparison. Between 90 and 100, a gift of 20 is reported, as 20 * 4 = 80 is below 90,
        // and so is 500, which is above 4 * 100.
        var gifts = GiftsOf(region, content);
        return
            from at in Enumerable.Range(0, Math.Max(gifts.Count - 1, 0))
            from resource in gifts[at].Given
            let beside = new[] { gifts.ElementAtOrDefault(at == 0 ? 2 : at - 1), gifts[at + 1] }.Select(gift => gift.Given?.GetValueOrDefault(resource.Key) ?? 0).Order().ToList()
            where beside[0] > 0 && (resource.Value * MostTimesBeside < beside[0] || resource.Value > MostTimesBeside * beside[1])
            select ((Entity?)gifts[at].Entry, $"It gives {resource.Value} {resource.Key}, and the nodes beside it {beside[0]} and {beside[1]}. Check the amount.");
    }

    /// <summary>A node that gives far less or more of something than all others that give it, which may be few. Scales of all colours are alike.</summary>
    private static IEnumerable<(Entity? Entry, string Reason)> FindAlone(RegionData region, GameContent content) =>
        from gift in GiftsOf(region, content).SkipLast(1)
        from resource in gift.Given
        group (gift.Entry, Amount: resource.Value) by DragonColour.Without(resource.Key) into alike
        where alike.Skip(1).Any()
        let sorted = alike.OrderBy(static gift => gift.Amount).ToList()
        let odd = sorted[0].Amount * MostTimesBeside < sorted[1].Amount ? (sorted[0], Next: sorted[1]) : sorted[^1].Amount > MostTimesBeside * sorted[^2].Amount ? (sorted[^1], Next: sorted[^2]) : default
        where odd.Next.Amount > 0
        select (odd.Item1.Entry, $"It gives {odd.Item1.Amount} {alike.Key}, and other nodes of the region {odd.Next.Amount}. Check the amount.");

    /// <summary>
    /// Nodes without a reward stay in as entries that give nothing. Leaving them out would shift
    /// the places and make nodes neighbours that aren't.
    /// </summary>
    private static List<(Entity? Entry, IReadOnlyDictionary<ResourceType, int> Given)> GiftsOf(RegionData region, GameContent content) =>
    [
        .. from chapter in (region.Chapters ?? []).Index()
           from node in (chapter.Item.Nodes ?? []).Index()
           let reward = content.Rewards.GetNodeRewardEntity(region.Number, chapter.Index + 1, node.Index + 1, region.Mode)
           select (reward, content.Rewards.SplitFlattenReward(reward is null ? [] : [reward.Guid!]).Resources),
    ];

    private static IEnumerable<string> Compare(BattleData before, BattleData battle)
    {
        // The strongest enemy stands for the whole battle.
        var (level, levelBefore) = (LevelOf(battle), LevelOf(before));
        if (Math.Abs(level - levelBefore) > MostLevels)
        {
            yield return $"Its enemies are of level {level}, and those of the node before of level {levelBefore}.";
        }

        // Where the files say nothing, the build works it out.
        if (battle.PowerRating > 0 && before.PowerRating > 0 && IsFar(battle.PowerRating, before.PowerRating))
        {
            yield return $"Its powerRating is {battle.PowerRating}, and that of the node before {before.PowerRating}.";
        }
    }

    /// <summary>
    /// A step from a cost of 0 to any cost above it counts as far.
    /// </summary>
    private static IEnumerable<string> Compare(Node before, Node node) => IsFar(node.EnergyCost, before.EnergyCost)
        ? [$"Its energyCost is {node.EnergyCost}, and that of the node before {before.EnergyCost}."]
        : [];

    /// <summary>
    /// DefaultIfEmpty puts in a 0, as Max would throw on an empty list of enemies. A battle without
    /// enemies is therefore of level 0.
    /// </summary>
    private static int LevelOf(BattleData battle) => battle.Enemies?.Select(static enemy => enemy.Level).DefaultIfEmpty().Max() ?? 0;

    /// <summary>
    /// Works both ways, so the order of the numbers doesn't matter. 10 and 30 are not far apart, 10
    /// and 31 are. Beside 0 every positive number is far.
    /// </summary>
    private static bool IsFar(int number, int other) => number > MostTimes * other || other > MostTimes * number;
}
