namespace Kelvar.Data;

/// <summary>Battles of quest lines that were made by a tool.</summary>
[EcsDatabase("Generated Battles", "BIN_GEN_BATTLES")]
public sealed class GeneratedBattleDatabase : EcsDatabase<GeneratedBattleDatabase>
{
    public TieredQuestBattleData? GetTieredQuestBattleDataByGuid(string? guid) =>
        FirstOfEach<TieredQuestBattleData>().FirstOrDefault(battle => battle.Guid == guid);
}
