using Kelvar.Engine;
using Ombrel.Assets.Pvr.Runtime;
using SkiaSharp;

namespace Zodireru.Cdn;

/// <summary>Makes a picture of a downloaded file: a JPEG, a PNG or a PVR texture. Its size is known, and judged, before any pixel is.</summary>
internal static class CdnPicture
{
    private const int LongestSide = 4096;

    /// <exception cref="InvalidDataException">It is no picture, or too large a one.</exception>
    public static SKImage Decode(byte[] data) => PvrRuntimeUtils.IsRawDataPvr(data) ? DecodeTexture(data) : DecodeImage(data);

    /// <summary>The same as a recording, so that snow can lie on it too.</summary>
    public static byte[] Record(byte[] data)
    {
        using var picture = Decode(data);
        return Recording.Write(picture, PvrRuntimeUtils.IsRawDataPvr(data) ? null : data);
    }

    private static SKImage DecodeImage(byte[] data)
    {
        using var codec = SKCodec.Create(new MemoryStream(data)) ?? throw new InvalidDataException("It is no picture.");
        CheckSize(codec.Info.Width, codec.Info.Height);
        using var pixels = new SKBitmap(new SKImageInfo(codec.Info.Width, codec.Info.Height));
        return codec.GetPixels(pixels.Info, pixels.GetPixels()) == SKCodecResult.Success
            ? SKImage.FromBitmap(pixels)
            : throw new InvalidDataException("The picture is damaged.");
    }

    /// <summary>The game asks for the ETC variants; the other formats are for other devices.</summary>
    private static SKImage DecodeTexture(byte[] data)
    {
        var (width, height) = PvrRuntimeUtils.GetTextureSizeFromRawData(data);
        CheckSize(width, height);
        var alpha = PvrRuntimeUtils.GetTextureFormatFromRawData(data) switch
        {
            PvrTextureFormat.EtcRgb4 or PvrTextureFormat.Etc2Rgb => EtcPicture.Alpha.None,
            PvrTextureFormat.Etc2Rgba1 => EtcPicture.Alpha.OneBit,
            PvrTextureFormat.Etc2Rgba8 => EtcPicture.Alpha.EightBits,
            var other => throw new InvalidDataException($"Textures of the format {other} cannot be shown on this device."),
        };
        return EtcPicture.Unpack(PvrRuntimeUtils.GetTextureDataFromRawData(data), (int)width, (int)height, alpha);
    }

    private static void CheckSize(long width, long height)
    {
        if (Math.Min(width, height) < 1 || Math.Max(width, height) > LongestSide)
        {
            throw new InvalidDataException($"The picture has {width} by {height} pixels; a side may have up to {LongestSide}.");
        }
    }
}
