using System.Numerics;

namespace Zodireru.Toolbox;

/// <summary>Draws by weight.</summary>
public static class RandomUtils
{
    /// <summary>Draws a key; the default of its type when no weight is above 0.</summary>
    public static T? WeightedRandom<T>(this Random random, IReadOnlyCollection<KeyValuePair<T, int>> items) =>
        Find(items, random.Next(items.Sum(item => item.Value))) is { } drawn ? drawn.Key : default;

    /// <summary>Draws a key; the first one when no weight is above 0.</summary>
    public static T WeightedRandom<T>(this Random random, IReadOnlyCollection<KeyValuePair<T, float>> items) =>
        (Find(items, random.NextSingle() * items.Sum(item => item.Value)) ?? items.First()).Key;

    /// <summary>Draws a key; the first one when no weight is above 0.</summary>
    public static T WeightedRandom<T>(this Random random, IReadOnlyCollection<KeyValuePair<T, double>> items) =>
        (Find(items, random.NextDouble() * items.Sum(item => item.Value)) ?? items.First()).Key;

    private static KeyValuePair<T, TWeight>? Find<T, TWeight>(IEnumerable<KeyValuePair<T, TWeight>> items, TWeight target)
        where TWeight : INumber<TWeight>
    {
        foreach (var item in items)
        {
            if (target < item.Value)
            {
                return item;
            }

            target -= item.Value;
        }

        return null;
    }
}
