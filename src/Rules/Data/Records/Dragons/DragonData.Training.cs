namespace Kelvar.Data;

/// <content>What it takes to raise, train and release a dragon of this kind.</content>
public partial class DragonData
{
    /// <summary>The experience needed to pass a level.</summary>
    public int GetXpRequirement(int level) => GetXpRequirementCurve().Nearest(level - 1);

    /// <summary>The fish paid for each dragon released into one of this kind.</summary>
    public int GetFishCostToRelease(int level) => GetFishCostCurve().Nearest(level - 1);

    /// <summary>The experience that a released dragon of this kind gives.</summary>
    public int GetReleaseXp(int level) => GetReleaseXpCurve().Nearest(level - 1);

    /// <summary>What training to a tier costs.</summary>
    public OrderedDictionary<ResourceType, int> GetResourceTrainingRequirement(int tier)
    {
        if (Content?.Tables.GetTable<StringTableData>(TrainingScaleCurve) is null)
        {
            return [];
        }

        var resources = GetTrainingTable(tier) is { } table ? Content.Tables.GetRequiredResources(table) : [];
        if (tier >= 2)
        {
            resources[ResourceType.Coin] = Content.Curves.GetIntCurve(TrainingCoinCurve).Nearest(tier - 1);
        }

        return resources;
    }

    /// <summary>How many more dragons of this kind training to a tier consumes.</summary>
    public int GetDragonCopyTrainingRequirement(int tier) => GetTrainingTable(tier)?["dragon_copie"] ?? 0;

    private IntTableData? GetTrainingTable(int tier) =>
        Content?.Tables.GetTable<StringTableData>(TrainingScaleCurve)?[$"Tier{tier}"] is { } tableId
            ? Content.Tables.GetTableById<IntTableData>(tableId)
            : null;
}
