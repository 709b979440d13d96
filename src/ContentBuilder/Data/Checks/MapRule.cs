/*
 * Checks each region of the map for itself: its landscape and name, its chapters and their ids,
 * then the rewards, dragons, enemies and battles of its nodes. The order matters, since a region
 * without chapters or with an empty chapter is reported and left there, and what follows indexes
 * into the nodes freely. Rewards are found by the positions of chapter and node, counted from 1,
 * but battles by the node's id and the region's mode. FindUngiven compares what a node shows with
 * what it gives.
 */
using Kelvar.Data;

namespace Kelvar.ContentBuilder.Data.Checks;

/// <summary>The map can be walked from the first node to the alpha at the end of each region.</summary>
public sealed class MapRule : Rule
{
    public override IEnumerable<(Entity? Entry, string Reason)> Check(GameContent content)
    {
        // Tells which image prefixes are names of landscapes at all. An image whose prefix no
        // region uses as its environment can't be judged and passes.
        var environments = content.Exploration.GetTable<RegionData>().Select(static region => $"{region.EnvironmentId}").ToHashSet(StringComparer.OrdinalIgnoreCase);
        foreach (var (entry, region) in All<RegionData>(content.Exploration))
        {
            // "Forest_2" shows Forest. That is reported for a region in Desert, provided that some
            // region lies in Forest. Case doesn't matter.
            if (region.LoadingImageName?.Split('_')[0] is { } shown && environments.Contains(shown) && !shown.Equals($"{region.EnvironmentId}", StringComparison.OrdinalIgnoreCase))
            {
                yield return (entry, $"It lies in the landscape {region.EnvironmentId}, and shows \"{region.LoadingImageName}\" while it loads. Check its environmentId and loadingImageName.");
            }

            var chapters = region.Chapters ?? [];
            if (entry.Name != $"{region.Mode}_{region.Number}")
            {
                yield return (entry, $"The region must be named {region.Mode}_{region.Number}.");
            }

            if (chapters.Count == 0 || chapters.Exists(chapter => chapter.Nodes is not { Count: > 0 }))
            {
                yield return (entry, "A region needs chapters, and each chapter nodes.");
                // Everything below takes the nodes as present and not empty, down to the last node
                // of the last chapter, so the region can't go on from here.
                continue;
            }

            for (var at = 0; at < chapters.Count; at++)
            {
                // The first chapter must end in 01 and the tenth in 10. A missing id counts as
                // empty and is reported too.
                if (!(chapters[at].Id ?? "").EndsWith($"{at + 1:00}", StringComparison.Ordinal))
                {
                    yield return (entry, $"The id of chapter {at + 1} is \"{chapters[at].Id}\", and must end in {at + 1:00}. Was it copied?");
                }
            }

            foreach (var (chapter, number) in chapters.Select((chapter, at) => (chapter, at + 1)))
            {
                for (var node = 1; node <= chapter.Nodes!.Count; node++)
                {
                    // One message for each node at most, as FindUngiven stops at the first
                    // difference.
                    if (FindUngiven(content.Rewards, region, number, node) is { } ungiven)
                    {
                        // A node may show something and have no reward at all. The message then
                        // points at the region.
                        yield return (content.Rewards.GetNodeRewardEntity(region.Number, number, node, region.Mode) ?? entry, $"The map shows {ungiven} at the node {chapter.Nodes[node - 1].Id}, but its reward doesn't hold that. Check both.");
                    }
                }
            }

            // Groups the ids of the nodes by the dragon they visibly give. Sheep may come more
            // than once and are left out, while a dragon that the database doesn't know is still
            // counted. Each node adds a dragon once, because the dragons are keys.
            var dragons =
                from chapter in chapters.Select(static (chapter, at) => (chapter.Nodes, Number: at + 1))
                from node in chapter.Nodes!.Select(static (node, at) => (node.Id, Number: at + 1))
                from dragon in content.Rewards.SplitFlattenReward(GuidsOf(content.Rewards.GetVisibleNodeReward(region.Number, chapter.Number, node.Number, region.Mode))).Dragons.Keys
                where content.Dragons.GetDragonById(dragon)?.Species != DragonSpecies.Sheep
                group node.Id by dragon;
            foreach (var dragon in dragons.Where(static nodes => nodes.Skip(1).Any()))
            {
                yield return (entry, $"The nodes {string.Join(" and ", dragon)} both give {dragon.Key}. Give another dragon at one of them.");
            }

            foreach (var chapter in chapters.Where(static chapter => chapter.Nodes!.Count > 1))
            {
                // The pattern matches a list of exactly one. A chapter whose nodes have no battles
                // or enemies gives an empty list and is passed over here, and the missing battles
                // are reported below. Chapters of one node are left out, as a single kind of enemy
                // is natural there.
                if (chapter.Nodes!.SelectMany(node => content.Battles.GetBattleByNodeIdAndMode(node.Id, region.Mode)?.Enemies ?? []).Select(static enemy => enemy.EnemyGuid).Distinct().ToList() is [var only])
                {
                    yield return (entry, $"The chapter {chapter.Id} has no enemies but {only}. Give it four kinds.");
                }
            }

            foreach (var node in chapters.SelectMany(chapter => chapter.Nodes!))
            {
                if (content.Battles.GetBattleByNodeIdAndMode(node.Id, region.Mode) is not { } battle)
                {
                    yield return (entry, $"The node {node.Id} has no battle. Add it.");
                }
                else if (node == chapters[^1].Nodes![^1] && content.FindAlpha(battle) is null)
                {
                    // Reached just for the last node of the last chapter, and only if it has a
                    // battle, so one node never gets both messages.
                    yield return (entry, $"The last node, {node.Id}, must be a battle against an alpha. Copy that of another region.");
                }
            }
        }
    }

    /// <summary>Something that a node shows and doesn't give.</summary>
    private static string? FindUngiven(RewardsDatabase rewards, RegionData region, int chapter, int node)
    {
        var given = rewards.SplitFlattenReward(GuidsOf(rewards.GetNodeRewardEntity(region.Number, chapter, node, region.Mode)));
        var shown = rewards.SplitFlattenReward(GuidsOf(rewards.GetVisibleNodeReward(region.Number, chapter, node, region.Mode)));
        // Resources and trust must match in amount: 50 shown and 60 given is a difference as well.
        // Dragons need only be among those given. What is given without being shown isn't looked
        // at. Resources come first, then dragons, then trust, and null means that all agree.
        return shown.Resources.Where(resource => given.Resources.GetValueOrDefault(resource.Key) != resource.Value).Select(resource => $"{resource.Value} {resource.Key}")
            .Concat(shown.Dragons.Keys.Except(given.Dragons.Keys)).Concat(shown.Trusts.Where(trust => given.Trusts.GetValueOrDefault(trust.Key) != trust.Value).Select(static trust => $"{trust.Value} trust {trust.Key}")).FirstOrDefault();
    }

    /// <summary>
    /// Turns a missing reward into an empty list, so that both sides can be split and compared in
    /// the same way.
    /// </summary>
    private static string[] GuidsOf(Entity? reward) => reward?.Guid is { } guid ? [guid] : [];
}
