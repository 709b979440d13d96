using System.Reflection;
using Ombrel.Support;
using Read = System.Func<object?, OmbrelNet.Framework.CacheEntry, OmbrelNet.Framework.ICacheContext?, object?>;
using Write = System.Func<object?, object?, OmbrelNet.Framework.CacheEntry, OmbrelNet.Framework.ICacheContext?, bool>;

namespace OmbrelNet.Framework.Implementation;

[Service(typeof(ICacheController))]
public sealed partial class CacheController : ICacheController
{
    private readonly ICacheLibrary _library;
    private readonly TimeProvider _clock;
    private readonly ObserverTable<Read> _readers;
    private readonly ObserverTable<Write> _writers;
    private readonly ObserverTable<CycleObserver> _cycles;

    [Inject]
    public CacheController(ICacheLibrary library, IReflector reflector, TimeProvider clock)
    {
        _library = library;
        _clock = clock;
        var methods = Task.Run(() => FindMarkedMethodsAsync(reflector));
        _readers = new(
            methods,
            method => method.GetCustomAttribute<ResponseReadAttribute>() is { } mark
                ? new(mark.Response, mark.Cache, mark.Priority, found => Adapt(found.CreateDelegate<ReadObserver>()))
                : null,
            "Priority conflict for ReadObserver for response type ({0})");
        _writers = new(
            methods,
            method => method.GetCustomAttribute<ResponseWriteAttribute>() is { } mark
                ? new(mark.Response, mark.Cache, mark.Priority, found => Adapt(found.CreateDelegate<WriteObserver>()))
                : null,
            "Priority conflict for WriteObserver for response type ({0})");
        _cycles = new(
            methods,
            method => method.GetCustomAttribute<CacheCycleAttribute>() is { } mark
                ? new(mark.Cache, mark.Cache, mark.Priority, found => found.CreateDelegate<CycleObserver>())
                : null,
            "Priority conflict for CycleObserver for cache type ({0})");
    }

    public void RegisterReadObserver(CacheKey trigger, CacheKey cache, ReadObserver observer) =>
        _readers.Register(trigger, cache, Adapt(observer));

    public void RegisterReadObserver<TRequest>(CacheKey trigger, CacheKey cache, ReadObserver<TRequest> observer)
    {
        ArgumentNullException.ThrowIfNull(observer);
        _readers.Register(trigger, cache, (request, entry, context) => observer((TRequest?)request, entry, context));
    }

    public void UnregisterReadObserver(CacheKey trigger) => _readers.Unregister(trigger);

    public void RegisterWriteObserver(CacheKey trigger, CacheKey cache, WriteObserver observer) =>
        _writers.Register(trigger, cache, Adapt(observer));

    public void RegisterWriteObserver<TRequest, TResponse>(CacheKey trigger, CacheKey cache, WriteObserver<TRequest, TResponse> observer)
    {
        ArgumentNullException.ThrowIfNull(observer);
        _writers.Register(
            trigger,
            cache,
            (request, response, entry, context) => observer((TRequest?)request, (TResponse?)response, entry, context));
    }

    public void UnregisterWriteObserver(CacheKey trigger) => _writers.Unregister(trigger);

    public void RegisterCycleObserver(CacheKey trigger, CycleObserver observer)
    {
        ArgumentNullException.ThrowIfNull(observer);
        _cycles.Register(trigger, trigger, observer);
    }

    public void UnregisterCycleObserver(CacheKey trigger) => _cycles.Unregister(trigger);

    private static async Task<IReadOnlyList<MethodInfo>> FindMarkedMethodsAsync(IReflector reflector) =>
    [
        .. from type in await reflector.GetTypesAsync().ConfigureAwait(false)
           from method in type.GetMethods(BindingFlags.Public | BindingFlags.Static)
           where method.IsDefined(typeof(ResponseObserverAttribute)) || method.IsDefined(typeof(CacheCycleAttribute))
           select method,
    ];

    private static Read Adapt(ReadObserver observer)
    {
        ArgumentNullException.ThrowIfNull(observer);
        return (request, entry, _) => observer(request, entry);
    }

    private static Write Adapt(WriteObserver observer)
    {
        ArgumentNullException.ThrowIfNull(observer);
        return (request, response, entry, _) => observer(request, response, entry);
    }
}
