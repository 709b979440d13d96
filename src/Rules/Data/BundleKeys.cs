using Kelvar.Engine;

namespace Kelvar.Data;

/// <summary>The words of the bundle manifests, on which the build, the asset server and the game agree.</summary>
public static class BundleKeys
{
    public const string EmbeddedManifestName = "EmbeddedBundlesManifest.txt";
    public const string InlineManifestPath = AssetBundles.Folder + "/AssetBundleManifest.txt";

    /// <summary>What the file names of the asset server begin with, where they are meant for this program.</summary>
    public const string SubTarget = "Generic";

    public const string Name = "name";
    public const string Variant = "variant";

    /// <summary>The version of a bundle.</summary>
    public const string Hash = "hash";

    public const int HashDigits = 32;

    /// <summary>A checksum; two bundles with the same one are the same.</summary>
    public const string Crc = "crc";

    public const string Size = "size";
    public const string Dependencies = "dependencies";
    public const char DependencySeparator = '|';
}
