using System.Globalization;
using Kelvar.Data;

namespace Kelvar;

/// <summary>Names and numbers of places on the map.</summary>
public static class ExplorationUtil
{
    /// <summary>The chapter's number stands in the last two letters of its id.</summary>
    public static int ExtractChapterNumber(string chapterName) =>
        int.TryParse(chapterName[Math.Max(chapterName.Length - 2, 0)..], NumberStyles.None, CultureInfo.InvariantCulture, out var number) ? number : 1;

    public static string GetEnvironmentIdString(EnvironmentId environmentId) => environmentId.ToString().ToLowerInvariant();

    public static string GetRegionId(ExplorationMode mode, int regionNumber) => $"{mode}_{regionNumber}";

    public static string GetRegionId(RegionData regionData) => GetRegionId(regionData.Mode, regionData.Number);

    /// <summary>The farther from home, the later in the day.</summary>
    public static DifficultyGraphicSetting GetGraphicSetting(ExplorationState state)
    {
        const int LastSunnyRegion = 5;
        return state.CurrentExplorationMode == ExplorationMode.Vuzezovid ? DifficultyGraphicSetting.Night
            : state.CurrentRegionNumber > LastSunnyRegion ? DifficultyGraphicSetting.Dusk
            : DifficultyGraphicSetting.Day;
    }
}
