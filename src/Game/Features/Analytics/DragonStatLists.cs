using System.Globalization;

namespace Kelvar;

/// <summary>A team as it is reported: one list for each fact, all in the same order. Numbers are padded so that they sort as texts.</summary>
public readonly struct DragonStatLists()
{
    public List<string> Ids { get; } = [];

    public List<string> Levels { get; } = [];

    public List<int> Tiers { get; } = [];

    public List<string> PowerRatings { get; } = [];

    /// <summary>Empty outside of a battle.</summary>
    public List<string> Staminas { get; } = [];

    public List<int> AbilityRanks { get; } = [];

    internal void Add(string id, int level, int tier, int powerRating, int abilityRank, int? stamina = null)
    {
        Ids.Add(id);
        Levels.Add(level.ToString("D3", CultureInfo.InvariantCulture));
        Tiers.Add(tier);
        PowerRatings.Add(powerRating.ToString("D4", CultureInfo.InvariantCulture));
        AbilityRanks.Add(abilityRank);
        if (stamina is { } left)
        {
            Staminas.Add(left.ToString("D4", CultureInfo.InvariantCulture));
        }
    }
}
