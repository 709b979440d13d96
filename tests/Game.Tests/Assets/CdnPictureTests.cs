/*
 * Checks the decoding of downloaded pictures: block textures against known checksums, bad files by
 * their refusal, and the recorded form against the decoded one. Texture and Png build the files in
 * memory, and the tests of the download use them too. The texture blocks come from hashes, so they
 * are arbitrary but the same on every run.
 */
using System.Buffers.Binary;
using System.Security.Cryptography;
using Kelvar.Engine;
using SkiaSharp;
using Zodireru.Cdn;

namespace Kelvar.Game.Tests.Assets;

public sealed class CdnPictureTests
{
    /// <summary>Enough arbitrary blocks to meet each way in which one can be laid out.</summary>
    private static readonly byte[] Blocks = [.. Enumerable.Range(0, 128).SelectMany(number => SHA256.HashData([(byte)number, 0, 0, 0]))];

    /// <summary>
    /// Most rows break a single rule. The texture 4100 wide has all its 1025 blocks of 8 bytes, so
    /// only its size can be the reason; the one of 64 by 65 needs a row of blocks more than the
    /// 4096 bytes hold. The cuts at 53 and 20 bytes fall into the extra bytes and into the header.
    /// </summary>
    public static TheoryData<byte[]> Refused =>
    [
        Texture(22, 4100, 4, new byte[8200]),
        Texture(22, uint.MaxValue, uint.MaxValue, Blocks),
        Texture(22, 0, 4, Blocks),
        Texture(23, 64, 65, Blocks),
        Texture(3, 4, 4, Blocks),
        Texture(22, 4, 4, [])[..53],
        Texture(22, 4, 4, [])[..20],
        Png(4097, 1),
        Png(300, 300)[..^40],
        Array.Empty<byte>(),
    ];

    /// <param name="checksum">Of the pixels that an OpenGL driver makes of the same blocks.</param>
    [Theory]
    [InlineData(22, false, "E7FABA49B98F7652")]
    [InlineData(24, true, "21FC49A439C337EC")]
    [InlineData(23, false, "E12A3FC92B4E3014")]
    public void A_texture_is_unpacked_as_a_graphics_card_does(uint format, bool isBigEndian, string checksum)
    {
        // Neither side is a multiple of four, so the blocks at the edges are used in part. The 16
        // by 16 blocks take all 4096 bytes at 16 bytes each, and half of them at 8.
        using var picture = CdnPicture.Decode(Texture(format, 62, 61, Blocks, isBigEndian));
        using var pixels = new SKBitmap(62, 61, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        picture.ReadPixels(pixels.PeekPixels());

        Assert.Equal(checksum, Convert.ToHexString(SHA256.HashData(pixels.Bytes))[..16]);
    }

    [Theory]
    [MemberData(nameof(Refused), DisableDiscoveryEnumeration = true)]
    public void A_picture_that_is_too_large_cut_short_or_of_a_foreign_format_is_refused(byte[] data) =>
        Assert.Throws<InvalidDataException>(() => CdnPicture.Decode(data));

    [Theory]
    [InlineData(SKEncodedImageFormat.Png)]
    [InlineData(SKEncodedImageFormat.Jpeg)]
    [InlineData(null)]
    public void A_recorded_picture_shows_what_the_file_does(SKEncodedImageFormat? format)
    {
        using var texture = CdnPicture.Decode(Texture(22, 62, 61, Blocks));
        var file = Texture(22, 62, 61, Blocks);
        // Without a format the texture file itself is tested. Otherwise it is packed anew, and as
        // JPEG loses detail, both sides below start from the packed file and not from the texture.
        if (format is { } wanted)
        {
            using var packed = texture.Encode(wanted, 80);
            file = packed.ToArray();
        }

        using var picture = CdnPicture.Decode(file);
        using var steps = Recording.ReadSteps(CdnPicture.Record(file))!;

        Assert.Equal(Draw(canvas => canvas.DrawImage(picture, 0, 0, SKSamplingOptions.Default)), Draw(canvas => canvas.DrawPicture(steps)));

        static byte[] Draw(Action<SKCanvas> draw)
        {
            using var pixels = new SKBitmap(62, 61);
            using var canvas = new SKCanvas(pixels);
            // An opaque ground makes differences in transparency show in the compared pixels.
            canvas.Clear(SKColors.Teal);
            draw(canvas);
            return pixels.Bytes;
        }
    }

    internal static byte[] Png(int width, int height)
    {
        using var picture = new SKBitmap(width, height);
        picture.Erase(SKColors.Teal);
        using var data = picture.Encode(SKEncodedImageFormat.Png, 100);
        return data.ToArray();
    }

    internal static byte[] Texture(uint format, uint width, uint height, byte[] blocks, bool isBigEndian = false)
    {
        // Thirteen fields of four bytes make 52. The last one, 3, is the number of extra bytes
        // that follow, so the blocks start at 55. Only the fields are turned round for big-endian,
        // not the blocks.
        uint[] header = [0x03525650, 0, format, 0, 0, 0, height, width, 1, 1, 1, 1, 3];
        return [.. header.SelectMany(field => BitConverter.GetBytes(isBigEndian ? BinaryPrimitives.ReverseEndianness(field) : field)), 7, 7, 7, .. blocks];
    }
}
