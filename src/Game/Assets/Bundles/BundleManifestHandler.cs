/*
 * Merges the local lists of bundles and the asset server's into one registry, in which
 * BundleManager looks up where a bundle is. LoadLocal reads the local files, FetchRemoteManifest
 * asks the server and hands the answer to ProcessRemoteManifest, and both ways end in Register.
 * The local manifests have to come first, because the server's entries are compared with what is
 * registered by then, and a later entry replaces an earlier one of the same variant.
 * AvailableManifest steers BundleManager: under Embedded it leaves out dependencies, and only
 * under Remote does it fetch bundles ahead of use.
 */
using System.Collections;
using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;
using Kelvar.Data;
using Kelvar.Engine;
using Ombrel.Assets;
using OmbrelNet.Framework;
using OmbrelNet.Utilities;
using OmbrelNet.WebServices;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>Knows which bundles there are, and for each whether it ships with the program or has to be downloaded.</summary>
public static class BundleManifestHandler
{
    public const string IsRemoteKey = "is_remote";
    public const string IsRemoteTrue = "1";
    public const string IsRemoteFalse = "0";

    private const string CacheClearedKey = "CacheCleared";
    /// <summary>
    /// Serves both as the highest minor version that clears the cache and as the mark stored
    /// afterwards, so a change affects both.
    /// </summary>
    private const int CacheClearedVersion = 2;
    private const int Attempts = 3;
    private const float SecondsBetweenAttempts = 3;

    /// <summary>All bundles ship with the game, so it can do without the answer.</summary>
    private static readonly TimeSpan LongestWaitForManifest = TimeSpan.FromSeconds(8);

    private static readonly Dictionary<string, BundleManifest> Registry = [];

    /// <summary>The last manifest that was read.</summary>
    public static ManifestType AvailableManifest { get; private set; }

    public static void LoadEmbeddedManifest() => LoadLocal(BundleKeys.EmbeddedManifestName, ManifestType.Embedded);

    public static void LoadInlineManifest() => LoadLocal(BundleKeys.InlineManifestPath, ManifestType.Inline);

    public static BundleManifest? GetBundleEntry(string bundleName) => Registry.GetValueOrDefault(bundleName);

    public static bool BundleExists(string bundleName) => Registry.ContainsKey(bundleName);

    public static bool VariantExists(string bundleName, string variant) => GetBundleEntry(bundleName)?.HasVariant(variant) == true;

    /// <summary>
    /// A new list, so a caller can go through it while bundles are being registered.
    /// </summary>
    public static List<string> GetAllBundlesInManifest() => [.. Registry.Keys];

    /// <summary>The next boot reads all manifests again: the server may have withdrawn a bundle.</summary>
    internal static void Forget()
    {
        Registry.Clear();
        AvailableManifest = ManifestType.None;
    }

    private static void LoadLocal(string file, ManifestType type)
    {
        var path = Path.Combine(Device.ContentPath, file);
        try
        {
            // A file that holds only a JSON null counts as an empty list: nothing is registered,
            // yet the type is set below.
            ProcessLocal(JsonNode.Parse(File.ReadAllBytes(path))?.AsObject() ?? []);
            AvailableManifest = type;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or JsonException or FormatException
            or InvalidOperationException or KeyNotFoundException)
        {
            Log.Warning($"The list of bundles {path} cannot be read ({error.Message}). Build the program again.");
        }
    }

    private static void ProcessLocal(JsonObject entries)
    {
        // The fixed order decides which entry wins when two have the same name and variant: the
        // one whose key sorts last.
        foreach (var (_, entry) in entries.OrderBy(static entry => entry.Key, StringComparer.Ordinal))
        {
            var metadata = (entry?.AsObject() ?? []).ToDictionary(static pair => pair.Key, static pair => (string?)pair.Value ?? "");
            metadata[IsRemoteKey] = IsRemoteFalse;
            // An entry without a name or a hash throws here or below, which ends the reading in
            // LoadLocal; entries before it stay registered, but AvailableManifest keeps its old
            // value.
            var name = metadata[BundleKeys.Name];
            var variant = metadata.GetValueOrDefault(BundleKeys.Variant);
            // Name "icons" with variant "hd" gives "icons.hd"; without a variant it is just
            // "icons".
            var file = AssetBundles.ShippedPath(string.IsNullOrEmpty(variant) ? name : $"{name}.{variant}");
            var hash = HashHelper.ConvertFromString(metadata[BundleKeys.Hash]);
            Register(variant, new ServerManifestEntry(name, file, metadata, hash, Size: 0, Device.PlatformName));
        }
    }

    private static void Register(string? variant, ServerManifestEntry entry)
    {
        // Keeps a manifest that is already there, so variants from earlier lists survive beside
        // the new one.
        Registry.TryAdd(entry.BundleName, new BundleManifest());
        Registry[entry.BundleName].RegisterVariant(variant, entry);
    }

