using Kelvar.Data;

namespace Kelvar;

/// <summary>What the map holds ready on the player's way. The game tells of it, and the server keeps it from coming earlier.</summary>
public static class MapPromises
{
    /// <summary>The first dragon ahead that the player never had, as far as the end of the next region, and the battles that are still to be won for it.</summary>
    /// <param name="known">The kinds that he has ever had.</param>
    public static (DragonData Kind, int Battles)? FindNextDragon(this GameContent content, ExplorationState? state, IReadOnlyCollection<string> known)
    {
        foreach (var (index, node) in content.GetNodesAhead(state).Index())
        {
            if (content.GetDragon(node) is { } kind && !known.Contains(kind.Id!))
            {
                return (kind, index + 1);
            }
        }

        return null;
    }

    /// <summary>The next battle that brings a dragon, by its number in its region. As far ahead as <see cref="FindNextDragon"/> looks.</summary>
    public static (RegionData Region, int Battle)? FindBattleFor(this GameContent content, ExplorationState? state, string dragonId) => content.GetNodesAhead(state)
        .Where(node => content.GetDragon(node)?.Id == dragonId)
        .Select(static node => ((RegionData, int)?)(node.Region, node.Number))
        .FirstOrDefault();

    /// <summary>Those that are still to be won in the player's region, and those of the next.</summary>
    private static IEnumerable<(RegionData Region, int Number, Node Node)> GetNodesAhead(this GameContent content, ExplorationState? state)
    {
        if (state == null || content.Exploration.GetRegion(state) is not { } region)
        {
            return [];
        }

        var behind = (region.Chapters ?? []).Take(state.CurrentChapterIndex).Sum(static chapter => chapter.Nodes?.Count ?? 0)
            + state.CurrentNodeIndex + (state.CurrentNodeState >= NodeState.BattleWon ? 1 : 0);
        return GetNodes(region).Skip(behind).Concat(content.Exploration.GetRegionAfter(region) is { } next ? GetNodes(next) : []);
    }

    private static IEnumerable<(RegionData Region, int Number, Node Node)> GetNodes(RegionData region) =>
        (region.Chapters ?? []).SelectMany(static chapter => chapter.Nodes ?? []).Select((node, index) => (region, index + 1, node));

    /// <summary>The one that the map shows over a battle.</summary>
    private static DragonData? GetDragon(this GameContent content, (RegionData Region, int Number, Node Node) battle)
    {
        var reward = content.Rewards.GetEntityByName(RewardsDatabase.NameOfVisible(battle.Node.Id!, battle.Region.Mode));
        var (least, most) = (1, 1);
        content.Rewards.GetRewardEntityFromList(ref reward, ref least, ref most, out _);
        return content.Dragons.GetDragonByEntityGuid(RewardsDatabase.GetDragonReward(reward)?.DragonGuid);
    }
}
