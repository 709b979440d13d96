namespace Zodireru.Toolbox;

/// <summary>Reusable hash sets: disposing a set empties it and gives it back. Any thread may take and return sets.</summary>
public static class HashSetPool
{
    public static HashSet<T> Get<T>()
    {
        lock (HashSet<T>.Idle)
        {
            return HashSet<T>.Idle.TryPop(out var hashSet) ? hashSet : new HashSet<T>();
        }
    }

    public static HashSet<T> GetCopy<T>(IEnumerable<T> toAdd)
    {
        var hashSet = Get<T>();
        hashSet.UnionWith(toAdd);
        return hashSet;
    }

    /// <summary>A pooled set. Its taker disposes it exactly once and doesn't use it afterwards.</summary>
    public sealed class HashSet<T> : System.Collections.Generic.HashSet<T>, IDisposable
    {
        internal static readonly Stack<HashSet<T>> Idle = [];

        internal HashSet()
        {
        }

        public void Dispose()
        {
            Clear();
            lock (Idle)
            {
                Idle.Push(this);
            }
        }
    }
}