    /// <summary>When the server doesn't answer, the game goes on with the bundles that it was shipped with.</summary>
    public static EnumeratorPromise DownloadAndLoadRemoteManifest() => new(FetchRemoteManifest().ToRecursive(), autoMoveNext: true);

    /// <summary>Takes the bundles that are new, or differ from the shipped ones.</summary>
    public static void ProcessRemoteManifest(ServerManifest serverManifest)
    {
        // AsRemote has to run before IsUsable, since it may fill in the size that IsUsable checks.
        foreach (var entry in serverManifest.Assets.Values.Where(IsForThisProgram).Select(AsRemote).Where(IsUsable))
        {
            var known = GetBundleEntry(entry.BundleName)?.GetVariant(null);
            if (known is null)
            {
                // Registered as the default whatever variant it names, so that GetVariant finds it
                // for any request.
                Register(null, entry);
            }
            else if (CrcOf(entry) is not { } crc || crc != CrcOf(known))
            {
                // Reached when the checksum differs from the default variant's or the server gives
                // none. With equal checksums the registered entry stays, and nothing has to be
                // downloaded.
                Register(entry.Metadata.GetValueOrDefault(BundleKeys.Variant), entry);
            }
        }

        // Set even if no entry was taken. Finished loads are dropped after the registry is
        // complete, so that the next request reads the new entries.
        AvailableManifest = ManifestType.Remote;
        BundleManager.ForgetFinishedLoads();
    }

    /// <summary>The first versions of the game empty the cache, once on each device.</summary>
    public static void ClearCache()
    {
        var preferences = ApplicationFacade.GetService<IPreferences>()!;
        // The mark is written only when clearing succeeded; otherwise the next call tries again.
        if (VerifyClearCache(preferences, ApplicationFacade.GetService<IBuildInformation>()!.GameVersion) && BundleCache.Default.Clear())
        {
            preferences.Set(CacheClearedKey, CacheClearedVersion);
            preferences.SaveToDisk();
        }
    }

    /// <summary>
    /// Version "1.2.5" passes, as 2 is not above 2; "1.3.0" and "2.0" don't, nor does "1" without a
    /// second part.
    /// </summary>
    private static bool VerifyClearCache(IPreferences preferences, string gameVersion) =>
        gameVersion.Split('.') is ["1", var second, ..]
        && int.TryParse(second, CultureInfo.InvariantCulture, out var minor) && minor <= CacheClearedVersion
        && !(preferences.TryGet<int>(CacheClearedKey, out var cleared) && cleared == CacheClearedVersion);

    private static IEnumerator FetchRemoteManifest()
    {
        // Has no end condition: each way out is a yield break below.
        for (var attempt = 1; ; attempt++)
        {
            var fetch = ApplicationFacade.GetService<ManifestFactory>()!.Create();
            fetch.TimeOut = LongestWaitForManifest;
            yield return fetch.Run();
            switch (fetch.Error)
            {
                case null:
                    ProcessRemoteManifest(fetch.Response);
                    yield break;
                // An answer without assets is final: no retry, and AvailableManifest stays as it
                // was.
                case ManifestNoAssetsException:
                    yield break;
                // A timeout is not retried, since it has already used up the longest wait; other
                // errors get three attempts with two pauses.
                case var error when attempt == Attempts || error is TaskTimeoutException:
                    Log.Warning($"The asset server does not tell what it has ({error.Message}) The game goes on with its own content.");
                    yield break;
            }

            yield return new WaitForSecondsRealtime(SecondsBetweenAttempts);
        }
    }

    private static bool IsForThisProgram(ServerManifestEntry entry) => entry.Name.StartsWith(BundleKeys.SubTarget, StringComparison.OrdinalIgnoreCase);

    private static string? CrcOf(ServerManifestEntry entry) => entry.Metadata.GetValueOrDefault(BundleKeys.Crc);

    /// <summary>
    /// Copies the metadata, so the server's own dictionary stays unchanged. A size that is zero and
    /// can't be read from the metadata either stays zero, and IsUsable then rejects the entry.
    /// </summary>
    private static ServerManifestEntry AsRemote(ServerManifestEntry entry) => entry with
    {
        Metadata = new Dictionary<string, string>(entry.Metadata) { [IsRemoteKey] = IsRemoteTrue },
        Size = entry.Size == 0 && long.TryParse(entry.Metadata.GetValueOrDefault(BundleKeys.Size), CultureInfo.InvariantCulture, out var size)
            ? size
            : entry.Size,
    };

    /// <summary>Name and version become folders, and the download has to fit into the memory.</summary>
    private static bool IsUsable(ServerManifestEntry entry)
    {
        var isUsable = BundleCache.Accepts(entry.BundleName, entry.Version) && entry.Size is > 0 and <= DownloadOperation.LargestBundle;
        if (!isUsable)
        {
            Log.Warning($"The asset server's file \"{entry.Name}\" is left out: its name, version or size is not that of a bundle.");
        }

        return isUsable;
    }
}
