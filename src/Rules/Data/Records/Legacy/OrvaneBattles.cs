/*
 * Groups four tables of battle data, each looked up by a string key, in one record; a table may be
 * null, so check it before a lookup.
 */
namespace Kelvar.Data.OnlineOptions;

/// <summary>All battles in one record.</summary>
[Record]
public partial class OrvaneBattles
{
    [Field(1)] public partial OrderedDictionary<string, BattleData>? Battles { get; set; }
    [Field(2)] public partial OrderedDictionary<string, BattleFormationData>? BattleFormations { get; set; }
    [Field(3)] public partial OrderedDictionary<string, BattleConfigurationOverrideData>? BattleConfigurationOverrides { get; set; }
    [Field(4)] public partial OrderedDictionary<string, BattleM3ConfigData>? BattleM3Configs { get; set; }
}
