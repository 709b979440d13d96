/*
 * Holds quests, their battles and their economies in three tables with string keys, each of which
 * can be null on its own.
 */
namespace Kelvar.Data.OnlineOptions;

/// <summary>All plain quests in one record.</summary>
[Record]
public partial class OrvaneQuests
{
    [Field(1)] public partial OrderedDictionary<string, QuestData>? Quests { get; set; }
    [Field(2)] public partial OrderedDictionary<string, QuestBattleData>? QuestBattles { get; set; }
    [Field(3)] public partial OrderedDictionary<string, QuestEconomyData>? QuestEconomies { get; set; }
}
