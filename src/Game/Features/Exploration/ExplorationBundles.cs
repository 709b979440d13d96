using Kelvar.Data;

namespace Kelvar;

/// <summary>Keeps of the map's downloaded bundles those of the chapter that the player is in, and fetches those of the next ahead.</summary>
public static class ExplorationBundles
{
    private const string ScenePrefix = "scenes/exploration/";
    private const string EnvironmentPrefix = "environments/exploration/";

    public static void ValidateBundleCache(ExplorationState position)
    {
        var needed = GetNeeded(position);
        var cached = CacheUtility.GetCachedBundlesAndVersions().Keys;
        foreach (var bundle in cached.Where(bundle => IsOutdated(bundle, needed)))
        {
            BundleManager.RemoveBundleFromCache(bundle);
        }

        foreach (var bundle in needed.Except(cached))
        {
            BundleManager.DownloadBundle(bundle);
        }

        CacheUtility.RemoveEmptyFoldersInCache();
    }

    /// <summary>Scene and landscape of the chapter, and of the one after it.</summary>
    public static HashSet<string> GetNeeded(ExplorationState position)
    {
        var map = ExplorationDatabase.Get();
        if (map.GetRegion(position) is not { Chapters: { } chapters } region)
        {
            return [];
        }

        var following = position.CurrentChapterIndex + 1;
        var next = following < chapters.Count ? BundlesOf(region, following) : BundlesOf(map.GetRegionAfter(region), 0);
        return [.. BundlesOf(region, position.CurrentChapterIndex), .. next];
    }

    /// <summary>The regions of the second mode come round again, so their beginnings stay.</summary>
    public static bool IsOutdated(string bundle, HashSet<string> needed) =>
        (bundle.StartsWith(ScenePrefix, StringComparison.Ordinal) || bundle.StartsWith(EnvironmentPrefix, StringComparison.Ordinal))
        && !needed.Contains(bundle)
        && !ExplorationDatabase.Get().VuzezovidChapters.Any(chapter => Scenes.GetExplorationScene(chapter).SceneBundle == bundle);

    private static string[] BundlesOf(RegionData? region, int chapterIndex)
    {
        if (region?.Chapters?.ElementAtOrDefault(chapterIndex)?.Id is not { } chapter)
        {
            return [];
        }

        var environment = ExplorationUtil.GetEnvironmentIdString(region.EnvironmentId);
        return [$"{ScenePrefix}{environment}/{chapter.ToLowerInvariant()}", EnvironmentPrefix + environment];
    }
}
