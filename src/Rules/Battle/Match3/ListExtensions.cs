namespace Ombrel.Match3Engine.Extensions;

/// <summary>What the board engine adds to lists.</summary>
public static class ListExtensions
{
    public static void Shuffle<T>(this IList<T> list, Random rng) => rng.Shuffle(list);

    /// <summary>Appends the value unless the list holds an equal one, and tells whether it did.</summary>
    public static bool AddDistinct<T>(this IList<T> list, T value, IEqualityComparer<T>? comparer = null)
    {
        if (list.Contains(value, comparer))
        {
            return false;
        }

        list.Add(value);
        return true;
    }
}
