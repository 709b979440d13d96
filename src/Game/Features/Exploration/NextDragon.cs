using Kelvar.Data;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The dragon on the map that the player meets next and doesn't know yet.</summary>
/// <param name="Battles">Those that are still to be won, with the one that brings it.</param>
public sealed record NextDragon(DragonData Kind, int Battles)
{
    public static NextDragon? Find() => ApplicationFacade.GetModel<ExplorationModelV2>().ExplorationState is { } state
        && ExplorationDatabase.Get().GetRegion(state) is { } region
            ? Find(GetBattlesAhead(state, region))
            : null;

    public string Tell() => Localization.Format(Battles == 1 ? "next_dragon_at_once" : "next_dragon", LocalizationUtils.GetDragonName(Kind.Id!), Battles);

    private static NextDragon? Find(IEnumerable<string> nodesAhead)
    {
        var dragons = ApplicationFacade.GetModel<PlayerModel>().Dragons;
        return nodesAhead.Index()
            .Select(static ahead => GetDragon(ahead.Item) is { } kind ? new NextDragon(kind, ahead.Index + 1) : null)
            .FirstOrDefault(next => next != null && !dragons.IsOwned(next.Kind.Id!));
    }

    /// <summary>The names of what the map shows over them, as far as the end of the next region.</summary>
    private static IEnumerable<string> GetBattlesAhead(ExplorationState state, RegionData region)
    {
        var behind = ApplicationFacade.GetModel<ExplorationModelV2>().GetNbNodesInCompletedChapters(state)
            + state.CurrentNodeIndex + (state.CurrentNodeState >= NodeState.BattleWon ? 1 : 0);
        return GetNodes(region).Skip(behind).Concat(ExplorationDatabase.Get().GetRegionAfter(region) is { } next ? GetNodes(next) : []);
    }

    private static IEnumerable<string> GetNodes(RegionData region) =>
        (region.Chapters ?? []).SelectMany(static chapter => chapter.Nodes ?? []).Select(node => RewardsDatabase.NameOfVisible(node.Id!, region.Mode));

    private static DragonData? GetDragon(string rewardName)
    {
        var rewards = RewardsDatabase.Get();
        var reward = rewards.GetEntityByName(rewardName);
        var (least, most) = (1, 1);
        rewards.GetRewardEntityFromList(ref reward, ref least, ref most, out _);
        return DragonDatabase.Get().GetDragonByEntityGuid(reward?.GetComponent<DragonRewardData>()?.DragonGuid);
    }
}
