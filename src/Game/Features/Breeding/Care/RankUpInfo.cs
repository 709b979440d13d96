using Kelvar.Data;

namespace Kelvar;

/// <summary>What the next training of a dragon takes.</summary>
/// <param name="CopyRequirement">How many other dragons of its kind.</param>
public sealed record RankUpInfo(OrderedDictionary<ResourceType, int> RequiredResources, int CopyRequirement)
{
    /// <summary>Nothing for one that is fully grown.</summary>
    public static RankUpInfo Of(PlayerDragonData? dragon) => dragon is { NextTier: >= 1 and var tier }
        ? new(dragon.GetResourceTrainingRequirement(tier), dragon.GetDragonCopyTrainingRequirement(tier))
        : new([], 0);

    /// <summary>The dragon as its next training leaves it.</summary>
    public static PlayerDragonData Train(PlayerDragonData dragon) => new()
    {
        Uid = dragon.Uid,
        Id = dragon.Id,
        Tier = dragon.NextTier,
        Level = dragon.Tier == 0 ? 1 : dragon.Level + 1,
        AbilityRank = dragon.AbilityRank + (dragon.IsAtMaxAbilityRank ? 0 : 1),
    };
}
