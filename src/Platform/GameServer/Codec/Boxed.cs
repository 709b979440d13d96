/*
 * Hands out ready-made objects for both truth values and for numbers from -1 to 255, and boxes
 * other numbers anew.
 */
namespace OmbrelNet.Framework.Implementation;

/// <summary>Shared objects for the truth values and small numbers that most messages consist of.</summary>
internal static class Boxed
{
    private const int Smallest = -1;
    private const int Largest = 255;

    private static readonly object True = true;
    private static readonly object False = false;
    private static readonly object[] Ints = [.. Enumerable.Range(Smallest, Largest - Smallest + 1).Select(number => (object)number)];
    /// <summary>
    /// Longs need their own table, since a boxed int does not unbox as a long. Index 0 holds -1 and
    /// index 256 holds 255.
    /// </summary>
    private static readonly object[] Longs = [.. Enumerable.Range(Smallest, Largest - Smallest + 1).Select(number => (object)(long)number)];

    public static object Of(bool value) => value ? True : False;

    public static object Of(int value) => value is >= Smallest and <= Largest ? Ints[value - Smallest] : value;

    public static object Of(long value) => value is >= Smallest and <= Largest ? Longs[value - Smallest] : value;
}
