using Kelvar.Data;

namespace Kelvar;

/// <summary>Puts rewards into the order in which a screen lists them.</summary>
public static partial class SortRewardHelper
{
    /// <summary>Sorts guids or names of rewards. What the content doesn't know comes last in either direction.</summary>
    public static void Sort(List<string> rewards, SortRewardsBase rewardSortModel, bool asc) =>
        rewards.Sort(Comparer.Sort(rewardSortModel, asc));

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
}
