/*
 * Wraps an array of items so that equality and hash code go by the elements and their order, not
 * by reference.
 */
using System;
using System.Collections;
using System.Collections.Generic;
using System.Linq;

namespace Kelvar.Generators
{
    /// <summary>A list that equals another with the same elements, as the cache of incremental generators needs it.</summary>
    internal sealed class Values<T>(IEnumerable<T> items) : IEquatable<Values<T>>, IReadOnlyList<T>
    {
        /// <summary>
        /// Copied once, so a lazy source runs a single time and later changes to it do not show
        /// here.
        /// </summary>
        private readonly T[] _items = items.ToArray();

        public int Count => _items.Length;

        public T this[int index] => _items[index];

        public bool Equals(Values<T>? other) => other is not null && _items.SequenceEqual(other._items);

        public override bool Equals(object? other) => Equals(other as Values<T>);

        /// <summary>
        /// Order counts, as in Equals. A null item adds 0, an empty list gives 17, and the single
        /// int 1 gives 17 * 31 + 1 = 528.
        /// </summary>
        public override int GetHashCode() => _items.Aggregate(17, (hash, item) => (hash * 31) + (item?.GetHashCode() ?? 0));

        public IEnumerator<T> GetEnumerator() => ((IEnumerable<T>)_items).GetEnumerator();

        IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
    }
}
