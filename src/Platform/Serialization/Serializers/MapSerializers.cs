/*
 * Gives each supported map type a serializer that differs only in how it turns the dictionary of
 * entries read into that type. The reading and writing come from SerializerMap.
 */
using System.Collections.ObjectModel;

namespace Ombrel.Pirro.Serialization.Implementation;

internal sealed class SerializerDictionary<TKey, TValue>() : SerializerMap<Dictionary<TKey, TValue>, TKey, TValue>(entries => entries)
    where TKey : notnull;

internal sealed class SerializerIDictionary<TKey, TValue>() : SerializerMap<IDictionary<TKey, TValue>, TKey, TValue>(entries => entries)
    where TKey : notnull;

internal sealed class SerializerIReadOnlyDictionary<TKey, TValue>() : SerializerMap<IReadOnlyDictionary<TKey, TValue>, TKey, TValue>(entries => entries)
    where TKey : notnull;

/// <summary>
/// Wraps the dictionary rather than copying it.
/// </summary>
internal class SerializerReadOnlyDictionary<TKey, TValue>() : SerializerMap<ReadOnlyDictionary<TKey, TValue>, TKey, TValue>(entries => new(entries))
    where TKey : notnull;

/// <summary>
/// Copies the entries and orders them by the default comparer, so keys must be comparable.
/// </summary>
internal sealed class SerializerSortedDictionary<TKey, TValue>() : SerializerMap<SortedDictionary<TKey, TValue>, TKey, TValue>(entries => new(entries))
    where TKey : notnull;

/// <summary>A map from anything to anything: keys and values travel with the names of their types.</summary>
internal sealed class SerializerReadOnlyDictionary : SerializerReadOnlyDictionary<object, object>
{
    /// <summary>
    /// The name lets a map of objects stand inside a union.
    /// </summary>
    public override TypeDescriptor Descriptor { get; } = new(0, "", 13, "map");
}
