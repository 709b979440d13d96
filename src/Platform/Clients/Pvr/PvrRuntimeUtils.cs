/*
 * Reads size, pixel format and packed pixels from the bytes of a PVR file, without unpacking
 * anything. Ask IsRawDataPvr first: ReadField takes data that doesn't start with the little-endian
 * version to be big-endian.
 */
using System.Buffers.Binary;

namespace Ombrel.Assets.Pvr.Runtime;

/// <summary>Reads a texture file in the PVR container of version 3, in either byte order. One that ends too early is invalid data.</summary>
public static class PvrRuntimeUtils
{
    private const uint Version = 0x03525650;
    private const int HeaderSize = 52;
    private const int FormatAt = 8;
    private const int HeightAt = 24;
    private const int WidthAt = 28;
    private const int MetadataSizeAt = 48;

    /// <summary>
    /// Fewer than four bytes give false, not an exception.
    /// </summary>
    public static bool IsRawDataPvr(ReadOnlySpan<byte> data) =>
        BinaryPrimitives.TryReadUInt32LittleEndian(data, out var version) && (version == Version || BinaryPrimitives.ReverseEndianness(version) == Version);

    public static (uint Width, uint Height) GetTextureSizeFromRawData(ReadOnlySpan<byte> data) => (ReadField(data, WidthAt), ReadField(data, HeightAt));

    public static PvrTextureFormat GetTextureFormatFromRawData(ReadOnlySpan<byte> data) => UIntToTextureFormat(ReadField(data, FormatAt));

    /// <summary>
    /// Adding as long keeps a huge metadata size from wrapping round. With 16 bytes of metadata the
    /// pixels start at 52 + 16 = 68; a file of just 68 bytes gives an empty span. The result is a
    /// view of the input, not a copy.
    /// </summary>
    public static ReadOnlySpan<byte> GetTextureDataFromRawData(ReadOnlySpan<byte> data) =>
        HeaderSize + (long)ReadField(data, MetadataSizeAt) is var start && start <= data.Length ? data[(int)start..] : throw TooShort();

    /// <summary>
    /// The file's codes differ from the enum's values, so a cast won't do: 6 becomes EtcRgb4, which
    /// is 34. Unlisted codes give None.
    /// </summary>
    public static PvrTextureFormat UIntToTextureFormat(uint code) => code switch
    {
        0 => PvrTextureFormat.PvrtcRgb2,
        1 => PvrTextureFormat.PvrtcRgba2,
        2 => PvrTextureFormat.PvrtcRgb4,
        3 => PvrTextureFormat.PvrtcRgba4,
        6 => PvrTextureFormat.EtcRgb4,
        22 => PvrTextureFormat.Etc2Rgb,
        23 => PvrTextureFormat.Etc2Rgba8,
        24 => PvrTextureFormat.Etc2Rgba1,
        27 => PvrTextureFormat.Astc4X4,
        29 => PvrTextureFormat.Astc5X5,
        31 => PvrTextureFormat.Astc6X6,
        34 => PvrTextureFormat.Astc8X8,
        38 => PvrTextureFormat.Astc10X10,
        40 => PvrTextureFormat.Astc12X12,
        _ => PvrTextureFormat.None,
    };

    /// <summary>
    /// One check for the whole header covers each field, as the last one ends at 48 + 4 = 52.
    /// </summary>
    private static uint ReadField(ReadOnlySpan<byte> data, int at) => data.Length < HeaderSize ? throw TooShort()
        : BinaryPrimitives.ReadUInt32LittleEndian(data) == Version ? BinaryPrimitives.ReadUInt32LittleEndian(data[at..])
        : BinaryPrimitives.ReadUInt32BigEndian(data[at..]);

    private static InvalidDataException TooShort() => new("The texture file ends too early.");
}
