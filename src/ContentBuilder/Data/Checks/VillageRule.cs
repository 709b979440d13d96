/*
 * Checks buildings, hatchery nests and lodge missions for gaps and for numbers out of line with
 * their neighbours. Buildings are compared level by level through FindFallen, and over all their
 * levels through FindLeaps; both read their numbers by reflection with NumbersOf, so a new int
 * property is compared without a change here. Nests are sorted once by eggs and time, and that
 * list serves the checks of time, coins and what hatches. The lodge comes last, with its
 * characters and mission types.
 */
using Kelvar.Data;

namespace Kelvar.ContentBuilder.Data.Checks;

/// <summary>Every building can be built, every nest of the hatchery opens at some level, and missions exist.</summary>
public sealed class VillageRule : Rule
{
    /// <summary>Of what nests for as many eggs cost.</summary>
    private const int MostTimes = 5;

    /// <summary>
    /// Empty palettes must go, because every text ends with an empty one and the search for a
    /// nest's colour would stop there.
    /// </summary>
    private static readonly IReadOnlyList<string> Palettes = [.. Enum.GetValues<DragonClass>().Select(static type => DragonColour.Of(type).Palette).Where(static colour => colour.Length > 0)];

    public override IEnumerable<(Entity? Entry, string Reason)> Check(GameContent content)
    {
        foreach (var building in BuildingDatabase.Types.Where(building => content.Buildings.Get(building, 1) is null))
        {
            yield return (null, $"The building {building} has no first level.");
        }

        // An entry is repeated for each upgrade in it, so that a message can name the entry at
        // fault.
        foreach (var (entry, upgrade) in content.Buildings.GetAllEntities().SelectMany(entry => UpgradesIn(entry).Select(upgrade => (entry, upgrade))))
        {
            // The first level is exempt and may be free or instant.
            if (upgrade.Level > 1 && (upgrade.Cost <= 0 || upgrade.Time <= 0))
            {
                yield return (entry, "The cost and the time of an upgrade must be above 0.");
            }

            // Where the level before or its upgrade is missing, the comparison with null is false
            // and nothing is reported.
            if (content.Buildings.Get(upgrade.BuildingType, upgrade.Level - 1)?.Upgrade?.PlayerMinLevel > upgrade.PlayerMinLevel)
            {
                yield return (entry, "The level before this one takes a player of a higher level (playerMinLevel). Check both.");
            }

            // Cost and Time are compared only from level 3 on, when the level before is itself an
            // improvement. Other numbers are compared from level 2.
            foreach (var reason in FindFallen(content.Buildings.Get(upgrade.BuildingType, upgrade.Level - 1), content.Buildings.Get(upgrade.BuildingType, upgrade.Level)))
            {
                yield return (entry, reason);
            }
        }

        // Leaps are sought per building type, not per entry, so their messages carry no entry and
        // name the type instead.
        foreach (var mistake in BuildingDatabase.Types.SelectMany(building => FindLeaps(content.Buildings, building)))
        {
            yield return mistake;
        }

        // The unlock levels are keyed by the name of the slot, so a nest must be listed there
        // under exactly its own name.
        foreach (var slot in content.Slots.GetEntitiesByType(SlotType.Hatchery).Where(slot => !content.Slots.HatcherySlotUnlockLevel.ContainsKey(slot.Name!)))
        {
            yield return (slot, "No level of the hatchery opens this nest. Let one of them do so in village.yaml.");
        }

        // Sorting by time within equal eggs means that time can fall only where the eggs rise. The
        // check of neighbours below depends on this order.
        var nests = content.Slots.GetEntitiesByType(SlotType.Hatchery).Select(static entry => (Entry: entry, Slot: entry.GetComponent<SlotData>()!))
            .OrderBy(static nest => EggsOf(nest.Slot)).ThenBy(static nest => nest.Slot.UseTime).ToList();
        // With 1 egg for 60 seconds and 2 eggs for 30, the second nest is reported: more eggs must
        // not hatch sooner.
        foreach (var (before, nest) in nests.Zip(nests.Skip(1)).Where(static pair => pair.Second.Slot.UseTime < pair.First.Slot.UseTime))
        {
            yield return (nest.Entry, $"It takes {EggsOf(nest.Slot)} eggs and {nest.Slot.UseTime} seconds, but {before.Entry.Name} {EggsOf(before.Slot)} and {before.Slot.UseTime}. Check both.");
        }

        foreach (var alike in nests.GroupBy(static nest => EggsOf(nest.Slot)))
        {
            // The middle is the upper one for an even count: of 100 and 600 coins, 600 is usual
            // and the 100 is reported.
            var usual = alike.Select(static nest => CoinsOf(nest.Slot)).Order().ElementAt(alike.Count() / 2);
            // Where 100 is usual, 20 to 500 pass. Where 0 is usual, any cost above 0 is reported.
            foreach (var (entry, slot) in alike.Where(nest => CoinsOf(nest.Slot) > MostTimes * usual || CoinsOf(nest.Slot) * MostTimes < usual))
            {
                yield return (entry, $"It takes {CoinsOf(slot)} coins, and others for {alike.Key} eggs {usual}. Check the cost.");
            }
        }

        foreach (var (entry, slot) in nests)
        {
            // Outcomes for which no dragon is found drop out. A nest left with none passes both
            // checks below.
            var hatched = content.Rewards.GetOutcomes(content.Rewards.GetEntity(slot.RewardId)).Select(static outcome => outcome.GetComponent<DragonRewardData>()?.DragonGuid)
                .Select(content.Dragons.GetDragonByEntityGuid).OfType<DragonData>().ToList();
            var colours = hatched.Select(static dragon => DragonColour.Of(dragon.ClassType).Palette).Distinct().ToList();
            // The colour is read from the end of the hatch type, whatever its case. A type that
            // ends in no palette promises nothing and is not checked.
            if (Palettes.FirstOrDefault(colour => $"{slot.HatchType}".EndsWith(colour, StringComparison.OrdinalIgnoreCase)) is { } promised && colours.Find(colour => colour != promised) is { } other)
            {
                yield return (entry, $"The nest is {promised}, and a dragon that is {other} can hatch in it. Check what hatches.");
            }

            // The rarity is read from the start of the hatch type. Where none matches, least is
            // the enum's zero value, and no dragon with a rarity of zero or above falls below it.
            if (Enum.GetValues<DragonRarity>().LastOrDefault(rarity => $"{slot.HatchType}".StartsWith($"{rarity}", StringComparison.Ordinal)) is var least && hatched.Find(dragon => dragon.Rarity < least) is { } lesser)
            {
                yield return (entry, $"The nest is {least}, and {lesser.Id}, who is {lesser.Rarity}, can hatch in it. Check what hatches.");
            }
        }

        foreach (var alike in All<MissionsBuildingData>(content.Buildings).GroupBy(static lodge => lodge.Component.Slot?.Character).Where(static alike => alike.Key is not null && alike.Skip(1).Any()))
        {
            // One message per character, on the last entry, even when three tasks share it.
            yield return (alike.Last().Entry, $"Two tasks of the lodge are presented by {alike.Key}. Let each have a character of its own.");
        }

        foreach (var (entry, lodge) in All<MissionsBuildingData>(content.Buildings))
        {
            // A lodge without a slot or mission types gives an empty list and is passed over.
            foreach (var type in lodge.Slot?.MissionTypes?.Keys.Where(type => content.Missions.GetMissionFromType(type) is null) ?? [])
            {
                yield return (entry, $"There is no mission of the type {type}. Check its name.");
            }
        }
    }

