namespace Zodireru.Toolbox;

/// <summary>Draws by weight.</summary>
public static class RandomUtils
{
    /// <summary>Draws a key; the first one when no weight is above 0.</summary>
    public static T WeightedRandom<T>(this Random random, IReadOnlyCollection<KeyValuePair<T, double>> items)
    {
        var target = random.NextDouble() * items.Sum(item => item.Value);
        foreach (var (key, weight) in items)
        {
            if (target < weight)
            {
                return key;
            }

            target -= weight;
        }

        return items.First().Key;
    }
}
