namespace Zodireru.Toolbox;

/// <summary>
/// A pool of objects of one type, the last returned handed out first. Whoever takes an instance returns it exactly once.
/// </summary>
public class GenericPool<T>
{
    private readonly Stack<T> _pool;
    private readonly Func<T> _createFunc;
    private readonly Action<T>? _dePoolAction;
    private readonly Action<T>? _poolAction;

    public GenericPool(int initialCapacity) : this(null, initialCapacity)
    {
    }

    public GenericPool(Func<T>? createFunc, int initialCapacity) : this(createFunc, null, null, initialCapacity)
    {
    }

    /// <param name="createFunc">Makes an instance; by default the type's parameterless constructor does.</param>
    /// <param name="dePoolAction">Runs on each instance taken.</param>
    /// <param name="poolAction">Runs on each instance returned, also on those made in advance.</param>
    /// <param name="initialCapacity">The number of instances to make in advance.</param>
    public GenericPool(Func<T>? createFunc, Action<T>? dePoolAction, Action<T>? poolAction, int initialCapacity)
    {
        _pool = new Stack<T>(initialCapacity);
        _createFunc = createFunc ?? Activator.CreateInstance<T>;
        _dePoolAction = dePoolAction;
        _poolAction = poolAction;
        for (var i = 0; i < initialCapacity; i++)
        {
            Pool(_createFunc());
        }
    }

    /// <summary>The number of idle instances.</summary>
    public int Count => _pool.Count;

    public T Get()
    {
        var isNew = Count < 1;
        var instance = GetWithoutActions();
        _dePoolAction?.Invoke(instance);
        OnGet(instance, isNew);
        return instance;
    }

    public T GetWithoutActions() => _pool.TryPop(out var instance) ? instance : _createFunc();

    public void Pool(T toPool)
    {
        _poolAction?.Invoke(toPool);
        _pool.Push(toPool);
        OnPool(toPool);
    }

    /// <summary>Drops the idle instances.</summary>
    public virtual void Clear() => _pool.Clear();

    protected virtual void OnGet(T instance, bool newInstance)
    {
    }

    protected virtual void OnPool(T pooled)
    {
    }
}
