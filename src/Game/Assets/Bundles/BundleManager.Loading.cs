using System.Collections;
using Kelvar.Engine;
using Ombrel.Assets;
using Zodireru.Toolbox;

namespace Kelvar;

/// <content>The steps of one load: first the dependencies, then the bundle's own file.</content>
public static partial class BundleManager
{
    private static IEnumerator LoadBundle(string bundleName, string? variance, bool useEmbedded)
    {
        if (BundleManifestHandler.GetBundleEntry(bundleName)?.GetVariant(variance) is not { } entry)
        {
            yield return BundleManifestHandler.AvailableManifest == ManifestType.None
                ? "No bundle manifest loaded"
                : FindShipped(bundleName) ?? (object)AssetManager.TellOnce($"Bundle entry '{bundleName}' not found in manifest");
            yield break;
        }

        var dependencies = useEmbedded ? null : LoadDependencies(entry);
        var steps = dependencies is null ? 1 : 2;
        while (dependencies is { IsDone: false })
        {
            yield return dependencies.Progress.ToStepRange(0, steps);
        }

        if (!entry.IsRemote)
        {
            yield return AssetBundles.LoadFromFile(bundleName, entry.URL) ?? (object)NotLoaded(entry.URL);
            yield break;
        }

        var download = GetDownload(entry).Promise;
        while (!download.IsDone)
        {
            yield return download.Progress.ToStepRange(steps - 1, steps);
        }

        if (download.CurrentState == PromiseBase.State.Cancelled)
        {
            BundlePromises[bundleName].Cancel();
            yield return null;
        }

        yield return download.Payload ?? FindShipped(bundleName) ?? (object)$"{NotLoaded(entry.Address)} - \nReason:{download.FailReason}";
    }

    private static string NotLoaded(string address) => $"Error loading asset bundle: URL={address}";

    /// <summary>What stands in for a bundle that cannot be downloaded, or whose manifest is lost.</summary>
    private static AssetBundle? FindShipped(string bundleName) => AssetBundles.IsShipped(bundleName) ? AssetBundles.Find(bundleName) : null;

    /// <summary>None when there are none. One that fails doesn't stop the load: the bundle may do without.</summary>
    private static AggregatePromise? LoadDependencies(ServerManifestEntry entry)
    {
        var requested = DependencyMap[entry.BundleName] = [];
        var requests = new List<PromiseBase?>();
        foreach (var dependency in entry.Dependencies.Where(dependency => !CheckDependencyRecursively(dependency, entry.BundleName)))
        {
            requested.Add(dependency);
            requests.Add(GetBundle(dependency));
        }

        return requests.Count == 0 ? null : new AggregatePromise(requests, canFail: true);
    }

    /// <summary>Whether a bundle is the other one or waits for it, so that the other must not wait for it in turn.</summary>
    private static bool CheckDependencyRecursively(string bundleName, string other) =>
        bundleName == other || DependencyMap.GetValueOrDefault(bundleName)?.Exists(next => CheckDependencyRecursively(next, other)) == true;
}
