namespace Ombrel.Pirro.Serialization;

/// <summary>Compares sets and maps by what they hold, in whatever order.</summary>
public static class EqualityHelper
{
    public static bool Equals<T>(IReadOnlySet<T> left, IReadOnlySet<T> right) => left.SetEquals(right);

    public static bool Equals<TKey, TValue>(IReadOnlyDictionary<TKey, TValue> left, IReadOnlyDictionary<TKey, TValue> right) =>
        left.Count == right.Count
        && left.All(pair => right.TryGetValue(pair.Key, out var value) && EqualityComparer<TValue>.Default.Equals(pair.Value, value));

    /// <summary>The same for every order of the elements.</summary>
    public static int GetHashCode<T>(IReadOnlyCollection<T> elements) =>
        elements.Aggregate(0, (hash, element) => hash ^ (element?.GetHashCode() ?? 0));
}
