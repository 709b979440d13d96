/*
 * Gives each supported collection type a serializer that differs only in how it turns the list of
 * items read into that type. Reading and writing themselves are inherited from
 * SerializerCollection. The two classes without type parameters add a wire name for collections of
 * objects.
 */
using System.Collections.ObjectModel;

namespace Ombrel.Pirro.Serialization.Implementation;

/// <summary>
/// The list gathered while reading is handed out itself, without a copy.
/// </summary>
internal sealed class SerializerList<T>() : SerializerCollection<List<T>, T>(items => items);

internal sealed class SerializerIList<T>() : SerializerCollection<IList<T>, T>(items => items);

internal sealed class SerializerICollection<T>() : SerializerCollection<ICollection<T>, T>(items => items);

internal sealed class SerializerIReadOnlyList<T>() : SerializerCollection<IReadOnlyList<T>, T>(items => items.ToArray());

internal sealed class SerializerIReadOnlyCollection<T>() : SerializerCollection<IReadOnlyCollection<T>, T>(items => items.ToArray());

internal class SerializerReadOnlyCollection<T>() : SerializerCollection<ReadOnlyCollection<T>, T>(items => new(items));

/// <summary>
/// Items leave the queue in the order in which they were read.
/// </summary>
internal sealed class SerializerQueue<T>() : SerializerCollection<Queue<T>, T>(items => new(items));

/// <summary>
/// Repeated items collapse into one without an error, as in the other sets.
/// </summary>
internal sealed class SerializerHashSet<T>() : SerializerCollection<HashSet<T>, T>(items => [.. items]);

internal sealed class SerializerISet<T>() : SerializerCollection<ISet<T>, T>(items => new HashSet<T>(items));

/// <summary>
/// Sorts by the default comparer, so the items must be comparable.
/// </summary>
internal sealed class SerializerSortedSet<T>() : SerializerCollection<SortedSet<T>, T>(items => new(items));

internal class SerializerReadOnlySet<T>() : SerializerCollection<ReadOnlySet<T>, T>(items => new(new HashSet<T>(items)));

internal sealed class SerializerIReadOnlySet<T>() : SerializerCollection<IReadOnlySet<T>, T>(items => new ReadOnlySet<T>(new HashSet<T>(items)));

/// <summary>A list of anything: each item travels with the name of its type.</summary>
internal sealed class SerializerReadOnlyCollection : SerializerReadOnlyCollection<object>
{
    /// <summary>
    /// The name lets such a list stand inside a union. Ids 0 to 10 of the same prefix belong to the
    /// built-in scalars and bytes.
    /// </summary>
    public override TypeDescriptor Descriptor { get; } = new(0, "", 11, "list");
}

/// <summary>A set of anything.</summary>
internal sealed class SerializerReadOnlySet : SerializerReadOnlySet<object>
{
    public override TypeDescriptor Descriptor { get; } = new(0, "", 12, "set");
}
