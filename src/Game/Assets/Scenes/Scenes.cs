using System.Text.RegularExpressions;
using Kelvar.Data;

namespace Kelvar;

/// <summary>The scenes of the game.</summary>
public static partial class Scenes
{
    private const string BattleBundle = "battle";

    public static readonly SceneDef ArenaBattle = new("battle_arena_ground_01", BattleBundle);
    public static readonly SceneDef Splash = new("SplashScreen");

    public static readonly SceneDef HomeScreen2D = new("HomeScene", "scenes/homescreen2d");

    public static readonly SceneDef SharedNurturing = new("NurturingEnv_All", "scenes/nurturing/nurturingenv_all");

    /// <summary>The place of dragon care as a season dresses it.</summary>
    public static SceneDef MakeNurturing(string bundle) => new($"scn_nurturing_{bundle[(bundle.LastIndexOf('/') + 1)..]}_all", bundle);

    /// <summary>The scene of a chapter of the map, which is named like "map_region_forest_chap101" or "map_region_wild_night_chap101".</summary>
    public static SceneDef GetExplorationScene(string sceneName) =>
        new(sceneName, $"scenes/exploration/{ChapterName().Match(sceneName).Groups[1].Value}/{sceneName}".ToLowerInvariant());

    /// <param name="regionId">The landscape in lower case.</param>
    public static SceneDef GetExplorationBattleScene(string regionId, BattleEnvironmentType environmentType)
    {
        var name = $"battle_{regionId}_{environmentType.ToString().ToLowerInvariant()}_01";
        return new SceneDef(name, BattleBundle);
    }

    [GeneratedRegex(@"map_region_([a-z]+)_(?:night_)?chap\d+", RegexOptions.IgnoreCase)]
    private static partial Regex ChapterName();
}
