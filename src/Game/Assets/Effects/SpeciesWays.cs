using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The states of an animation in which a species moves in its own way. They are called after it.</summary>
public static class SpeciesWays
{
    /// <summary>None for a species without a way of its own. Hybrids take after the parent that their species names first.</summary>
    /// <param name="kind">What the names of the states have before the species, such as "attack_".</param>
    public static string? Find(AnimationController motions, DragonSpecies species, string kind = "")
    {
        var name = kind + species;
        return motions.Layers[0].States.FirstOrDefault(way => way.Name.Length > kind.Length && name.StartsWith(way.Name, StringComparison.Ordinal))?.Name;
    }
}
