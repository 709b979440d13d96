/*
 * Fills a cache in a temporary folder and checks which bundle versions count as whole, and that
 * clearing one bundle spares another below its name.
 */
using Kelvar.Engine;

namespace Kelvar.Game.Tests.Assets;

public sealed class BundleCacheTests : IDisposable
{
    private readonly BundleCache _cache = new(Directory.CreateTempSubdirectory("bundles").FullName);

    public void Dispose() => Directory.Delete(_cache.Folder, recursive: true);

    [Fact]
    public void Whole_versions_are_listed_and_removing_a_bundle_leaves_those_below_its_name()
    {
        string[] versions = [new('a', 32), new('b', 32)];
        foreach (var bundle in new[] { "ui", "ui/core", "half" })
        {
            Array.ForEach(versions, version => _cache.Store(bundle, version, [1]));
        }

        // Takes the __info files away, so "half" has its data but no whole version and must be
        // missing from the list.
        Array.ForEach(Directory.GetFiles(Path.Combine(_cache.Folder, "half"), "__info", SearchOption.AllDirectories), File.Delete);
        _cache.ClearVersions("ui");
        // Single also proves that "ui" is gone, although "ui/core" was stored beneath it.
        var (name, kept) = Assert.Single(CacheUtility.GetCachedBundlesAndVersions(_cache));
        Assert.Equal("ui/core", name);
        Assert.Equal(versions, kept);

        _cache.ClearVersions("ui/core");
        _cache.ClearVersions("half");
        CacheUtility.RemoveEmptyFoldersInCache(_cache);
        Assert.Empty(Directory.GetFileSystemEntries(_cache.Folder));
    }
}
