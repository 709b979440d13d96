using Kelvar.Data;

namespace Kelvar.ContentBuilder.Data.Checks;

/// <summary>Two species of which a mission wants a child breed with each other.</summary>
public sealed class MissionRule : Rule
{
    public override IEnumerable<(Entity? Entry, string Reason)> Check(GameContent content) =>
        from pool in content.Missions.VariablesData?.SpeciesA ?? []
        from first in pool.Value.Values?.Keys.ToList() ?? []
        from second in content.Missions.VariablesData!.SpeciesB?.GetValueOrDefault(pool.Key.Replace("SpeciesA", "SpeciesB"))?.Values?.Keys.ToList() ?? []
        where !CanBreed(content, first, second)
        select (content.Missions.GetEntityByMissionType(MissionType.DragonBreedTwo), $"No {first} breeds with any {second}.");

    private static bool CanBreed(GameContent content, DragonSpecies first, DragonSpecies second) =>
        KindsOf(content, first).Any(one => KindsOf(content, second).Any(other => BreedingPair.Of(content, one, other) != null));

    private static IReadOnlyList<DragonData> KindsOf(GameContent content, DragonSpecies species) => content.Dragons.GetAllDragonsOfSpecies(species) ?? [];
}
