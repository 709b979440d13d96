/*
 * Packs and unpacks bytes with gzip, and the text and Base64 forms convert to or from bytes around
 * that. Compress and Uncompress on byte arrays do the work that the other methods build on.
 * SerializationUtils sends records through here and recognises packed data by its first two bytes,
 * 0x1F and 0x8B, which the constant for empty content has too.
 */
using System.IO.Compression;
using System.Text;

namespace Kelvar;

/// <summary>Gzip for bytes and texts, with Base64 forms of both.</summary>
public static class CompressionUtil
{
    /// <summary>A few kilobytes can unpack to gigabytes; no content of the game comes near this size.</summary>
    public const int MaxUncompressedBytes = 512 * 1024 * 1024;

    /// <summary>The gzip stream of no bytes, which the library would leave out altogether.</summary>
    private static readonly byte[] CompressedNothing = [0x1F, 0x8B, 8, 0, 0, 0, 0, 0, 0, 0xFF, 3, 0, 0, 0, 0, 0, 0, 0, 0, 0];

    public static byte[] Compress(byte[] content)
    {
        if (content.Length == 0)
        {
            // Returns a copy, so a caller that changes its result can't alter the shared array.
            return [.. CompressedNothing];
        }

        using var compressed = new MemoryStream();
        // The inner block must close before ToArray, because disposing the compressor writes the
        // last data and the gzip trailer. MemoryStream.ToArray still works once the stream is
        // closed.
        using (var compressor = new GZipStream(compressed, CompressionLevel.Optimal))
        {
            compressor.Write(content);
        }

        return compressed.ToArray();
    }

    public static byte[] Compress(string content) => Compress(Encoding.UTF8.GetBytes(content));

    public static string CompressToBase64(byte[] content) => Convert.ToBase64String(Compress(content));

    public static string CompressToBase64(string content) => Convert.ToBase64String(Compress(content));

    public static byte[] Uncompress(byte[] content)
    {
        using var decompressor = new GZipStream(new MemoryStream(content), CompressionMode.Decompress);
        using var uncompressed = new MemoryStream();
        var buffer = new byte[81920];
        // Read may return fewer bytes than the buffer holds, so only the count read is written; 0
        // marks the end.
        for (int read; (read = decompressor.Read(buffer)) > 0;)
        {
            uncompressed.Write(buffer, 0, read);
            // Checked after each piece, so unpacking stops at most one buffer of 81920 bytes past
            // the limit. Exactly 512 MB still passes.
            if (uncompressed.Length > MaxUncompressedBytes)
            {
                throw new InvalidDataException($"The compressed data unpacks to more than {MaxUncompressedBytes / 1024 / 1024} MB.");
            }
        }

        return uncompressed.ToArray();
    }

    public static string UncompressToString(byte[] content) => Encoding.UTF8.GetString(Uncompress(content));

    public static byte[] UncompressFromBase64(string content) => Uncompress(Convert.FromBase64String(content));

    /// <summary>
    /// Throws a FormatException for text that isn't Base64, before any unpacking starts.
    /// </summary>
    public static string UncompressFromBase64ToString(string content) => UncompressToString(Convert.FromBase64String(content));
}
