/*
 * Works out how much a reward yields by walking the nested lists and draws that the rewards
 * database holds. Trust is summed into a dictionary that the caller owns, so several rewards can
 * be added up in one. The filters for resources, chests and cards share one flattened view of the
 * reward and differ only in their test on its head. The search for a first name goes down by
 * calling itself through the list and draw lookups, until it meets a reward that holds no others.
 */
using Kelvar.Data;

namespace Kelvar;

/// <content>How much a reward gives, and which reward stands for a whole.</content>
public static partial class RewardUtil
{
    /// <summary>Adds the least trust that a reward gives to each kind of dragon.</summary>
    public static void ExtractDragonTrust(string? rewardGuid, Dictionary<string, int> trust, int multiplier) =>
        ExtractDragonTrustFromEntities(Rewards.GetRewardsForId(rewardGuid), trust, multiplier);

    /// <summary>
    /// The minimum of a draw becomes the multiplier for its entries: with multiplier 3, a draw of
    /// at least 2 and trust of at least 5 in it, 3 * 2 = 6 and then 6 * 5 = 30 is added. A reward
    /// without an amount counts as 0.
    /// </summary>
    public static void ExtractDragonTrustFromEntities(IEnumerable<Entity> rewards, Dictionary<string, int> trust, int multiplier)
    {
        foreach (var reward in rewards)
        {
            var amount = multiplier * (GetHead(reward)?.Amount?.MinAmount ?? 0);
            if (GetHead(reward)?.RewardType == RewardType.Weighted)
            {
                GetEntries(reward).ToList().ForEach(entry => ExtractDragonTrust(entry, trust, amount));
            }
            else if (reward.GetComponent<TrustRewardData>()?.DragonId is { } dragonId)
            {
                trust[dragonId] = trust.GetValueOrDefault(dragonId) + amount;
            }
        }
    }

    public static Dictionary<Entity, double> GetResourceRewards(string? rewardGuid) => Flatten(rewardGuid, head => head.RewardType == RewardType.Resource);

    public static Dictionary<Entity, double> GetChestRewards(string? rewardGuid) => Flatten(rewardGuid, head => head.IsChest);

    /// <summary>Dragons, sheep and trust.</summary>
    public static Dictionary<Entity, double> GetCardRewards(string? rewardGuid) =>
        Flatten(rewardGuid, head => head.RewardType != RewardType.Resource && !head.IsChest);

    /// <summary>The chest that a reward is, or else the first one in it.</summary>
    public static RewardTypeData? GetSingleChestReward(string? rewardGuid) =>
        Rewards.GetRewardsForId(rewardGuid).Prepend(Rewards.GetEntity(rewardGuid)).Select(GetHead).FirstOrDefault(head => head is { IsChest: true });

    /// <summary>The rarity and number of sheep when a draw is between sheep of one rarity.</summary>
    public static (DragonRarity Rarity, int Amount)? GetRandomSheepSetup(Entity reward)
    {
        if (GetHead(reward) is not { RewardType: RewardType.Weighted } head || GetWeights(reward).Count < 2)
        {
            return null;
        }

        // Entries that are no sheep give null and are dropped by OfType, so only the rarities of
        // the sheep are compared.
        var rarities = GetEntries(reward).Select(entry => GetSheep(Rewards.GetEntity(entry))?.Rarity).OfType<DragonRarity>().Distinct().ToList();
        return rarities.Count == 1 ? (rarities[0], head.Amount?.MaxAmount ?? 0) : null;
    }

    /// <summary>The name of the first reward that holds no others.</summary>
    public static string GetFirstRewardIdFromCollection(IEnumerable<string> rewardGuids)
    {
        // An empty collection asks for a null guid, and where no entity is found the answer is an
        // empty string.
        var first = Rewards.GetEntity(rewardGuids.FirstOrDefault());
        return GetHead(first)?.RewardType switch
        {
            RewardType.List => GetRewardIdFromList(first!.Name),
            RewardType.Weighted => GetRewardIdFromWeighted(first!.Name),
            _ => first?.Name ?? "",
        };
    }

    public static string GetRewardIdFromList(string? rewardName) => GetFirstRewardIdOf<ListRewardData>(rewardName);

    public static string GetRewardIdFromWeighted(string? rewardName) => GetFirstRewardIdOf<WeightedRewardData>(rewardName);

    private static string GetFirstRewardIdOf<T>(string? rewardName) where T : class, IComponent =>
        Rewards.GetEntityByNameWithComponent<T>(rewardName) is { } reward ? GetFirstRewardIdFromCollection(GetEntries(reward)) : "";

    /// <summary>
    /// ToDictionary throws on a key that comes twice, so the flattened rewards must name each
    /// entity once.
    /// </summary>
    private static Dictionary<Entity, double> Flatten(string? rewardGuid, Predicate<RewardTypeData> isWanted) => Rewards.FlattenRewards(rewardGuid)
        .Where(total => GetHead(total.Key) is { } head && isWanted(head))
        .ToDictionary(total => total.Key, total => total.Value);
}
