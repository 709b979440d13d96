/*
 * Sorts a list of reward ids by the place that a SortRewardsBase gives to each kind. The comparer
 * looks both ids up in the rewards database, follows a reward that holds others down to its first
 * one, and turns the type found there into a number. Resources go through a second mapping, and
 * scales through a third. The list is changed in place, and since List.Sort isn't stable, rewards
 * of equal place may swap.
 */
using Kelvar.Data;

namespace Kelvar;

/// <summary>Puts rewards into the order in which a screen lists them.</summary>
public static class SortRewardHelper
{
    /// <summary>Sorts guids or names of rewards. What the content doesn't know comes last in either direction.</summary>
    public static void Sort(List<string> rewards, SortRewardsBase rewardSortModel, bool asc) =>
        rewards.Sort(Comparer.Sort(rewardSortModel, asc));

    /// <summary>
    /// Any resource that isn't a scale listed here gets the Invalid place, so a new kind of scale
    /// needs both a property in the model and an arm here.
    /// </summary>
    public static int GetScaleRewardValue(ResourceType resourceType, SortRewardsBase rewardSortModel) => resourceType switch
    {
        ResourceType.ScaleDefenderFlawless => rewardSortModel.ScaleDefenderFlawless,
        ResourceType.ScaleDefenderPolished => rewardSortModel.ScaleDefenderPolished,
        ResourceType.ScaleDefenderStandard => rewardSortModel.ScaleDefenderStandard,
        ResourceType.ScaleTacticalFlawless => rewardSortModel.ScaleTacticalFlawless,
        ResourceType.ScaleTacticalPolished => rewardSortModel.ScaleTacticalPolished,
        ResourceType.ScaleTacticalStandard => rewardSortModel.ScaleTacticalStandard,
        ResourceType.ScaleSavageFlawless => rewardSortModel.ScaleSavageFlawless,
        ResourceType.ScaleSavagePolished => rewardSortModel.ScaleSavagePolished,
        ResourceType.ScaleSavageStandard => rewardSortModel.ScaleSavageStandard,
        ResourceType.ScaleCunningFlawless => rewardSortModel.ScaleCunningFlawless,
        ResourceType.ScaleCunningPolished => rewardSortModel.ScaleCunningPolished,
        ResourceType.ScaleCunningStandard => rewardSortModel.ScaleCunningStandard,
        ResourceType.ScaleValorousFlawless => rewardSortModel.ScaleValorousFlawless,
        ResourceType.ScaleValorousPolished => rewardSortModel.ScaleValorousPolished,
        ResourceType.ScaleValorousStandard => rewardSortModel.ScaleValorousStandard,
        _ => rewardSortModel.Invalid,
    };

    /// <summary>Compares two rewards by the places of their kinds.</summary>
    public sealed class Comparer : IComparer<string>
    {
        private readonly SortRewardsBase _rewardSortModel;
        private readonly bool _asc;
        private readonly RewardsDatabase _rwdDatabase = RewardsDatabase.Get();

        /// <summary>
        /// Private, so that a comparer is made through the factory method below.
        /// </summary>
        private Comparer(SortRewardsBase rewardSortModel, bool asc) => (_rewardSortModel, _asc) = (rewardSortModel, asc);

        /// <summary>
        /// Sorts nothing itself: it only builds the comparer that List.Sort then calls.
        /// </summary>
        public static Comparer Sort(SortRewardsBase rewardSortModel, bool asc) => new(rewardSortModel, asc);

        /// <summary>
        /// Unknown ids are settled before the direction is looked at, which keeps them last both
        /// ways. For the rest, descending swaps the operands: with a dragon at 1 and a coin at 24,
        /// ascending puts the dragon first and descending the coin.
        /// </summary>
        public int Compare(string? a, string? b) => (Find(a), Find(b)) switch
        {
            (null, null) => 0,
            (null, _) => 1,
            (_, null) => -1,
            var (first, second) when _asc => GetRewardOderValue(first).CompareTo(GetRewardOderValue(second)),
            var (first, second) => GetRewardOderValue(second).CompareTo(GetRewardOderValue(first)),
        };

        /// <summary>A reward that holds others stands where its first one does.</summary>
        public int GetRewardOderValue(Entity? rewardEntity)
        {
            // Remembers the containers already opened, as lists that lead back to each other would
            // otherwise keep the loop going forever.
            var opened = new HashSet<Entity>();
            while (rewardEntity is not null && GetFirstReward(rewardEntity) is { } first)
            {
                // Meeting a container twice, or a first guid that the database doesn't know, ends
                // the walk with null, which gets the Invalid place below.
                rewardEntity = opened.Add(rewardEntity) ? _rwdDatabase.GetEntity(first) : null;
            }

            // An empty container stops the loop as itself, and having no arm here it falls to
            // Invalid.
            return rewardEntity?.GetComponent<RewardTypeData>()?.RewardType switch
            {
                RewardType.Resource => GetResourceValue(rewardEntity.GetComponent<ResourceRewardData>()?.ResourceType),
                RewardType.Dragon => _rewardSortModel.Dragon,
                RewardType.Trust => _rewardSortModel.TrustPoint,
                RewardType.Sheep => _rewardSortModel.Sheep,
                _ => _rewardSortModel.Invalid,
            };
        }

        /// <summary>
        /// For a weighted reward this is the first key as enumerated; the weights play no part.
        /// Null means that there is nothing to open.
        /// </summary>
        private static string? GetFirstReward(Entity reward) => reward.GetComponent<RewardTypeData>()?.RewardType switch
        {
            RewardType.List => reward.GetComponent<ListRewardData>()?.RewardGuids?.FirstOrDefault(),
            RewardType.Weighted => reward.GetComponent<WeightedRewardData>()?.RewardGuids?.Keys.FirstOrDefault(),
            _ => null,
        };

        /// <summary>
        /// The id is tried as a guid first, and as a name only if that finds nothing.
        /// </summary>
        private Entity? Find(string? id) => _rwdDatabase.GetEntity(id) ?? _rwdDatabase.GetEntityByName(id);

        /// <summary>
        /// A missing type counts as ResourceType.Invalid, which the scale mapping turns into the
        /// Invalid place.
        /// </summary>
        private int GetResourceValue(ResourceType? type) => type switch
        {
            ResourceType.Rune => _rewardSortModel.Rune,
            ResourceType.Coin => _rewardSortModel.Coin,
            ResourceType.Fish => _rewardSortModel.Fish,
            ResourceType.Egg => _rewardSortModel.Egg,
            ResourceType.DragonTokenBasic => _rewardSortModel.BasicToken,
            ResourceType.DragonTokenPremium => _rewardSortModel.PremiumToken,
            _ => GetScaleRewardValue(type ?? ResourceType.Invalid, _rewardSortModel),
        };
    }
}
