/*
 * Lookups try the own services first and fall back to the parent, which is not disposed here. The
 * lists are used in the order given, so the caller must pass tickables in build order and
 * disposables in the reverse one.
 */
namespace OmbrelNet.Framework;

/// <summary>Holds built services: answers from them before its parent, ticks them and disposes them.</summary>
public class MasterServiceProvider(
    IServiceProvider? parent,
    IReadOnlyDictionary<Type, object>? services,
    IReadOnlyList<ITickable>? tickables,
    IReadOnlyList<IDisposable>? disposables) : IServiceProvider, ITickable, IDisposable
{
    private IReadOnlyDictionary<Type, object>? _services = services;
    private IReadOnlyList<ITickable> _tickables = tickables ?? [];
    private IReadOnlyList<IDisposable> _disposables = disposables ?? [];

    public virtual object? GetService(Type serviceType) =>
        _services is { } own && own.TryGetValue(serviceType, out var service) ? service : parent?.GetService(serviceType);

    public virtual void Tick(TimeSpan elapsed)
    {
        foreach (var tickable in _tickables)
        {
            tickable.Tick(elapsed);
        }
    }

    public virtual void Dispose()
    {
        // The fields are emptied before anything is closed: a service that asks during its Dispose
        // gets only the parent's answers, and a second call finds nothing to do.
        var disposables = _disposables;
        _services = null;
        _tickables = [];
        _disposables = [];
        BuildOrder.DisposeAll(disposables);
    }
}
