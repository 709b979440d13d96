/*
 * Sorts species by the number ranges of their enum values and translates between a species and its
 * short text code. The code table is built once, when the class is first used, by running CodeOf
 * over each species but Invalid; GetCode and GetSpeciesFromCode then only read it.
 */
using Kelvar.Data;

namespace Kelvar;

/// <content>What all dragons of a species have in common.</content>
public static partial class EnumExtensions
{
    // Codes stand in the ids of dragons and in the keys of their texts.
    private static readonly Dictionary<DragonSpecies, string> SpeciesMap = Enum.GetValues<DragonSpecies>()
        .Where(species => species != DragonSpecies.Invalid)
        .OrderBy(species => species)
        .ToDictionary(species => species, CodeOf);

    public static bool IsCrossSpecies(this DragonSpecies species) => (int)species is >= 500 and <= 999;

    public static bool IsAlphaSpecies(this DragonSpecies species) => (int)species is >= 1000 and <= 1999;

    /// <summary>
    /// True below 1000 and again above Boat; from 1000 up to and including Boat it is false.
    /// </summary>
    public static bool CanBeOwned(this DragonSpecies species) =>
        (species != DragonSpecies.Invalid && (int)species < 1000) || species > DragonSpecies.Boat;

    public static bool CanBeTrained(this DragonSpecies species) => species != DragonSpecies.Invalid && (int)species < 1000;

    /// <summary>
    /// Invalid has no entry in the map, so it yields an empty string instead of an exception.
    /// </summary>
    public static string GetCode(this DragonSpecies species) => SpeciesMap.GetValueOrDefault(species, "");

    /// <summary>
    /// Scans the values, ignoring case; an unknown or null code gives Invalid.
    /// </summary>
    public static DragonSpecies GetSpeciesFromCode(string speciesCode) => SpeciesMap
        .Where(entry => entry.Value.Equals(speciesCode, StringComparison.OrdinalIgnoreCase))
        .Select(entry => entry.Key)
        .FirstOrDefault(DragonSpecies.Invalid);

    private static string CodeOf(DragonSpecies species)
    {
        var name = species.ToString().ToLowerInvariant();
        // The named species must come before the range checks, or those would decide their codes.
        return species switch
        {
            DragonSpecies.Deity => "det",
            DragonSpecies.Boat => "boat",
            DragonSpecies.Sheep => "shp",
            _ when species.IsAlphaSpecies() => "spcl_" + name[..2],
            _ when species.IsCrossSpecies() => ParentsOf(species),
            _ => name[..3],
        };
    }

    // A cross-bred species is named after its parents.
    private static string ParentsOf(DragonSpecies species)
    {
        var name = species.ToString();
        // Finds the last capital, so case must still be intact here: RedBlue would give 3, and
        // then "redblu".
        var second = name.LastIndexOfAny([.. name.Where(char.IsUpper)]);
        return (name[..3] + name[second..(second + 3)]).ToLowerInvariant();
    }
}
