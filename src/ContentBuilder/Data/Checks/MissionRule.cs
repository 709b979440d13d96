using Kelvar.Data;

namespace Kelvar.ContentBuilder.Data.Checks;

/// <summary>Two species of which a mission wants a child breed with each other.</summary>
public sealed class MissionRule : Rule
{
    public override IEnumerable<(Entity? Entry, string Reason)> Check(GameContent content) =>
        from pool in content.Missions.VariablesData?.SpeciesA ?? []
        from first in pool.Value.Values?.Keys.ToList() ?? []
        from second in content.Missions.VariablesData!.SpeciesB?.GetValueOrDefault(pool.Key.Replace("SpeciesA", "SpeciesB"))?.Values?.Keys.ToList() ?? []
        where !BreedingPair.Exists(content, first, second)
        select (content.Missions.GetEntityByMissionType(MissionType.DragonBreedTwo), $"No {first} breeds with any {second}.");
}
