namespace Zodireru.Toolbox;

/// <summary>Can make a copy of itself that shares no mutable state with it.</summary>
public interface IDeepCopiable<out T>
{
    T DeepCopy();
}

/// <summary>Additions, copies and extremes of lists.</summary>
public static class ListExtensions
{
    /// <summary>Appends the item unless the list holds it already, and tells whether it did.</summary>
    public static bool AddExclusive<T>(this ICollection<T> list, T item)
    {
        if (list.Contains(item))
        {
            return false;
        }

        list.Add(item);
        return true;
    }

    /// <summary>Appends every item that is new and tells whether all of them were.</summary>
    public static bool AddExclusive<T>(this ICollection<T> list, IEnumerable<T> items)
    {
        var allNew = true;
        foreach (var item in items)
        {
            allNew &= list.AddExclusive(item);
        }

        return allNew;
    }

    public static bool AddIfNotNull<T>(this ICollection<T> list, T? item) where T : class
    {
        if (item != null)
        {
            list.Add(item);
        }

        return item != null;
    }

    public static List<T> DeepCopy<T>(this IEnumerable<T> list) where T : IDeepCopiable<T> =>
        list.Select(static item => item.DeepCopy()).ToList();

    public static void Swap<T>(this IList<T> list, int indexA, int indexB) =>
        (list[indexA], list[indexB]) = (list[indexB], list[indexA]);

    /// <summary>The largest number, or the smallest there is when the list is empty.</summary>
    public static int Max(this IReadOnlyList<int> list) => list.DefaultIfEmpty(int.MinValue).Max();

    public static double Max(this IReadOnlyList<double> list) => list.DefaultIfEmpty(double.MinValue).Max();

    /// <summary>The smallest number, or the largest there is when the list is empty.</summary>
    public static int Min(this IReadOnlyList<int> list) => list.DefaultIfEmpty(int.MaxValue).Min();

    public static double Min(this IReadOnlyList<double> list) => list.DefaultIfEmpty(double.MaxValue).Min();
}
