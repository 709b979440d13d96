/*
 * Produces a repeatable stream of numbers from 55 working integers and two indexes that circle
 * through them. A seed, a recorded state or another generator fills that state, and each draw goes
 * through InternalSample, which overwrites one slot and so shapes later draws. The other drawing
 * methods scale or cut that integer to what is asked. Two runs stay alike only while they make the
 * same calls in the same order, since methods use up different numbers of draws.
 */
using Kelvar.Engine;

namespace Ombrel.Match3Engine;

/// <summary>
/// The only source of chance in a battle: a subtractive generator whose every draw a server or a replay repeats bit for bit.
/// </summary>
public sealed class Random
{
    private const int StateSize = 56;
    private const int Largest = int.MaxValue;
    private const int SeedBase = 161803398;

    /// <summary>Not the exact quotient 1/2147483647: the last bits differ, and every double drawn with them.</summary>
    private const double SampleFactor = 4.6566128752458e-10;

    private readonly int[] _seedArray = new int[StateSize];
    private RandomUseCases? _useCases;

    /// <summary>A generator that nobody needs to repeat.</summary>
    public Random()
        : this(Chance.Dice.Next())
    {
    }

    public Random(int seed)
    {
        InitialSeed = seed;
        // Math.Abs throws on int.MinValue, so that seed counts as int.MaxValue. The sign is lost:
        // 5 and -5 start the same stream, though InitialSeed keeps the seed as given.
        var subtraction = seed == int.MinValue ? Largest : Math.Abs(seed);
        var mj = SeedBase - subtraction;
        var mk = 1;
        _seedArray[55] = mj;
        for (var i = 1; i < 55; i++)
        {
            // 21 and 55 share no factor, so i visits slots 1 to 54 once each: 21, 42, 8 and so on.
            var ii = 21 * i % 55;
            _seedArray[ii] = mk;
            mk = Wrap(mj - mk);
            mj = _seedArray[ii];
        }

        for (var round = 0; round < 4; round++)
        {
            for (var i = 1; i < StateSize; i++)
            {
                // The partner is 31 slots ahead in the ring 1 to 55: slot 1 takes 32, slot 25
                // takes 1, which this round has already changed.
                _seedArray[i] = Wrap(_seedArray[i] - _seedArray[1 + (i + 30) % 55]);
            }
        }

        Inext = 0;
        Inextp = 21;
    }

    /// <summary>Goes on from a recorded state.</summary>
    public Random(int inext, int inextp, IReadOnlyList<int> seedArray, int initialSeed)
    {
        InitialSeed = initialSeed;
        ForceState(inext, inextp, seedArray);
    }

    private Random(Random other)
    {
        InitialSeed = other.InitialSeed;
        CopyStateOf(other);
    }

    public int Inext { get; set; }

    public int Inextp { get; set; }

    public int InitialSeed { get; }

    public void ForceState(int inext, int inextp, IReadOnlyList<int> seedArray)
    {
        // Checked before anything is written, so a refused state changes nothing. Index 0 must
        // pass, because a freshly seeded generator stands there.
        if (seedArray.Count != StateSize || !IsIndex(inext) || !IsIndex(inextp))
        {
            throw new ArgumentException($"A generator's state has {StateSize} values and two indexes below {StateSize}.");
        }

        for (var i = 0; i < StateSize; i++)
        {
            _seedArray[i] = seedArray[i];
        }

        Inext = inext;
        Inextp = inextp;
    }

    /// <summary>Draws from now on what the other generator would draw.</summary>
    public void CopyStateOf(Random other)
    {
        // The values go into this generator's own array, so the two then draw independently.
        // InitialSeed and any recording stay as they were.
        other._seedArray.CopyTo(_seedArray, 0);
        Inext = other.Inext;
        Inextp = other.Inextp;
    }

    /// <summary>A second generator with the same future.</summary>
    public Random Clone() => new(this);

