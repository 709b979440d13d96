using Kelvar.Data;

namespace Kelvar.ContentBuilder.Data.Checks;

/// <summary>Every building can be built, every nest of the hatchery opens at some level, and missions exist.</summary>
public sealed class VillageRule : Rule
{
    public override IEnumerable<(Entity? Entry, string Reason)> Check(GameContent content)
    {
        foreach (var building in BuildingDatabase.Types.Where(building => content.Buildings.Get(building, 1) is null))
        {
            yield return (null, $"The building {building} has no first level.");
        }

        foreach (var (entry, upgrade) in content.Buildings.GetAllEntities().SelectMany(entry => UpgradesIn(entry).Select(upgrade => (entry, upgrade))))
        {
            if (upgrade.Level > 1 && (upgrade.Cost <= 0 || upgrade.Time <= 0))
            {
                yield return (entry, "The cost and the time of an upgrade must be above 0.");
            }

            if (content.Buildings.Get(upgrade.BuildingType, upgrade.Level - 1)?.Upgrade?.PlayerMinLevel > upgrade.PlayerMinLevel)
            {
                yield return (entry, "The level before this one takes a player of a higher level (playerMinLevel).");
            }
        }

        foreach (var slot in content.Slots.GetEntitiesByType(SlotType.Hatchery).Where(slot => !content.Slots.HatcherySlotUnlockLevel.ContainsKey(slot.Name!)))
        {
            yield return (slot, "No level of the hatchery opens this nest.");
        }

        foreach (var (entry, lodge) in All<MissionsBuildingData>(content.Buildings))
        {
            foreach (var type in lodge.Slot?.MissionTypes?.Keys.Where(type => content.Missions.GetMissionFromType(type) is null) ?? [])
            {
                yield return (entry, $"There is no mission of the type {type}.");
            }
        }
    }

    private static IEnumerable<Upgrade> UpgradesIn(Entity entry) => entry.GetComponents().OfType<IBuildingComponent>().Select(building => building.Upgrade).OfType<Upgrade>();
}
