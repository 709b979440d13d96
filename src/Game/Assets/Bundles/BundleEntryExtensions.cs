using System.Security.Cryptography;
using Kelvar.Data;
using Ombrel.Assets;

namespace Kelvar;

/// <summary>What an entry of a manifest says about its bundle.</summary>
internal static class BundleEntryExtensions
{
    extension(ServerManifestEntry entry)
    {
        public string BundleName => entry.Metadata.GetValueOrDefault(BundleKeys.Name, "");

        public string Version => entry.Metadata.GetValueOrDefault(BundleKeys.Hash, "");

        public bool IsRemote => entry.Metadata.GetValueOrDefault(BundleManifestHandler.IsRemoteKey) == BundleManifestHandler.IsRemoteTrue;

        /// <summary>The asset server hides the slashes of names.</summary>
        public string Address => entry.URL.Replace("%2F", "/", StringComparison.Ordinal);

        public string[] Dependencies =>
            entry.Metadata.GetValueOrDefault(BundleKeys.Dependencies, "").Split(BundleKeys.DependencySeparator, StringSplitOptions.RemoveEmptyEntries);

        /// <summary>Whether the data has the size and the checksum that the server has told. The length of a checksum tells its kind.</summary>
        public bool Describes(byte[] data) => data.Length == entry.Size && entry.Hash.AsSpan().SequenceEqual(entry.Hash.Length switch
        {
            0 => [],
            MD5.HashSizeInBytes => MD5.HashData(data),
            SHA1.HashSizeInBytes => SHA1.HashData(data),
            _ => SHA256.HashData(data),
        });
    }
}
