/*
 * Rebuilds a font from its packed form: a header, a directory with one entry for each table, then
 * the tables themselves. Unpack goes through the packed entries in order, has UnpackTable restore
 * each table, and writes to two places of one stream in turn, the entry into the directory and the
 * table at the end.
 */
using System.Buffers.Binary;
using System.IO.Compression;
using System.Numerics;

namespace Kelvar.ContentBuilder.Look;

/// <summary>Turns a packed web font into the font file that it was made from.</summary>
internal static class WebFont
{
    private const uint Mark = 0x774F4646;
    private const int PackedHeader = 44;
    private const int PackedEntry = 20;
    private const int PlainHeader = 12;
    private const int PlainEntry = 16;

    public static byte[] Unpack(SourceFile file)
    {
        var packed = file.Bytes.AsSpan();
        if (packed.Length < PackedHeader || BinaryPrimitives.ReadUInt32BigEndian(packed) != Mark)
        {
            throw new ContentException(file, "This is no packed web font.");
        }

        var count = BinaryPrimitives.ReadUInt16BigEndian(packed[12..]);
        var font = new MemoryStream();
        font.Write(packed.Slice(4, 4));
        WriteSearchHints(font, count);
        // Makes room for the whole directory first, so that the stream's length is the place of
        // the next table. With 10 tables the first one starts at 12 + 10 * 16 = 172.
        font.SetLength(PlainHeader + (count * PlainEntry));
        for (var i = 0; i < count; i++)
        {
            var entry = packed.Slice(PackedHeader + (i * PackedEntry), PackedEntry);
            var table = UnpackTable(file, entry);
            font.Position = PlainHeader + (i * PlainEntry);
            font.Write(entry[..4]);
            font.Write(entry[16..20]);
            // The length must be read before the table is written, as it is the table's offset.
            WriteNumber(font, (uint)font.Length);
            WriteNumber(font, (uint)table.Length);
            font.Position = font.Length;
            font.Write(table);
            // Fills up to a multiple of four, which keeps the next offset aligned: 13 bytes get 3
            // more, 16 get none. The entry holds the length without them.
            font.Write(new byte[-table.Length & 3]);
        }

        return font.ToArray();
    }

    private static byte[] UnpackTable(SourceFile file, ReadOnlySpan<byte> entry)
    {
        var offset = BinaryPrimitives.ReadInt32BigEndian(entry[4..]);
        var packedLength = BinaryPrimitives.ReadInt32BigEndian(entry[8..]);
        var table = new byte[BinaryPrimitives.ReadInt32BigEndian(entry[12..])];
        // A table is compressed only if its packed length is below its full length; otherwise its
        // bytes are taken as they are.
        var data = new MemoryStream(file.Bytes, offset, packedLength);
        using Stream source = packedLength < table.Length ? new ZLibStream(data, CompressionMode.Decompress) : data;
        // Throws when the data ends before the table is full.
        source.ReadExactly(table);
        return table;
    }

    private static void WriteSearchHints(Stream font, ushort count)
    {
        // The largest power of two within the count: 10 tables give power 3, range 8 * 16 = 128
        // and a rest of 160 - 128 = 32.
        var power = BitOperations.Log2(count);
        var range = (1 << power) * PlainEntry;
        Span<byte> hints = stackalloc byte[8];
        BinaryPrimitives.WriteUInt16BigEndian(hints, count);
        BinaryPrimitives.WriteUInt16BigEndian(hints[2..], (ushort)range);
        BinaryPrimitives.WriteUInt16BigEndian(hints[4..], (ushort)power);
        BinaryPrimitives.WriteUInt16BigEndian(hints[6..], (ushort)((count * PlainEntry) - range));
        font.Write(hints);
    }

    private static void WriteNumber(Stream font, uint number)
    {
        Span<byte> bytes = stackalloc byte[4];
        BinaryPrimitives.WriteUInt32BigEndian(bytes, number);
        font.Write(bytes);
    }
}
