using Kelvar.Engine;

namespace Kelvar;

/// <summary>Looks into the cache of downloaded bundles, and tidies it up.</summary>
public static class CacheUtility
{
    /// <summary>The versions of each cached bundle, by the bundle's name.</summary>
    /// <param name="cache">None takes the game's own.</param>
    public static Dictionary<string, List<string>> GetCachedBundlesAndVersions(BundleCache? cache = null)
    {
        var root = (cache ?? BundleCache.Default).Folder;
        return FindVersions(root)
            .GroupBy(version => Path.GetRelativePath(root, Path.GetDirectoryName(version)!).Replace(Path.DirectorySeparatorChar, '/'))
            .ToDictionary(static bundle => bundle.Key, static bundle => bundle.Select(static version => Path.GetFileName(version)).ToList());
    }

    public static void RemoveEmptyFoldersInCache(BundleCache? cache = null) => RemoveEmptyFolders((cache ?? BundleCache.Default).Folder);

    /// <summary>The folder itself stays.</summary>
    public static void RemoveEmptyFolders(string path)
    {
        foreach (var folder in FoldersIn(path))
        {
            RemoveEmptyFolders(folder);
            if (!Directory.EnumerateFileSystemEntries(folder).Any())
            {
                Directory.Delete(folder);
            }
        }
    }

    private static IEnumerable<string> FindVersions(string path) =>
        FoldersIn(path).SelectMany(static folder => BundleCache.IsVersionFolder(folder) ? [folder] : FindVersions(folder));

    private static IEnumerable<string> FoldersIn(string path) => Directory.Exists(path) ? Directory.GetDirectories(path).Order(StringComparer.Ordinal) : [];
}
