/*
 * Checks the pools of values from which missions are filled. FindSenseless tests single pools for
 * amounts below 1, amounts far apart and unknown battle kinds, FindUneven compares the
 * difficulties of one mission, and FindChildless tries the species to be bred. The first two
 * assign pools to missions by the beginning of the key, through IsOf, and read the difficulty from
 * its second part. In the pools the keys of Values are what is asked for, so the checks read
 * those.
 */
using Kelvar.Data;

namespace Kelvar.ContentBuilder.Data.Checks;

/// <summary>Missions ask for something that can be done, and two species of which one wants a child breed with each other.</summary>
public sealed class MissionRule : Rule
{
    /// <summary>Between the amounts of one difficulty.</summary>
    private const int MostTimes = 3;

    /// <summary>
    /// The order is the scale on which FindUneven sorts, from easy to hard. Highest amounts of 3, 8
    /// and 5 differ from their sorted order and are reported, while 3, 5 and 5 pass, as equal steps
    /// are allowed.
    /// </summary>
    private static readonly string[] Difficulties = ["Easy", "Medium", "Hard"];

    public override IEnumerable<(Entity? Entry, string Reason)> Check(GameContent content) => FindChildless(content).Concat(FindSenseless(content)).Concat(FindUneven(content));

    /// <summary>
    /// Amounts of 5 and 15 pass, and 5 and 16 are reported, being more than three times apart. A
    /// game mode is a sum of bits, one for each kind of battle. It is split into kinds and added up
    /// again: if 5 yields only the kind numbered 0, the sum is 1, so 5 holds a bit that no kind
    /// stands for.
    /// </summary>
    private static IEnumerable<(Entity? Entry, string Reason)> FindSenseless(GameContent content) =>
        from mission in All<MissionTemplateData>(content.Missions)
        let variables = content.Missions.VariablesData
        from reason in (variables?.Amounts ?? []).Where(pool => IsOf(mission.Component, pool.Key) && pool.Value.Values?.Keys.Any(static amount => amount < 1) == true)
            .Select(static pool => $"The amount of {pool.Key.Split('_')[1]} must be above 0.")
            .Concat((variables?.Amounts ?? []).Where(pool => IsOf(mission.Component, pool.Key) && pool.Value.Values is { Count: > 0 } amounts && amounts.Keys.Max() > MostTimes * amounts.Keys.Min())
                .Select(static pool => $"{pool.Key.Split('_')[1]} asks for {string.Join(" or ", pool.Value.Values!.Keys)}, which are far apart. Check them."))
            .Concat((variables?.GameModes ?? []).Where(pool => IsOf(mission.Component, pool.Key)).SelectMany(static pool => pool.Value.Values?.Keys.ToList() ?? [])
                .Where(static modes => modes == 0 || MissionUtils.GetBattleTypesFromFlags(modes).Sum(static type => 1 << (int)type) != modes).Distinct().Select(static modes => $"The game mode {modes} holds kinds of battles that there aren't. Check the number."))
        select ((Entity?)mission.Entry, reason);

    /// <summary>A harder mission asks for more.</summary>
    private static IEnumerable<(Entity? Entry, string Reason)> FindUneven(GameContent content) =>
        from mission in All<MissionTemplateData>(content.Missions)
        from pool in content.Missions.VariablesData?.Amounts ?? []
        where IsOf(mission.Component, pool.Key) && pool.Value.Values is { Count: > 0 }
        let place = Array.IndexOf(Difficulties, pool.Key.Split('_')[1])
        where place >= 0
        orderby place
        group pool.Value.Values!.Keys.Max() by (mission.Entry, Variation: pool.Key.Replace($"_{Difficulties[place]}_", "_")) into amounts
        where !amounts.SequenceEqual(amounts.Order())
        select ((Entity?)amounts.Key.Entry, $"From easy to hard it asks for up to {string.Join(", ", amounts)}. Check them.");

    /// <summary>
    /// The underscore belongs to the test. It keeps a type from taking the pools of another whose
    /// name merely begins alike, and ensures that splitting the key gives a second part.
    /// </summary>
    private static bool IsOf(MissionTemplateData mission, string pool) => pool.StartsWith($"{mission.Type}_", StringComparison.Ordinal);

    /// <summary>
    /// The pool for the second species is found by swapping the name inside the key, and without a
    /// partner a pool is skipped. Each species of one is tried with each of the other, so 2 and 3
    /// make 6 pairs, and every one must be able to breed, since any could be asked for together.
    /// </summary>
    private static IEnumerable<(Entity? Entry, string Reason)> FindChildless(GameContent content) =>
        from pool in content.Missions.VariablesData?.SpeciesA ?? []
        from first in pool.Value.Values?.Keys.ToList() ?? []
        from second in content.Missions.VariablesData!.SpeciesB?.GetValueOrDefault(pool.Key.Replace("SpeciesA", "SpeciesB"))?.Values?.Keys.ToList() ?? []
        where !BreedingPair.Exists(content, first, second)
        select (content.Missions.GetEntityByMissionType(MissionType.DragonBreedTwo), $"No {first} breeds with any {second}. Check both.");
}
