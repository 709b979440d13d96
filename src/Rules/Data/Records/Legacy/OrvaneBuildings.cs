/*
 * Keeps a separate list for each of five kinds of building, because their levels have different
 * record types; lists have no key, so finding a level means searching.
 */
namespace Kelvar.Data.OnlineOptions;

/// <summary>All building levels in one record.</summary>
[Record]
public partial class OrvaneBuildings
{
    [Field(1)] public partial List<GeneratorBuildingData>? Generators { get; set; }
    [Field(2)] public partial List<HatcheryBuildingData>? Hatcheries { get; set; }
    [Field(3)] public partial List<BreederyBuildingData>? Breederies { get; set; }
    [Field(4)] public partial List<BargeBuildingData>? Barges { get; set; }
    [Field(5)] public partial List<MissionsBuildingData>? Missions { get; set; }
}
