using Kelvar.Data;

namespace Kelvar.LocalServices.Features;

/// <summary>Something that has just happened to a player and may bring up an offer.</summary>
internal sealed record Feat(OfferCondition Condition, int Level = 0, string? NodeId = null, DragonData? Kind = null, int Tier = 0)
{
    /// <summary>What an offer doesn't say, it doesn't ask for.</summary>
    public bool Meets(DynamicOfferData offer) => offer.Condition == Condition
        && (offer.Level == 0 || offer.Level == Level)
        && (string.IsNullOrEmpty(offer.NodeId) || offer.NodeId == NodeId)
        && (offer.Tier == 0 || offer.Tier == Tier)
        && (string.IsNullOrEmpty(offer.DragonId) || offer.DragonId == Kind?.Id)
        && (offer.Color == DragonClass.Invalid || offer.Color == Kind?.ClassType)
        && (offer.Species == DragonSpecies.Invalid || offer.Species == Kind?.Species)
        && (offer.Rarities is not { Count: > 0 } rarities || (Kind != null && rarities.Contains(Kind.Rarity)));
}

/// <summary>How far a player has come. Comparing two of these spares every feature telling the shop of what it has done.</summary>
/// <param name="Kinds">How many kinds of dragons he has ever had.</param>
/// <param name="Levels">Of his dragons, by their uids.</param>
/// <param name="OpenNodes">The nodes on which he stands without having won there.</param>
internal sealed record Headway(int Level, int Kinds, Dictionary<string, int> Levels, List<(ExplorationMode Mode, string? Id)> OpenNodes)
{
    public static Headway Of(Player player) => new(
        player.PlayerLevel,
        player.Game.OwnedDragons.Count,
        player.Game.Dragons.DistinctBy(dragon => dragon.Uid).ToDictionary(dragon => dragon.Uid, dragon => dragon.Level),
        [
            .. from place in player.State.Exploration.ExplorationModeStates
               where place.CurrentNodeState < NodeState.BattleWon
               let region = player.Content.Exploration.GetRegion(place.ExplorationMode, place.CurrentRegionNumber)
               select (place.ExplorationMode, region?.Chapters?.ElementAtOrDefault(place.CurrentChapterIndex)?.Nodes?.ElementAtOrDefault(place.CurrentNodeIndex)?.Id),
        ]);

    public IEnumerable<Feat> Since(Headway before, Player player)
    {
        var content = player.Content;
        for (var level = before.Level + 1; level <= Level; level++)
        {
            yield return new(OfferCondition.LevelUp, level);
        }

        foreach (var kind in player.Game.OwnedDragons.Skip(before.Kinds).Select(content.Dragons.GetDragonById).Where(kind => kind?.Species != DragonSpecies.Sheep))
        {
            yield return new(OfferCondition.NewDragon, Kind: kind);
        }

        foreach (var dragon in player.Game.Dragons.Where(dragon => dragon.Level > before.Levels.GetValueOrDefault(dragon.Uid, dragon.Level)))
        {
            var kind = content.Dragons.GetDragonById(dragon.Id);
            if (dragon.Level >= Math.Min(content.GetTrainLevel(dragon.Tier + 1), kind?.MaxLevel ?? int.MaxValue))
            {
                yield return new(OfferCondition.MaxDragon, Kind: kind, Tier: dragon.Tier);
            }
        }

        foreach (var (mode, nodeId) in before.OpenNodes.Except(OpenNodes).Where(node => node.Id != null))
        {
            // The nodes of both modes have the same ids, and offers name those of the first.
            var named = mode == ExplorationMode.Normal ? nodeId : null;
            yield return new(OfferCondition.NodeFinished, NodeId: named);
            if (content.FindAlpha(content.Battles.GetBattleByNodeIdAndMode(nodeId, mode)) is { } alpha)
            {
                yield return new(OfferCondition.AlphaDefeated, NodeId: named, Kind: alpha);
            }
        }
    }
}
