/*
 * Finds quest lines, battles, economies and challenges. Quests and challenges are found by id
 * through FindByName, which goes by name, whereas battles and economies are matched on their own
 * Id field by a linear search. Guid searches compare the record's own Guid, and the first match
 * wins.
 */
namespace Kelvar.Data;

/// <summary>Quest lines with their battles, their prices and their challenges.</summary>
[EcsDatabase("TieredQuests", "BIN_TIEREDQUESTS")]
public sealed class TieredQuestsDatabase : EcsDatabase<TieredQuestsDatabase>
{
    public TieredQuestData? GetTieredQuestById(string? id) => FindByName<TieredQuestData>(id);

    /// <summary>
    /// A null guid does not mean "no result": it matches the first battle that has no guid itself.
    /// </summary>
    public TieredQuestBattleData? GetTieredQuestBattleDataByGuid(string? guid) =>
        FirstOfEach<TieredQuestBattleData>().FirstOrDefault(battle => battle.Guid == guid);

    public TieredQuestBattleData? GetTieredQuestBattleById(string? id) =>
        FirstOfEach<TieredQuestBattleData>().FirstOrDefault(battle => battle.Id == id);

    /// <summary>
    /// Gives an empty string, not null, both when no battle matches and when the battle has no
    /// guid.
    /// </summary>
    public string GetTieredQuestBattleGuidById(string? id) => GetTieredQuestBattleById(id)?.Guid ?? "";

    public TieredQuestEconomyData? GetTieredQuestEconomyDataByGuid(string? guid) =>
        FirstOfEach<TieredQuestEconomyData>().FirstOrDefault(economy => economy.Guid == guid);

    public TieredQuestEconomyData? GetTieredQuestEconomyById(string? id) =>
        FirstOfEach<TieredQuestEconomyData>().FirstOrDefault(economy => economy.Id == id);

    public string GetTieredQuestEconomyGuidById(string? id) => GetTieredQuestEconomyById(id)?.Guid ?? "";

    /// <summary>The price and reward of a region's egg quest.</summary>
    public TieredQuestEconomyData? GetTieredQuestEconomyDataByRegionNumber(int regionNumber) =>
        GetTieredQuestEconomyById($"egg_R{regionNumber}");

    public ChallengeData? GetChallengeDataById(string? id) => FindByName<ChallengeData>(id);

    public ChallengeData? GetChallengeDataByEntityGuid(string? guid) =>
        FirstOfEach<ChallengeData>().FirstOrDefault(challenge => challenge.Guid == guid);
}
