using Kelvar.Data;

namespace Kelvar;

/// <summary>What the map holds ready on the player's way. The game tells of it, and the server keeps it from coming earlier.</summary>
public static class MapPromises
{
    /// <summary>The first dragon ahead that the player never had, as far as the end of the next region, and the battles that are still to be won for it.</summary>
    /// <param name="known">The kinds that he has ever had.</param>
    public static (DragonData Kind, int Battles)? FindNextDragon(this GameContent content, ExplorationState? state, IReadOnlyCollection<string> known)
    {
        if (state == null || content.Exploration.GetRegion(state) is not { } region)
        {
            return null;
        }

        var behind = (region.Chapters ?? []).Take(state.CurrentChapterIndex).Sum(static chapter => chapter.Nodes?.Count ?? 0)
            + state.CurrentNodeIndex + (state.CurrentNodeState >= NodeState.BattleWon ? 1 : 0);
        var ahead = GetNodes(region).Skip(behind).Concat(content.Exploration.GetRegionAfter(region) is { } next ? GetNodes(next) : []);
        foreach (var (index, reward) in ahead.Index())
        {
            if (content.GetDragon(reward) is { } kind && !known.Contains(kind.Id!))
            {
                return (kind, index + 1);
            }
        }

        return null;
    }

    /// <summary>The names of what the map shows over them.</summary>
    private static IEnumerable<string> GetNodes(RegionData region) =>
        (region.Chapters ?? []).SelectMany(static chapter => chapter.Nodes ?? []).Select(node => RewardsDatabase.NameOfVisible(node.Id!, region.Mode));

    private static DragonData? GetDragon(this GameContent content, string rewardName)
    {
        var reward = content.Rewards.GetEntityByName(rewardName);
        var (least, most) = (1, 1);
        content.Rewards.GetRewardEntityFromList(ref reward, ref least, ref most, out _);
        return content.Dragons.GetDragonByEntityGuid(RewardsDatabase.GetDragonReward(reward)?.DragonGuid);
    }
}
