namespace Kelvar.Data;

/// <summary>Everything the game can give. Rewards can hold other rewards: all of a list, or one drawn by weight.</summary>
[EcsDatabase("Rewards", "BIN_REWARDS")]
public sealed partial class RewardsDatabase : EcsDatabase<RewardsDatabase>
{
    public const string LootNoiseTableID = "RandomLootNoiseTable";
    public const string RareLootDropsID = "RareLootDrops";

    public RareLootTableData? GetRareLootDropsTable() => FindByName<RareLootTableData>(RareLootDropsID);

    public NoiseTableData? GetLootNoiseTable() => FindByName<NoiseTableData>(LootNoiseTableID);

    public Entity? GetEntityByNameWithComponent<T>(string? entityName) where T : class, IComponent =>
        GetEntityByName(entityName) is { } entity && entity.GetComponent<T>() is not null ? entity : null;

    public Entity? GetRegionRewardEntity(int regionNumber, ExplorationMode mode) =>
        GetEntityByName($"Rwd_Region{regionNumber}{Suffix(mode)}");

    public Entity? GetChapterRewardEntity(int regionNumber, int chapterNumber, ExplorationMode mode) =>
        GetEntityByName($"Rwd_ChapterR{regionNumber}C{chapterNumber}{Suffix(mode)}");

    public Entity? GetNodeRewardEntity(int regionNumber, int chapterNumber, int nodeNumber, ExplorationMode mode) =>
        GetEntityByName($"Rwd_NodeR{regionNumber}C{chapterNumber}N{nodeNumber}{Suffix(mode)}");

    /// <summary>The reward that the map shows on a node.</summary>
    public Entity? GetVisibleNodeReward(int regionNumber, int chapterNumber, int nodeNumber, ExplorationMode mode) =>
        GetEntityByName($"Rwd_VisibleR{regionNumber}C{chapterNumber}N{nodeNumber}{Suffix(mode)}");

    public List<Entity> GetAllRegionRewards(int regionNumber, ExplorationMode mode) =>
        ExtractRewards(GetRegionRewardEntity(regionNumber, mode));

    public List<Entity> GetAllChapterRewards(int regionNumber, int chapterNumber, ExplorationMode mode) =>
        ExtractRewards(GetChapterRewardEntity(regionNumber, chapterNumber, mode));

    public List<Entity> GetAllNodeRewards(int regionNumber, int chapterNumber, int nodeNumber, ExplorationMode mode) =>
        ExtractRewards(GetNodeRewardEntity(regionNumber, chapterNumber, nodeNumber, mode));

    public List<Entity> GetRewardsForId(string? rewardId, IRewardContext? context = null) => ExtractRewards(GetEntity(rewardId), context);

    public List<Entity> GetRewardsForName(string? rewardName, IRewardContext? context = null) =>
        ExtractRewards(GetEntityByName(rewardName), context);

    private static string Suffix(ExplorationMode mode) => mode == ExplorationMode.Vuzezovid ? "_Z" : "";
}
