/*
 * Builds a mission in two stages: GenerateNewMission picks a type by weight and finds its
 * template, then GenerateRawVariables fills in the values that the template asks for. Those values
 * come from weighted pools in the content, selected by variable type and by a key made of mission
 * type, difficulty, variable and variation. Content without a matching template or without
 * variables ends in an InvalidDataException. Nothing is stored here; the caller supplies the clock
 * and the random source. The two public helpers beside it are plain lookups for difficulties and
 * battle types.
 */
using Kelvar.Data;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>Draws missions from their templates.</summary>
public static class MissionUtils
{
    /// <param name="validMissions">The weight of each type.</param>
    public static ServerMissionData GenerateNewMission(
        GameContent content, IReadOnlyCollection<KeyValuePair<MissionType, double>> validMissions, MissionDifficulty difficulty, long now, Random random)
    {
        // The first use of random; the variation and then the variables follow. With a seeded
        // source, changing that order changes the missions that come out.
        var type = random.WeightedRandom(validMissions);
        var template = content.Missions.GetMissionFromType(type)
            ?? throw new InvalidDataException($"The content has no mission of the type {type}.");
        // Claim time, count and reward list keep their defaults, so the mission starts unclaimed
        // with a count of 0.
        return new ServerMissionData
        {
            RawMissionType = (int)type,
            RawDifficulty = (int)difficulty,
            RawVariables = GenerateRawVariables(content, template, difficulty, random),
            MissionCreationTime = now,
        };
    }

    /// <summary>What the player chooses from after a chest.</summary>
    public static (MissionDifficulty Easier, MissionDifficulty Tougher) GetOfferedDifficulties(MissionDifficulty current) => current switch
    {
        MissionDifficulty.Medium => (MissionDifficulty.Easy, MissionDifficulty.Hard),
        MissionDifficulty.Hard => (MissionDifficulty.Medium, MissionDifficulty.Hard),
        _ => (MissionDifficulty.Easy, MissionDifficulty.Medium),
    };

    /// <summary>The battle types of a set, which has one bit for each.</summary>
    public static List<BattleType> GetBattleTypesFromFlags(int flags) =>
        [.. Enum.GetValues<BattleType>().Where(type => type >= 0 && (flags & (1 << (int)type)) != 0)];

    /// <summary>
    /// Gives one text for each variable type, in the template's order. Readers find a value by its
    /// position, so the order must stay.
    /// </summary>
    private static List<string> GenerateRawVariables(GameContent content, MissionTemplateData template, MissionDifficulty difficulty, Random random)
    {
        var pools = content.Missions.VariablesData ?? throw new InvalidDataException("The content has no variables for missions.");
        // Next starts at 0 and stops before the count, so a count of 3 gives 1, 2 or 3. It is
        // drawn once, outside the Select, so that the variables of one mission belong to the same
        // variation.
        var variation = random.Next(template.VariationCount) + 1;
        // For variation 2 on Hard, the key for an amount is the template's type followed by
        // "_Hard_Amount_2". The enum names are part of the key, so renaming one breaks the match
        // with the content.
        return [.. (template.VariableTypes ?? []).Select(type => Draw(pools, type, $"{template.Type}_{difficulty}_{type}_{variation}", random))];
    }

    /// <summary>
    /// A pool that is null skips the key lookup as well and passes null on to the generic overload.
    /// </summary>
    private static string Draw(MissionVariablesData pools, MissionVariableType type, string key, Random random) => type switch
    {
        MissionVariableType.Resources => Draw(pools.Resources?[key].Values, random),
        MissionVariableType.GameMode => Draw(pools.GameModes?[key].Values, random),
        MissionVariableType.Amount => Draw(pools.Amounts?[key].Values, random),
        MissionVariableType.Building => Draw(pools.Buildings?[key].Values, random),
        MissionVariableType.Species => Draw(pools.Species?[key].Values, random),
        MissionVariableType.Color => Draw(pools.Color?[key].Values, random),
        MissionVariableType.SpeciesA => Draw(pools.SpeciesA?[key].Values, random),
        MissionVariableType.SpeciesB => Draw(pools.SpeciesB?[key].Values, random),
        MissionVariableType.ColorA => Draw(pools.ColorA?[key].Values, random),
        MissionVariableType.ColorB => Draw(pools.ColorB?[key].Values, random),
        MissionVariableType.Rarity => Draw(pools.Rarity?[key].Values, random),
        MissionVariableType.Chest => Draw(pools.Chest?[key].Values, random),
        _ => throw new InvalidDataException($"Missions cannot have a variable of the type {type}."),
    };

    /// <summary>
    /// A null pool is drawn from as an empty one. The result is kept as text, so an enum value is
    /// stored by its name, not its number.
    /// </summary>
    private static string Draw<T>(OrderedDictionary<T, double>? values, Random random)
        where T : notnull => random.WeightedRandom(values ?? []).ToString()!;
}
