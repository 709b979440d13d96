using Kelvar.Data;

namespace Kelvar;

/// <summary>Tells what a reward can give. Nothing is drawn here: the server does that.</summary>
public static partial class RewardUtil
{
    private static RewardsDatabase Rewards => RewardsDatabase.Get();

    /// <summary>Adds what a reward can give, whatever the amounts and the odds.</summary>
    public static void ExtractReward(
        string? rewardGuid, List<ResourceType> resources, List<DragonRarity> sheep, ref bool addDragon, ref bool addTrust) =>
        ExtractRewardFromEntities(resources, sheep, ref addDragon, ref addTrust, Rewards.GetRewardsForId(rewardGuid));

    public static void ExtractRewardFromEntities(
        List<ResourceType> resources, List<DragonRarity> sheep, ref bool addDragon, ref bool addTrust, IEnumerable<Entity> rewards)
    {
        foreach (var reward in rewards)
        {
            switch (GetHead(reward)?.RewardType)
            {
                case RewardType.Resource:
                    resources.Add(GetResource(reward));
                    break;
                case RewardType.List or RewardType.Weighted:
                    ExtractList(reward, resources, sheep, ref addDragon, ref addTrust);
                    break;
                case RewardType.Dragon:
                    addDragon = true;
                    break;
                case RewardType.Trust:
                    addTrust = true;
                    break;
                case RewardType.Sheep when GetSheep(reward) is { } kind:
                    sheep.Add(kind.Rarity);
                    break;
            }
        }
    }

    /// <summary>Adds what the entries of a list or of a draw can give.</summary>
    public static void ExtractList(Entity reward, List<ResourceType> resources, List<DragonRarity> sheep, ref bool addDragon, ref bool addTrust)
    {
        foreach (var entry in GetEntries(reward))
        {
            ExtractReward(entry, resources, sheep, ref addDragon, ref addTrust);
        }
    }

    /// <summary>What a reward can give, where one scale stands for all of its grade and one sheep for all of its rarity: the last of them.</summary>
    public static void ExtractRewardsForChest(
        string? rewardGuid, List<ResourceType> resources, List<DragonRarity> sheep, ref bool addDragon, ref bool addTrust)
    {
        ExtractReward(rewardGuid, resources, sheep, ref addDragon, ref addTrust);
        KeepLast(resources, GetRarityForScale, type => type.IsScale());
        KeepLast(sheep, rarity => rarity, _ => true);
    }

    /// <summary>The grade of a scale from 1 to 3; 0 for anything else.</summary>
    public static int GetRarityForScale(ResourceType type) =>
        type.IsOneStarScale() ? 1 : type.IsTwoStarsScale() ? 2 : type.IsThreeStarsScale() ? 3 : 0;

    private static void KeepLast<T, TKey>(List<T> items, Func<T, TKey> getKey, Predicate<T> isCounted)
    {
        var seen = new HashSet<TKey>();
        for (var at = items.Count - 1; at >= 0; at--)
        {
            if (isCounted(items[at]) && !seen.Add(getKey(items[at])))
            {
                items.RemoveAt(at);
            }
        }
    }

    private static RewardTypeData? GetHead(Entity? reward) => reward?.GetComponent<RewardTypeData>();

    private static ResourceType GetResource(Entity reward) => reward.GetComponent<ResourceRewardData>()?.ResourceType ?? ResourceType.Invalid;

    private static DragonData? GetSheep(Entity? reward) =>
        DragonDatabase.Get().GetDragonByEntityGuid(reward?.GetComponent<SheepRewardData>()?.SheepGuid);

    /// <summary>The guids of the rewards that a list or a drawn reward holds.</summary>
    private static IEnumerable<string> GetEntries(Entity reward) => GetHead(reward)?.RewardType switch
    {
        RewardType.List => reward.GetComponent<ListRewardData>()?.RewardGuids ?? [],
        RewardType.Weighted => GetWeights(reward).Keys,
        _ => [],
    };

    private static OrderedDictionary<string, double> GetWeights(Entity reward) => reward.GetComponent<WeightedRewardData>()?.RewardGuids ?? [];
}
