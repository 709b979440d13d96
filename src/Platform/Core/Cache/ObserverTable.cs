using System.Reflection;

namespace OmbrelNet.Framework.Implementation;

/// <summary>
/// The observers of one kind, by the cache that triggers them. Whoever asks first waits for those that are found by their marks.
/// </summary>
internal sealed class ObserverTable<TObserver>
    where TObserver : Delegate
{
    private readonly Task<Dictionary<CacheKey, Row>> _rows;
    private readonly Lock _lock = new();

    /// <param name="methods">All methods with a mark of any kind.</param>
    /// <param name="findMark">Reads the mark of this kind; none for a method without one.</param>
    /// <param name="conflict">Tells that two methods have the same priority; "{0}" stands for the type.</param>
    public ObserverTable(Task<IReadOnlyList<MethodInfo>> methods, Func<MethodInfo, Mark?> findMark, string conflict) =>
        _rows = Task.Run(async () => Arrange(await methods.ConfigureAwait(false), findMark, conflict));

    public readonly record struct Mark(Type Trigger, Type Cache, int Priority, Func<MethodInfo, TObserver> Bind);

    public readonly record struct Row(CacheKey Cache, int Priority, TObserver Observer);

    public Row? Find(CacheKey trigger)
    {
        lock (_lock)
        {
            return Rows.TryGetValue(trigger, out var row) ? row : null;
        }
    }

    public void Register(CacheKey trigger, CacheKey cache, TObserver observer)
    {
        lock (_lock)
        {
            Rows[trigger] = new Row(cache, 0, observer);
        }
    }

    public void Unregister(CacheKey trigger)
    {
        lock (_lock)
        {
            Rows.Remove(trigger);
        }
    }

    private Dictionary<CacheKey, Row> Rows => _rows.GetAwaiter().GetResult();

    private static Dictionary<CacheKey, Row> Arrange(IReadOnlyList<MethodInfo> methods, Func<MethodInfo, Mark?> findMark, string conflict)
    {
        var rows = new Dictionary<CacheKey, Row>();
        foreach (var method in methods)
        {
            if (findMark(method) is not { } mark)
            {
                continue;
            }

            var trigger = new TypeCacheKey(mark.Trigger);
            var known = rows.TryGetValue(trigger, out var row);
            if (known && row.Priority == mark.Priority)
            {
                throw new InvalidOperationException(string.Format(conflict, mark.Trigger.Name));
            }

            if (!known || row.Priority < mark.Priority)
            {
                rows[trigger] = new Row(new TypeCacheKey(mark.Cache), mark.Priority, mark.Bind(method));
            }
        }

        return rows;
    }
}
