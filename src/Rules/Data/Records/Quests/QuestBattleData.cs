/*
 * Groups candidate battles, each with its own weight, under the number, difficulty and quest type
 * they serve, and gives them one shared environment.
 */
namespace Kelvar.Data;

/// <summary>The battles from which a quest's battle is drawn.</summary>
[Record]
public partial class QuestBattleData : IComponent
{
    [Field(1)] public partial string? Guid { get; set; }
    [Field(3)] public partial int Number { get; set; }
    [Field(4)] public partial EnvironmentId EnvironmentId { get; set; }
    [Field(5)] public partial QuestBattleDifficulty Difficulty { get; set; }
    [Field(6)] public partial List<QuestBattleInfo>? QuestBattleInfos { get; set; }
    [Field(7), Refers(To.Nothing)] public partial string? Id { get; set; }
    [Field(8)] public partial QuestType QuestType { get; set; }

    /// <summary>
    /// Starts with an empty list, so a record without battles can be walked like any other.
    /// </summary>
    public void SetupFields() => QuestBattleInfos = [];
}
