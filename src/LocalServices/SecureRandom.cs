/*
 * Draws from RandomNumberGenerator instead of the base class's algorithm, and keeps no seed or
 * state of its own.
 */
using System.Security.Cryptography;

namespace Kelvar.LocalServices;

/// <summary>Chance that nobody can foresee, for any number of threads. Tests hand in a seeded one instead.</summary>
public sealed class SecureRandom : Random
{
    public override void NextBytes(byte[] buffer) => RandomNumberGenerator.Fill(buffer);

    public override void NextBytes(Span<byte> buffer) => RandomNumberGenerator.Fill(buffer);

    public override int Next() => RandomNumberGenerator.GetInt32(int.MaxValue);

    /// <summary>
    /// GetInt32 throws for an empty range, while Random promises 0 here; the overload below
    /// likewise returns minValue.
    /// </summary>
    public override int Next(int maxValue) => maxValue == 0 ? 0 : RandomNumberGenerator.GetInt32(maxValue);

    public override int Next(int minValue, int maxValue) => minValue == maxValue ? minValue : RandomNumberGenerator.GetInt32(minValue, maxValue);

    protected override double Sample()
    {
        // Shifting by 11 leaves 53 bits, as many as a double holds exactly, so the result stays
        // below 1.
        const double Steps = 1L << 53;
        Span<byte> bytes = stackalloc byte[sizeof(ulong)];
        RandomNumberGenerator.Fill(bytes);
        return (BitConverter.ToUInt64(bytes) >> 11) / Steps;
    }
}