    private static int EggsOf(SlotData nest) => CostOf(nest, ResourceType.Egg);

    private static int CoinsOf(SlotData nest) => CostOf(nest, ResourceType.Coin);

    /// <summary>
    /// Only the first cost of the resource counts. A nest with no such cost has 0, and so sorts and
    /// compares as free.
    /// </summary>
    private static int CostOf(SlotData nest, ResourceType resource) => nest.UseCosts?.Find(cost => cost.ResourceType == resource)?.Amount ?? 0;

    /// <summary>What is less than a level before. Building itself may cost more than the first improvement.</summary>
    private static IEnumerable<string> FindFallen(IBuildingComponent? before, IBuildingComponent? building) =>
        from number in before is null ? [] : NumbersOf(building)
        where before!.Upgrade?.Level > 1 || number.Key is not (nameof(Upgrade.Cost) or nameof(Upgrade.Time))
        let earlier = NumbersOf(before).GetValueOrDefault(number.Key)
        where number.Value < earlier
        select $"Its {number.Key} is {Write(number.Key, number.Value)}, and that of the level before {Write(number.Key, earlier)}. Check both.";

    /// <summary>
    /// NumbersOf turns rarities into ints, so this one is cast back for the message to show its
    /// name instead of a number.
    /// </summary>
    private static string Write(string name, int value) => name == nameof(Breedery.BestBreedLevel) ? $"{(DragonRarity)value}" : $"{value}";

    /// <summary>What grows far more than with all other levels of the building.</summary>
    private static IEnumerable<(Entity? Entry, string Reason)> FindLeaps(BuildingDatabase buildings, BuildingType type)
    {
        // The endless range is lazy and stops at the first missing level. Levels after a gap are
        // therefore not compared.
        var levels = Enumerable.Range(1, int.MaxValue).Select(level => buildings.Get(type, level)).TakeWhile(static building => building is not null).ToList();
        // The names come from the first level, so a number that only later levels have is not
        // examined. Neighbours are handed over in pairs: 10, 20, 400 becomes (10, 20) and (20,
        // 400).
        return
            from name in NumbersOf(levels.FirstOrDefault()).Keys
            let numbers = levels.ConvertAll(building => (double)NumbersOf(building).GetValueOrDefault(name))
            let leap = NumberCheck.FindLeap([.. numbers.Zip(numbers.Skip(1))])
            where leap is not null
            select ((Entity?)null, $"The {name} of the {type} goes from {leap.Value.Before} to {leap.Value.After}, and by far smaller steps else. Check both in village.yaml.");
    }

    /// <summary>
    /// Gathers the int and rarity properties of the building and its parts under their bare names.
    /// These must differ between the parts, since ToDictionary throws on a repeated key.
    /// </summary>
    private static Dictionary<string, int> NumbersOf(IBuildingComponent? building) => (
        from part in Fields.Within(building)
        from field in Fields.Of(part.GetType())
        where field.PropertyType == typeof(int) || field.PropertyType == typeof(DragonRarity)
        select (field.Name, (int)field.GetValue(part)!)).ToDictionary();

    /// <summary>
    /// Building components without an upgrade are dropped by OfType, which passes no null on.
    /// </summary>
    private static IEnumerable<Upgrade> UpgradesIn(Entity entry) => entry.GetComponents().OfType<IBuildingComponent>().Select(building => building.Upgrade).OfType<Upgrade>();
}
