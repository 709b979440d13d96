/*
 * Finds mission data by type through linear searches; the first match wins, and none gives null.
 */
namespace Kelvar.Data;

/// <summary>The types of missions and the pools of their variables.</summary>
[EcsDatabase("Missions", "BIN_MISSIONS")]
public sealed class MissionsDatabase : EcsDatabase<MissionsDatabase>
{
    public MissionVariablesData? VariablesData => GetTable<MissionVariablesData>().FirstOrDefault();

    public MissionTemplateData? GetMissionFromType(MissionType type) => GetTable<MissionTemplateData>().Find(mission => mission.Type == type);

    /// <summary>
    /// An entity without a template yields null here, which equals no type, so it is passed over.
    /// </summary>
    public Entity? GetEntityByMissionType(MissionType type) =>
        Entities?.Find(entity => entity.GetComponent<MissionTemplateData>()?.Type == type);
}
