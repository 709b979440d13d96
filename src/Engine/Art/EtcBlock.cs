using SkiaSharp;

namespace Kelvar.Engine;

/// <summary>Four by four pixels in 64 bits, as ETC1 and ETC2 have them. Pixels are counted down each column.</summary>
internal readonly struct EtcBlock(ulong bits)
{
    public const int Side = 4;

    private const int ClearIndex = 2;

    private static readonly int[] SmallSteps = [2, 5, 9, 13, 18, 24, 33, 47];
    private static readonly int[] LargeSteps = [8, 17, 29, 42, 60, 80, 106, 183];
    private static readonly int[] Distances = [3, 6, 11, 16, 23, 32, 41, 64];

    /// <summary>The steps down; each step up is one less.</summary>
    private static readonly int[][] AlphaSteps =
    [
        [3, 6, 9, 15], [3, 7, 10, 13], [2, 5, 8, 13], [2, 4, 6, 13], [3, 6, 8, 12], [3, 7, 9, 11], [4, 7, 8, 11], [3, 5, 8, 11],
        [2, 6, 8, 10], [2, 5, 8, 10], [2, 4, 8, 10], [2, 5, 7, 10], [3, 4, 7, 10], [1, 2, 3, 10], [4, 6, 8, 9], [3, 5, 7, 9],
    ];

    /// <summary>For a block that holds opacities.</summary>
    public byte AlphaAt(int x, int y)
    {
        var index = Take(47 - (3 * ((x * Side) + y)), 3);
        var step = AlphaSteps[Take(51, 4)][index & 3];
        return Clamp(Take(63, 8) + ((index < 4 ? -step : step - 1) * Take(55, 4)));
    }

    /// <summary>For a block that holds colours. A difference that overflows says that the block is laid out in another way.</summary>
    /// <param name="mayHaveHoles">Whether the bit that allows differences says instead that all pixels are opaque.</param>
    public SKColor ColorAt(int x, int y, bool mayHaveHoles)
    {
        var index = (Take(16 + (x * Side) + y, 1) << 1) | Take((x * Side) + y, 1);
        var isSecondHalf = (Take(32, 1) == 0 ? x : y) >= 2;
        var hasHoles = mayHaveHoles && Take(33, 1) == 0;
        if (!mayHaveHoles && Take(33, 1) == 0)
        {
            var top = isSecondHalf ? 59 : 63;
            return Shade(OfFourBits(Take(top, 4), Take(top - 8, 4), Take(top - 16, 4)), Step(isSecondHalf, index));
        }

        var (red, green, blue) = (Moved(63), Moved(55), Moved(47));
        if (Fits(red) && Fits(green) && !Fits(blue))
        {
            return Gradient(x, y);
        }

        var (r, g, b) = isSecondHalf ? (red, green, blue) : (Take(63, 5), Take(55, 5), Take(47, 5));
        return hasHoles && index == ClearIndex ? SKColors.Empty
            : !Fits(red) ? OneAndThree(index)
            : !Fits(green) ? TwoAndTwo(index)
            : Shade((Widen(r, 5), Widen(g, 5), Widen(b, 5)), hasHoles && index == 0 ? 0 : Step(isSecondHalf, index));
    }

    private static bool Fits(int fiveBits) => fiveBits is >= 0 and < 32;

    private static byte Clamp(int value) => (byte)Math.Clamp(value, 0, 255);

    private static int Widen(int value, int count) => (value << (8 - count)) | (value >> ((2 * count) - 8));

    private static (int, int, int) OfFourBits(int r, int g, int b) => (Widen(r, 4), Widen(g, 4), Widen(b, 4));

    private static SKColor Shade((int R, int G, int B) color, int by) => new(Clamp(color.R + by), Clamp(color.G + by), Clamp(color.B + by));

    /// <summary>So many bits, from the highest one down.</summary>
    private int Take(int highest, int count) => (int)(bits >> (highest - count + 1)) & ((1 << count) - 1);

    /// <summary>A channel of the second half: that of the first and a signed difference.</summary>
    private int Moved(int highest) => Take(highest, 5) + ((Take(highest - 5, 3) ^ 4) - 4);

    private int Step(bool isSecondHalf, int index) => ((index & 1) == 0 ? SmallSteps : LargeSteps)[Take(isSecondHalf ? 36 : 39, 3)] * (index < 2 ? 1 : -1);

    private SKColor OneAndThree(int index) => index == 0
        ? Shade(OfFourBits((Take(60, 2) << 2) | Take(57, 2), Take(55, 4), Take(51, 4)), 0)
        : Shade(OfFourBits(Take(47, 4), Take(43, 4), Take(39, 4)), Distances[(Take(35, 2) << 1) | Take(32, 1)] * (2 - index));

    private SKColor TwoAndTwo(int index)
    {
        var first = OfFourBits(Take(62, 4), (Take(58, 3) << 1) | Take(52, 1), (Take(51, 1) << 3) | Take(49, 3));
        var second = OfFourBits(Take(46, 4), Take(42, 4), Take(38, 4));
        var distance = Distances[(Take(34, 1) << 2) | (Take(32, 1) << 1) | (first.CompareTo(second) >= 0 ? 1 : 0)];
        return Shade(index < 2 ? first : second, (index & 1) == 0 ? distance : -distance);
    }

    private SKColor Gradient(int x, int y)
    {
        return new SKColor(
            Mix(Take(62, 6), (Take(38, 5) << 1) | Take(32, 1), Take(18, 6), 6),
            Mix((Take(56, 1) << 6) | Take(54, 6), Take(31, 7), Take(12, 7), 7),
            Mix((Take(48, 1) << 5) | (Take(44, 2) << 3) | Take(41, 3), Take(24, 6), Take(5, 6), 6));

        byte Mix(int corner, int right, int below, int count) =>
            Clamp(((x * Widen(right, count)) + (y * Widen(below, count)) + ((Side - x - y) * Widen(corner, count)) + 2) >> 2);
    }
}
