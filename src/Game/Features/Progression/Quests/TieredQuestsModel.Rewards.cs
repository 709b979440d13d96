/*
 * Picks the one reward to show for a quest battle, and finds the economy of the current region's
 * egg quest. GetRewardForCompletion goes from the completion to its economy and on to the reward
 * named there. A single chest is taken as it is; otherwise FindRewardToShow walks the extracted
 * rewards for a sheep setup or one that DoesRewardMatch accepts. Null comes back when a lookup
 * fails or nothing fits.
 */
using Kelvar.Data;
using Zodireru.Mvc;

namespace Kelvar;

/// <content>What quest battles are played for.</content>
public sealed partial class TieredQuestsModel
{
    /// <summary>A chest, a sheep by chance, or else the first reward of the kind that the battle is played for.</summary>
    public TierReward? GetRewardForCompletion(TieredQuestCompletionInfo completion)
    {
        var economy = TieredQuestsDatabase.Get().GetTieredQuestEconomyById(completion.TieredQuestEconomyId);
        if (economy == null || RewardsDatabase.Get().GetEntityByName(economy.RewardId) is not { } whole)
        {
            return null;
        }

        return RewardUtil.GetSingleChestReward(whole.Guid) is { } chest
            ? new TierReward(chest, whole)
            : FindRewardToShow(RewardsDatabase.Get().ExtractRewards(whole), economy.QuestRewardType);
    }

    /// <summary>The second mode's regions are counted on after the first one's. The very first region has no egg quest.</summary>
    public TieredQuestEconomyData? GetCurrentEggQuestEconomy() => ApplicationFacade.GetModel<ExplorationModelV2>().GetCurrentRegionData() switch
    {
        { Mode: ExplorationMode.Vuzezovid } region => GetEggEconomy(ExplorationDatabase.Get().SortedNormalRegionDatas.Count + region.Number),
        { Number: > 1 } region => GetEggEconomy(region.Number),
        _ => null,
    };

    /// <summary>
    /// The resource is looked at only when the reward type doesn't fit, so an entity without
    /// resource data can match by its type alone.
    /// </summary>
    public static bool DoesRewardMatch(Entity rewardEntity, QuestRewardType questRewardType, RewardType rewardType) =>
        MatchesQuestReward(questRewardType, rewardType)
        || (rewardEntity.GetComponent<ResourceRewardData>() is { } resource && MatchesQuestReward(questRewardType, resource.ResourceType));

    public static bool MatchesQuestReward(QuestRewardType questRewardType, RewardType rewardType) => (questRewardType, rewardType)
        is (QuestRewardType.Trust, RewardType.Trust) or (QuestRewardType.Dragon, RewardType.Dragon) or (QuestRewardType.Sheep, RewardType.Sheep);

    /// <summary>
    /// The scale kinds are a range, so their order in the enum matters: a kind placed between
    /// BlueScale and Special2 counts as scales too. Whichever of them is asked for, any scale
    /// resource fits.
    /// </summary>
    public static bool MatchesQuestReward(QuestRewardType questRewardType, ResourceType resourceType) => questRewardType switch
    {
        QuestRewardType.Egg => resourceType == ResourceType.Egg,
        >= QuestRewardType.BlueScale and <= QuestRewardType.Special2 => resourceType.IsScale(),
        QuestRewardType.Fish => resourceType == ResourceType.Fish,
        QuestRewardType.Coin => resourceType == ResourceType.Coin,
        QuestRewardType.Xp => resourceType == ResourceType.Xp,
        QuestRewardType.Rune => resourceType == ResourceType.Rune,
        QuestRewardType.BasicToken => resourceType == ResourceType.DragonTokenBasic,
        QuestRewardType.EpicToken => resourceType == ResourceType.DragonTokenPremium,
        _ => false,
    };

    /// <summary>Draws among scales are added up, and count as one when they end the list.</summary>
    private static TierReward? FindRewardToShow(List<Entity> rewards, QuestRewardType kind)
    {
        var scales = 0;
        foreach (var (index, reward) in rewards.Index())
        {
            // A sheep setup is returned whatever kind is asked for, but a match earlier in the
            // list comes before it.
            if (RewardUtil.GetRandomSheepSetup(reward) != null)
            {
                return new TierReward(reward.GetComponent<RewardTypeData>()!, reward);
            }

            var (shown, least, most, isAnyScale) = RewardsDatabase.Get().PreviewContainer(reward);
            if (isAnyScale)
            {
                // Least and most both become the running sum: draws of 5 and then 10 at the end of
                // the list show as 15 to 15. When a reward of another sort comes last, the sum is
                // not shown.
                least = most = scales += least;
                if (index < rewards.Count - 1)
                {
                    continue;
                }
            }

            if (shown?.GetComponent<RewardTypeData>() is not { } head)
            {
                return null;
            }

            if (DoesRewardMatch(shown, kind, head.RewardType))
            {
                return new TierReward(head, shown, least, most, isAnyScale);
            }
        }

        return null;
    }

    /// <summary>
    /// The number runs through both modes: with 40 normal regions, region 2 of the second mode asks
    /// for 42.
    /// </summary>
    private static TieredQuestEconomyData? GetEggEconomy(int regionNumber) =>
        TieredQuestsDatabase.Get().GetTieredQuestEconomyDataByRegionNumber(regionNumber);
}
