/*
 * Walks a reward down to the things it can give and works out the odds of each along the way. The
 * walk starts at odds of 1; lists hand their odds on unchanged, while draws share them out by
 * weight. What is found ends in the guaranteed list or in the last group of chances, and both
 * collections are passed through the whole recursion. The order matters, since a group has to be
 * opened before the entries under it are visited.
 */
using Kelvar.Data;

namespace Kelvar;

/// <content>How likely each thing is that a reward can give.</content>
public static partial class RewardUtil
{
    /// <summary>Odds above this count as certain.</summary>
    public const double OddsGuaranteedValue = 0.999;

    /// <summary>What is certain, and the groups of what is not.</summary>
    public static (List<RewardOdds> Guaranteed, List<List<RewardOdds>> Chances) ExtractRewardsForChestWithOdds(string? rewardGuid)
    {
        var (guaranteed, chances) = (new List<RewardOdds>(), new List<List<RewardOdds>>());
        ExtractRewardsWithOdds(rewardGuid, guaranteed, chances, 1);
        // Groups are opened before it is known whether anything uncertain follows, so those left
        // empty go here.
        chances.RemoveAll(group => group.Count == 0);
        return (guaranteed, chances);
    }

    /// <summary>
    /// A guid that comes twice among the rewards of one id is counted once.
    /// </summary>
    public static void ExtractRewardsWithOdds(string? rewardGuid, List<RewardOdds> guaranteed, List<List<RewardOdds>> chances, double odds) =>
        ExtractRewardFromEntitiesWithOdds(Rewards.GetRewardsForId(rewardGuid).DistinctBy(reward => reward.Guid), guaranteed, chances, odds);

    public static void ExtractRewardFromEntitiesWithOdds(
        IEnumerable<Entity> rewards, List<RewardOdds> guaranteed, List<List<RewardOdds>> chances, double odds)
    {
        foreach (var reward in rewards)
        {
            switch (GetHead(reward)?.RewardType)
            {
                case RewardType.List:
                    ExtractListWithOdds(reward, guaranteed, chances, odds);
                    break;
                case RewardType.Weighted:
                    ExtractWeightedListWithOdds(reward, guaranteed, chances, odds);
                    break;
                default:
                    Add(GetOdds(reward, odds), guaranteed, chances);
                    break;
            }
        }
    }

    public static void ExtractListWithOdds(Entity reward, List<RewardOdds> guaranteed, List<List<RewardOdds>> chances, double parentOdds)
    {
        OpenGroup(chances, parentOdds);
        foreach (var entry in GetEntries(reward))
        {
            ExtractRewardsWithOdds(entry, guaranteed, chances, parentOdds);
        }
    }

    public static void ExtractWeightedListWithOdds(Entity reward, List<RewardOdds> guaranteed, List<List<RewardOdds>> chances, double parentOdds)
    {
        OpenGroup(chances, parentOdds);
        var weights = GetWeights(reward);
        var sum = weights.Values.Sum();
        // With weights 1 and 3 under a certain draw the odds are 1 / 4 = 0.25 and 3 / 4 = 0.75.
        // Rounding can lift an entry to certain: 9999 of 10000 becomes 1. Weights that sum to 0
        // yield nothing, which avoids a division by zero.
        foreach (var (entry, weight) in weights.Where(_ => sum > 0))
        {
            ExtractRewardsWithOdds(entry, guaranteed, chances, Math.Round(weight * parentOdds / sum, 3));
        }
    }

    /// <summary>What is found under a reward that is certain to come makes up a group of its own.</summary>
    private static void OpenGroup(List<List<RewardOdds>> chances, double parentOdds)
    {
        // Below a parent that is itself uncertain no group is opened, so its contents join the
        // last one.
        if (parentOdds > OddsGuaranteedValue)
        {
            chances.Add([]);
        }
    }

    private static RewardOdds? GetOdds(Entity reward, double odds) => GetHead(reward)?.RewardType switch
    {
        RewardType.Resource => new RewardOdds(odds) { Resource = GetResource(reward) },
        RewardType.Dragon => new RewardOdds(odds) { DragonOrSheep = GetDragon(reward)?.Id ?? "" },
        RewardType.Sheep => new RewardOdds(odds) { DragonOrSheep = GetSheep(reward)?.Id ?? "" },
        RewardType.Trust => new RewardOdds(odds) { TrustId = reward.GetComponent<TrustRewardData>()?.DragonId ?? "" },
        _ => null,
    };

    private static void Add(RewardOdds? content, List<RewardOdds> guaranteed, List<List<RewardOdds>> chances)
    {
        if (content is null)
        {
            return;
        }

        // The comparison is strict, so odds of exactly 0.999 still count as a chance.
        if (content.Odds > OddsGuaranteedValue)
        {
            guaranteed.Add(content);
            return;
        }

        // Only a walk that a caller starts with lower odds can get here with no group open.
        if (chances.Count == 0)
        {
            chances.Add([]);
        }

        chances[^1].Add(content);
    }

    private static DragonData? GetDragon(Entity reward) =>
        DragonDatabase.Get().GetDragonByEntityGuid(reward.GetComponent<DragonRewardData>()?.DragonGuid);

    /// <summary>One thing that a reward can give: a resource, a dragon or sheep, or the trust of a kind of dragon.</summary>
    public sealed record RewardOdds(double Odds)
    {
        public ResourceType Resource { get; init; } = ResourceType.Invalid;

        public string DragonOrSheep { get; init; } = "";

        public string TrustId { get; init; } = "";
    }
}
