namespace Kelvar.Engine;

/// <summary>
/// Downloaded bundles on the disk: a folder for each part of a bundle's name, and in it one for each version. Names and versions
/// come from a server, so none is used that would lead elsewhere.
/// </summary>
public sealed class BundleCache(string folder)
{
    public const string DataFile = "__data";

    /// <summary>Written last: without it a version does not count.</summary>
    public const string InfoFile = "__info";

    private const int LongestName = 160;
    private const int VersionDigits = 32;

    public static BundleCache Default => new(Path.Combine(Device.PersistentDataPath, "BundleCache"));

    public string Folder { get; } = Path.GetFullPath(folder);

    /// <summary>Whether the cache takes a bundle of that name and version.</summary>
    public static bool Accepts(string bundleName, string version) =>
        IsPlain(bundleName) && version.Length == VersionDigits && version.All(char.IsAsciiHexDigit);

    public static bool IsVersionFolder(string path) => File.Exists(Path.Combine(path, InfoFile)) && File.Exists(Path.Combine(path, DataFile));

    public bool IsVersionCached(string bundleName, string version) => Accepts(bundleName, version) && IsVersionFolder(FolderOf(bundleName, version));

    /// <summary>The file to load a cached version from.</summary>
    public string PathOf(string bundleName, string version) => Path.Combine(FolderOf(bundleName, version), DataFile);

    public void Store(string bundleName, string version, byte[] data)
    {
        AtomicFile.Write(PathOf(bundleName, version), file => file.Write(data));
        AtomicFile.WriteText(Path.Combine(FolderOf(bundleName, version), InfoFile), $"{bundleName}\n{data.Length}\n");
    }

    /// <summary>Removes all versions of a bundle, or all but one. Bundles whose names begin with its name stay.</summary>
    public bool ClearVersions(string bundleName, string? but = null) => IsPlain(bundleName) && TryTo(() =>
    {
        var bundle = new DirectoryInfo(Path.Combine(Folder, bundleName));
        foreach (var version in bundle.Exists ? bundle.GetDirectories() : [])
        {
            if (Accepts(bundleName, version.Name) && !version.Name.Equals(but, StringComparison.OrdinalIgnoreCase))
            {
                version.Delete(recursive: true);
            }
        }
    });

    /// <summary>Removes everything; false when something has to stay.</summary>
    public bool Clear() => !Directory.Exists(Folder) || TryTo(() => Directory.Delete(Folder, recursive: true));

    private static bool IsPlain(string bundleName) => bundleName.Length <= LongestName && bundleName.Split('/').All(static part =>
        part.Length > 0 && part[0] != '.' && part.All(static letter => char.IsAsciiLetterOrDigit(letter) || letter is '_' or '-' or '.'));

    private bool TryTo(Action remove)
    {
        try
        {
            remove();
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"Old downloads in {Folder} cannot be removed: {error.Message}");
            return false;
        }
    }

    private string FolderOf(string bundleName, string version) => Accepts(bundleName, version)
        ? Path.GetFullPath(Path.Combine(Folder, bundleName, version.ToLowerInvariant()))
        : throw new ArgumentException($"\"{bundleName}\" in version \"{version}\" is no name for the cache.", nameof(bundleName));
}
