using Kelvar.Battle;
using Kelvar.Data;

namespace Kelvar;

/// <summary>What the id of a raid's alpha tells. It is that of the kind whose look it has, a mark, and its stars.</summary>
public static class WorldAlphaUtil
{
    public const int MostStars = 9;

    private const string Mark = "_raid";

    private static readonly (DragonSpecies Species, string Region)[] Regions =
    [
        (DragonSpecies.Tidewarden, "forest"),
        (DragonSpecies.Emberlord, "volcanic"),
        (DragonSpecies.Stormcrown, "wild"),
        (DragonSpecies.Mirequeen, "swamp"),
        (DragonSpecies.Frostfather, "tundra"),
    ];

    public static string GetAlphaId(string kindId, int stars) => $"{kindId}{Mark}{stars}";

    /// <summary>The kind whose look an alpha of the raids has; none for any other dragon.</summary>
    public static string? GetLookId(string? dragonId) => dragonId?.IndexOf(Mark, StringComparison.Ordinal) is > 0 and var mark ? dragonId[..mark] : null;

    public static DragonSpecies GetSpecies(string? alphaId) => Find(alphaId).Species;

    /// <summary>Where the alpha is fought; empty for one of no known species.</summary>
    public static string GetRegion(string? alphaId) => Find(alphaId).Region;

    public static BattleModel.DifficultyGraphicSetting GetDifficultyGraphicSetting(int difficulty) => difficulty switch
    {
        >= 7 => BattleModel.DifficultyGraphicSetting.Night,
        >= 4 => BattleModel.DifficultyGraphicSetting.Dusk,
        _ => BattleModel.DifficultyGraphicSetting.Day,
    };

    /// <summary>The id under which the alpha's name stands among those of the dragons.</summary>
    public static string GetAlphaNameLocKey(DragonData alpha) => alpha.Id![..(alpha.Id!.LastIndexOf('_') + 1)] + alpha.Stars switch
    {
        < 3 => "easy",
        < 6 => "medium",
        _ => "hard",
    };

    /// <summary>The keys that wait to be claimed: those for taking part were paid with each battle.</summary>
    public static int GetBonusKeys(WorldAlphaData.Battle raid, long accountId, int keysOfAnAttack) => (int)Math.Max(
        0,
        (raid.Keys?.Find(entry => entry.AccountId == accountId)?.Keys ?? 0)
        - ((raid.Participation.Find(entry => entry.AccountId == accountId)?.Participation ?? 0) * keysOfAnAttack));

    private static (DragonSpecies Species, string Region) Find(string? alphaId) => Regions.FirstOrDefault(
        entry => alphaId?.Contains(entry.Species.GetCode(), StringComparison.OrdinalIgnoreCase) == true, (Species: DragonSpecies.Invalid, Region: ""));
}
