/*
 * Turns the list of levels of each building into entries of the BuildingDatabase. The fields of a
 * row are split in two: those in OfUpgrade are bound to an Upgrade, and the rest to the component
 * that Building chooses by the type.
 */
using Kelvar.Data;

namespace Kelvar.ContentBuilder.Data;

/// <summary>
/// The buildings of the village: for each one its levels in order. A level says what reaching it takes (playerMinLevel, cost, time)
/// and what the building can do then.
/// </summary>
public sealed class BuildingSection : Section
{
    /// <summary>
    /// A field named here is kept from the abilities, so a new field of the upgrade must be added
    /// here or it is bound as an ability.
    /// </summary>
    private static readonly string[] OfUpgrade = ["playerMinLevel", "cost", "time"];

    public override string Name => "buildings";

    protected override void ReadEntry(DataNode place, string name, DataNode value, ContentDraft draft)
    {
        var type = (BuildingType)RecordBinder.Value(place, typeof(BuildingType))!;
        var level = 0;
        foreach (var row in value.Elements)
        {
            var upgrade = RecordBinder.Bind<Upgrade>(row.Only(OfUpgrade));
            upgrade.BuildingType = type;
            // The level is the place in the list, from 1 on. Moving or removing a row therefore
            // renumbers those after it, and their keys, such as "Hatchery 2".
            upgrade.Level = ++level;
            draft.Add<BuildingDatabase>(row, $"{name} {level}", Building(type, upgrade, row, row.Without(OfUpgrade)));
        }
    }

    private static IBuildingComponent Building(BuildingType type, Upgrade upgrade, DataNode row, DataNode abilities) => type switch
    {
        BuildingType.Meadery or BuildingType.Fishery => new GeneratorBuildingData
        {
            Upgrade = upgrade,
            Generator = RecordBinder.Fill(
                new Generator { ResourceType = type == BuildingType.Meadery ? ResourceType.Coin : ResourceType.Fish }, abilities),
        },
        BuildingType.Hatchery => new HatcheryBuildingData { Upgrade = upgrade, Hatchery = RecordBinder.Bind<Hatchery>(abilities) },
        BuildingType.Breedery => new BreederyBuildingData { Upgrade = upgrade, Breedery = RecordBinder.Bind<Breedery>(abilities) },
        BuildingType.Missions => new MissionsBuildingData { Upgrade = upgrade, Slot = RecordBinder.Bind<MissionSlot>(abilities) },
        _ => throw row.Mistake($"The building {type} has no levels."),
    };
}
