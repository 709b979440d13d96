using System.Buffers.Binary;

namespace Kelvar.Engine;

/// <summary>
/// What is known of an Ogg Vorbis recording without decoding it. Templates name many sounds that are hardly ever played, and the decoder's
/// own start takes longer than making the rest of a screen.
/// </summary>
internal readonly record struct OggHeader(int Channels, int Rate, int FrameCount)
{
    private const int PageHeaderSize = 27;
    private const int LengthOffset = 6;

    /// <summary>None when the data is something else.</summary>
    public static OggHeader? Read(ReadOnlySpan<byte> ogg)
    {
        var lastPage = ogg.LastIndexOf("OggS"u8);
        if (!ogg.StartsWith("OggS"u8) || ogg.Length < lastPage + PageHeaderSize)
        {
            return null;
        }

        // The first page holds nothing but the description of the sound, and each page tells how long the sound is up to its end.
        var description = ogg[(PageHeaderSize + ogg[PageHeaderSize - 1])..];
        var length = BinaryPrimitives.ReadInt64LittleEndian(ogg[(lastPage + LengthOffset)..]);
        if (description.Length < 16 || !description.StartsWith("\x01vorbis"u8) || length is < 0 or > int.MaxValue)
        {
            return null;
        }

        var (channels, rate) = (description[11], BinaryPrimitives.ReadInt32LittleEndian(description[12..]));
        return channels is 1 or 2 && rate > 0 ? new OggHeader(channels, rate, (int)length) : null;
    }
}
