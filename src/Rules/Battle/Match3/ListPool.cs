namespace Ombrel.Match3Engine.Utilities;

/// <summary>Lists for short use, handed out last in, first out. Each thread has its own, so that battles can run side by side.</summary>
public static class ListPool
{
    private static int _generation;

    public static List<T> GetList<T>() => Free<List<T>>.Take() ?? new List<T>();

    public static void FreeList<T>(List<T> list) => list.Dispose();

    public static void ClearPool<T>() => Free<List<T>>.Clear();

    /// <summary>Forgets the free lists of every type and thread.</summary>
    public static void ClearAllPools() => Interlocked.Increment(ref _generation);

    /// <summary>A list that goes back to its pool, emptied, when it is disposed. Dispose it once.</summary>
    public class List<T> : System.Collections.Generic.List<T>, IDisposable
    {
        public virtual void Dispose()
        {
            Clear();
            Free<List<T>>.Give(this);
        }
    }

    /// <summary>The free objects of one type on one thread.</summary>
    internal static class Free<T>
        where T : class
    {
        [ThreadStatic]
        private static Stack<T>? _stack;

        [ThreadStatic]
        private static int _stackGeneration;

        public static T? Take() => Stack().TryPop(out var item) ? item : null;

        public static void Give(T item) => Stack().Push(item);

        public static void Clear() => Stack().Clear();

        private static Stack<T> Stack()
        {
            if (_stack is null || _stackGeneration != _generation)
            {
                _stack = new Stack<T>();
                _stackGeneration = _generation;
            }

            return _stack;
        }
    }
}
