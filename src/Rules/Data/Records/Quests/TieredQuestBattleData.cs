/*
 * Holds the battles for one quest type, difficulty and completion count, all in one environment.
 * Unlike QuestBattleData, it lists them without weights.
 */
namespace Kelvar.Data;

/// <summary>The battles from which a tier draws, and their scenery.</summary>
[Record]
public partial class TieredQuestBattleData : IComponent
{
    [Field(1)] public partial string? Guid { get; set; }
    [Field(2), Refers(To.Nothing)] public partial string? Id { get; set; }
    [Field(3)] public partial EnvironmentId EnvironmentId { get; set; }
    [Field(4)] public partial TieredQuestBattleDifficulty Difficulty { get; set; }
    [Field(5)] public partial int CompletionCount { get; set; }
    [Field(6)] public partial TieredQuestType QuestType { get; set; }
    [Field(7)] public partial List<BattleData>? BattleDataList { get; set; }

    /// <summary>
    /// Starts with an empty list, so code that walks it meets no null after setup.
    /// </summary>
    public void SetupFields() => BattleDataList = [];
}
