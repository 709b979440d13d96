namespace Zodireru.Toolbox;

/// <summary>Reusable lists: disposing a list empties it and gives it back. Any thread may take and return lists.</summary>
public static class ListPool
{
    public static List<T> Get<T>()
    {
        lock (List<T>.Idle)
        {
            return List<T>.Idle.TryPop(out var list) ? list : new List<T>();
        }
    }

    public static List<T> GetCopy<T>(IEnumerable<T> toAdd)
    {
        var list = Get<T>();
        list.AddRange(toAdd);
        return list;
    }

    /// <summary>A pooled list. Its taker disposes it exactly once and doesn't use it afterwards.</summary>
    public sealed class List<T> : System.Collections.Generic.List<T>, IDisposable
    {
        internal static readonly Stack<List<T>> Idle = [];

        internal List()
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