    /// <summary>
    /// A view of the live array, which later draws change; GetSeedArray gives a copy to keep.
    /// </summary>
    public ReadOnlySpan<int> SeedArray => _seedArray;

    public List<int> GetSeedArray() => [.. _seedArray];

    public int InternalSample()
    {
        if (++Inext >= StateSize)
        {
            Inext = 1;
        }

        if (++Inextp >= StateSize)
        {
            Inextp = 1;
        }

        var sample = _seedArray[Inext] - _seedArray[Inextp];
        // A negative difference gets int.MaxValue added: 5 - 9 = -4 becomes 2147483643. A
        // difference of exactly int.MaxValue is lowered by one, which keeps Sample below 1.
        sample = sample == Largest ? Largest - 1 : Wrap(sample);
        _seedArray[Inext] = sample;
        _useCases?.Add(sample);
        return sample;
    }

    public int Next() => InternalSample();

    public double Sample() => InternalSample() * SampleFactor;

    public double NextDouble() => Sample();

    public int Next(int maxValue)
    {
        if (maxValue < 0)
        {
            throw new ArgumentOutOfRangeException(nameof(maxValue), "'maxValue' must be greater than zero.");
        }

        // Cutting off the fraction gives 0 to maxValue - 1. A maxValue of 0 gives 0 and still uses
        // up a draw.
        return (int)(Sample() * maxValue);
    }

    public int Next(int minValue, int maxValue)
    {
        RequireOrder(minValue <= maxValue);
        // Taken as long because the distance between two ints can overflow an int. Distances above
        // int.MaxValue cost two draws instead of one.
        var range = (long)maxValue - minValue;
        return range <= Largest
            ? (int)(Sample() * range) + minValue
            : (int)((long)(GetSampleForLargeRange() * range) + minValue);
    }

    public float Next(float minValue, float maxValue)
    {
        // A NaN bound fails this comparison too, and throws.
        RequireOrder(minValue <= maxValue);
        var range = maxValue - minValue;
        if (range > float.MaxValue)
        {
            return (float)(GetSampleForLargeRange() * range + minValue);
        }

        // Two roundings, one after each operation: a fused multiplication would differ in the last bit.
        var scaled = (float)(range * (float)Sample());
        return (float)(scaled + minValue);
    }

    public void NextBytes(byte[] buffer)
    {
        ArgumentNullException.ThrowIfNull(buffer);
        for (var i = 0; i < buffer.Length; i++)
        {
            buffer[i] = (byte)InternalSample();
        }
    }

    public T RandomElement<T>(IReadOnlyList<T> list) => list[Next(list.Count)];

    public void Shuffle<T>(IList<T> list)
    {
        // Settles the list from its end, so n items cost n - 1 draws, and an empty or single-item
        // list costs none.
        for (var unsettled = list.Count; unsettled > 1; unsettled--)
        {
            var chosen = Next(unsettled);
            (list[chosen], list[unsettled - 1]) = (list[unsettled - 1], list[chosen]);
        }
    }

    /// <summary>Records from now on who draws what, to find where two runs of one battle part.</summary>
    public void RecordUseCases() => _useCases ??= new RandomUseCases();

    public void ClearUseCases() => _useCases?.Clear();

    public List<string> GetUseCases() => (_useCases ?? new RandomUseCases()).Describe();

    private double GetSampleForLargeRange()
    {
        var sample = InternalSample();
        if (InternalSample() % 2 == 0)
        {
            sample = -sample;
        }

        // The signed sample lies within 2147483646 of zero, so the sum is 0 to 4294967292 and the
        // quotient stays below 1.
        return (sample + 2147483646.0) / 4294967293.0;
    }

    private static int Wrap(int value) => value < 0 ? value + Largest : value;

    private static bool IsIndex(int value) => (uint)value < StateSize;

    private static void RequireOrder(bool inOrder)
    {
        if (!inOrder)
        {
            throw new ArgumentOutOfRangeException("minValue", "'minValue' cannot be greater than maxValue.");
        }
    }
}
