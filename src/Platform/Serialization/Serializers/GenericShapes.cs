/*
 * Lists, for one item type or one pair of key and value types, the collections and maps a field
 * may be declared as, each with the function that builds it from what was read. Being static
 * fields of generic classes, the arrays exist separately for each set of type arguments.
 */
using System.Collections.ObjectModel;

namespace Ombrel.Pirro.Serialization.Implementation;

/// <summary>All collections of a T that a field may be declared as.</summary>
internal static class CollectionShapes<T>
{
    /// <summary>
    /// The first three functions pass the list on as it is, the read-only list and collection
    /// interfaces get an array, and ReadOnlyCollection wraps the list without copying. Sets drop
    /// repeated items.
    /// </summary>
    public static readonly ISerializer[] All =
    [
        new SerializerCollection<List<T>, T>(items => items),
        new SerializerCollection<IList<T>, T>(items => items),
        new SerializerCollection<ICollection<T>, T>(items => items),
        new SerializerCollection<IReadOnlyList<T>, T>(items => items.ToArray()),
        new SerializerCollection<IReadOnlyCollection<T>, T>(items => items.ToArray()),
        new SerializerCollection<ReadOnlyCollection<T>, T>(items => new ReadOnlyCollection<T>(items)),
        new SerializerCollection<Queue<T>, T>(items => new Queue<T>(items)),
        new SerializerCollection<HashSet<T>, T>(items => [.. items]),
        new SerializerCollection<ISet<T>, T>(items => new HashSet<T>(items)),
        new SerializerCollection<SortedSet<T>, T>(items => new SortedSet<T>(items)),
        new SerializerCollection<ReadOnlySet<T>, T>(items => new ReadOnlySet<T>(new HashSet<T>(items))),
        new SerializerCollection<IReadOnlySet<T>, T>(items => new ReadOnlySet<T>(new HashSet<T>(items))),
    ];
}

/// <summary>All maps from a TKey to a TValue that a field may be declared as.</summary>
internal static class MapShapes<TKey, TValue>
    where TKey : notnull
{
    /// <summary>
    /// The first three functions pass the dictionary on as it is, AsReadOnly wraps it, and the
    /// sorted one copies the entries into key order.
    /// </summary>
    public static readonly ISerializer[] All =
    [
        new SerializerMap<Dictionary<TKey, TValue>, TKey, TValue>(entries => entries),
        new SerializerMap<IDictionary<TKey, TValue>, TKey, TValue>(entries => entries),
        new SerializerMap<IReadOnlyDictionary<TKey, TValue>, TKey, TValue>(entries => entries),
        new SerializerMap<ReadOnlyDictionary<TKey, TValue>, TKey, TValue>(entries => entries.AsReadOnly()),
        new SerializerMap<SortedDictionary<TKey, TValue>, TKey, TValue>(entries => new SortedDictionary<TKey, TValue>(entries)),
    ];
}
