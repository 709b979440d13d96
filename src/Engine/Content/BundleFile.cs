/*
 * Opens a bundle, checks its layout and hands out its pieces by name. A file is a 12-byte header,
 * a table of names and lengths, then the data of the pieces in table order, as BundleWriter saves
 * it. Open reads only header and table; Read fetches a piece from the disk at each call. The table
 * never changes after that and each read names its own offset, so threads share no position.
 */
using System.Buffers.Binary;
using System.Text;
using Microsoft.Win32.SafeHandles;

namespace Kelvar.Engine;

/// <summary>A built bundle of the program's content: named pieces of data in one file, read from any thread.</summary>
public sealed class BundleFile : IDisposable
{
    internal const int HeaderSize = 12;
    internal static readonly byte[] Mark = "KLVR-B1\n"u8.ToArray();

    private readonly SafeFileHandle _file;
    private readonly Dictionary<string, Place> _places;

    private readonly record struct Place(long Offset, int Length);

    private BundleFile(SafeFileHandle file, Dictionary<string, Place> places)
    {
        _file = file;
        _places = places;
    }

    public IReadOnlyCollection<string> Names => _places.Keys;

    public static BundleFile Open(string path)
    {
        SafeFileHandle? file = null;
        try
        {
            // Sharing for deletion lets others rename or delete the file while this handle is
            // open; writing to it stays barred.
            file = File.OpenHandle(path, share: FileShare.Read | FileShare.Delete);
            return new BundleFile(file, ReadPlaces(file));
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or InvalidDataException or FormatException)
        {
            file?.Dispose();
            throw new UserErrorException($"The content file {path} cannot be read ({error.Message}). Build the program again.", error);
        }
    }

    public bool Contains(string name) => _places.ContainsKey(name);

    /// <summary>The data of that name, or null when the bundle has none.</summary>
    public byte[]? Read(string name)
    {
        if (!_places.TryGetValue(name, out var place))
        {
            return null;
        }

        // The array may start with leftover memory, which is fine only because Fill overwrites
        // every byte or throws.
        var data = GC.AllocateUninitializedArray<byte>(place.Length);
        Fill(_file, data, place.Offset);
        return data;
    }

    public void Dispose() => _file.Dispose();

    private static Dictionary<string, Place> ReadPlaces(SafeFileHandle file)
    {
        var header = new byte[HeaderSize];
        Fill(file, header, 0);
        var tableLength = BinaryPrimitives.ReadInt32LittleEndian(header.AsSpan(Mark.Length));
        // The length is checked before it sizes an array, so a damaged header cannot ask for more
        // than the file's own size.
        if (!header.AsSpan(0, Mark.Length).SequenceEqual(Mark) || tableLength < 0 || tableLength > RandomAccess.GetLength(file))
        {
            throw new InvalidDataException("it is no bundle of this version");
        }

        var table = new byte[tableLength];
        Fill(file, table, HeaderSize);
        var places = new Dictionary<string, Place>(StringComparer.Ordinal);
        // Offsets are not stored but summed up: with a table of 30 bytes the first piece starts at
        // 42, and if it has 100 bytes, the next starts at 142.
        var offset = (long)HeaderSize + tableLength;
        using var reader = new BinaryReader(new MemoryStream(table), Encoding.UTF8);
        while (reader.BaseStream.Position < tableLength)
        {
            var name = reader.ReadString();
            var length = reader.ReadInt32();
            if (length < 0 || !places.TryAdd(name, new Place(offset, length)))
            {
                throw new InvalidDataException("its list of contents is damaged");
            }

            offset += length;
        }

        // Catches a file cut off within its data now, not at some later Read.
        return offset <= RandomAccess.GetLength(file) ? places : throw new InvalidDataException("it ends too early");
    }

    private static void Fill(SafeFileHandle file, Span<byte> data, long offset)
    {
        // One read may bring fewer bytes than asked for, so it goes on until the span is full;
        // zero bytes mean the end of the file.
        while (data.Length > 0)
        {
            var read = RandomAccess.Read(file, data, offset);
            if (read == 0)
            {
                throw new InvalidDataException("it ends too early");
            }

            data = data[read..];
            offset += read;
        }
    }
}
