/*
 * Packs bytes or text into gzip and unpacks them again, with each overload ending in the byte
 * array version of Compress or Uncompress. Text passes through UTF-8 in both directions, and
 * Base64 is wrapped around the gzip bytes, not the plain content.
 */
using System.IO.Compression;
using System.Text;

namespace Kelvar;

/// <summary>Gzip for bytes and texts, also in Base64.</summary>
public static class CompressionUtil
{
    /// <summary>The gzip stream of no bytes, which the library would leave out altogether.</summary>
    private static readonly byte[] CompressedNothing = [0x1F, 0x8B, 8, 0, 0, 0, 0, 0, 0, 0xFF, 3, 0, 0, 0, 0, 0, 0, 0, 0, 0];

    public static byte[] Compress(byte[] content)
    {
        if (content.Length == 0)
        {
            // Hands out a fresh copy, so that a caller writing to its result can't change the
            // shared array.
            return [.. CompressedNothing];
        }

        using var compressed = new MemoryStream();
        // Must be disposed before the buffer is read, as that writes the last block and the
        // trailer. It closes the buffer too, but ToArray still works on a closed MemoryStream.
        using (var gzip = new GZipStream(compressed, CompressionLevel.Optimal))
        {
            gzip.Write(content);
        }

        return compressed.ToArray();
    }

    public static byte[] Compress(string content) => Compress(Encoding.UTF8.GetBytes(content));

    public static string CompressToBase64(byte[] content) => Convert.ToBase64String(Compress(content));

    public static string CompressToBase64(string content) => Convert.ToBase64String(Compress(content));

    public static byte[] Uncompress(byte[] content)
    {
        using var gzip = new GZipStream(new MemoryStream(content), CompressionMode.Decompress);
        using var plain = new MemoryStream();
        gzip.CopyTo(plain);
        return plain.ToArray();
    }

    public static string UncompressToString(byte[] content) => Encoding.UTF8.GetString(Uncompress(content));

    public static byte[] UncompressFromBase64(string content) => Uncompress(Convert.FromBase64String(content));

    public static string UncompressFromBase64ToString(string content) => Encoding.UTF8.GetString(UncompressFromBase64(content));
}
