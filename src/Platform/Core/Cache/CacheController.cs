/*
 * Connects responses with the cache: it saves what a request brought back, and answers requests
 * from cached entries. Around both it runs observers, found by key in three tables, for reading,
 * writing and periodic refreshing. The tables are given the marked static methods from a scan that
 * the constructor starts in the background, and code can register and unregister observers as
 * well. The library provides the entries and the handlers, which say when an entry may be used and
 * how often it is refreshed.
 */
using System.Diagnostics.CodeAnalysis;
using System.Reflection;
using Kelvar.Engine;
using Ombrel.Support;
using Read = System.Func<object?, OmbrelNet.Framework.CacheEntry, OmbrelNet.Framework.ICacheContext?, object?>;
using Write = System.Func<object?, object?, OmbrelNet.Framework.CacheEntry, OmbrelNet.Framework.ICacheContext?, bool>;

namespace OmbrelNet.Framework.Implementation;

[Service(typeof(ICacheController))]
public sealed class CacheController : ICacheController
{
    private readonly ICacheLibrary _library;
    private readonly TimeProvider _clock;
    /// <summary>
    /// Readers and writers are held in one shape each, with the context as last argument; Adapt and
    /// the generic Register methods bring the other delegates into it.
    /// </summary>
    private readonly ObserverTable<Read> _readers;
    private readonly ObserverTable<Write> _writers;
    private readonly ObserverTable<CycleObserver> _cycles;

    public void SavePayload(CacheKey key, object? request, object? response, ICacheContext? context = null)
    {
        var payload = new CacheEntry { Object = response };
        // Merging needs a request, a writer for this key and a handler for the writer's cache. If
        // one is missing, the bare response is saved, provided the key has a handler.
        if (request is not null && _writers.Find(key) is { } writer && _library.HasHandler(writer.Cache))
        {
            var own = writer.Cache.Equals(key);
            var entry = _library.GetEntry(writer.Cache) ?? (own ? payload : new CacheEntry());
            // The observer's result counts only for another key's cache, which is saved here if it
            // returns true. An entry of the response's own cache is saved further down whatever it
            // returns, provided there is a response.
            if (writer.Observer(request, response, entry, context) && !own)
            {
                _library.SaveEntry(writer.Cache, entry);
            }

            // An observer of the response's own cache has merged it with what was there, which the bare response would replace.
            payload = own ? entry : payload;
        }

        if (response is not null && _library.HasHandler(key))
        {
            _library.SaveEntry(key, payload);
        }
    }

    [Inject]
    public CacheController(ICacheLibrary library, IReflector reflector, TimeProvider clock)
    {
        _library = library;
        _clock = clock;
        // One scan serves all three tables. It runs on the thread pool, so the constructor doesn't
        // wait for the types; the tables get the task, not the methods.
        var methods = Task.Run(() => FindMarkedMethodsAsync(reflector));
        // Null tells the table that a method lacks this mark, as all three tables see the same
        // list. The delegate is made only when the inner function is called, and a method whose
        // signature doesn't fit throws there.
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
        // A cycle has no separate response, so the cache type is both trigger and cache.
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
        // A request of another type makes the cast throw when the observer is asked, not when it
        // is registered.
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

    /// <summary>
    /// Only public static methods declared on the type itself are found: inherited ones aren't
    /// returned without FlattenHierarchy, so a method isn't listed again for each derived type.
    /// </summary>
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

    public bool TryGetPayload(
        CacheKey key,
        LoadCondition condition,
        object? request,
        ICacheContext? context,
        [NotNullWhen(true)] out object? response)
    {
        response = _library.GetHandler(key) is { } handler
            ? GetOwnPayload(key, handler, condition, request, context)
            : GetBorrowedPayload(key, condition, request, context);
        return response is not null;
    }

    private object? GetOwnPayload(CacheKey key, ICacheHandler handler, LoadCondition condition, object? request, ICacheContext? context)
    {
        if (handler.LoadCondition != condition || _library.GetEntry(key) is not { } entry)
        {
            return null;
        }

        // Done before reading, so that the observer or the caller gets the refreshed object.
        Refresh(key, handler, entry);
        if (_readers.Find(key) is not { } reader)
        {
            return entry.Object;
        }

        // A key with its own handler must be read from its own cache. The throw lies outside Ask,
        // so it reaches the caller, while a failing observer is only logged and counts as no
        // cached response.
        return reader.Cache.Equals(key)
            ? Ask(key, () => reader.Observer(request, entry, context))
            : throw new InvalidOperationException("Read observer has two cached type");
    }

    /// <summary>A response that is not cached itself may be made from what is cached for another type.</summary>
    private object? GetBorrowedPayload(CacheKey key, LoadCondition condition, object? request, ICacheContext? context) =>
        _readers.Find(key) is { } reader
        && !reader.Cache.Equals(key)
        && _library.GetHandler(reader.Cache)?.LoadCondition == condition
        && _library.GetEntry(reader.Cache) is { } entry
            ? reader.Observer(request, entry, context)
            : null;

    private void Refresh(CacheKey key, ICacheHandler handler, CacheEntry entry)
    {
        var now = _clock.GetUtcNow();
        if (handler.Cycle > TimeSpan.Zero && now - entry.LastCycleTimestamp >= handler.Cycle && _cycles.Find(key) is { } cycle)
        {
            if (cycle.Observer(entry))
            {
                _library.SaveEntry(key, entry);
            }

            entry.LastCycleTimestamp = now;
        }
    }

    private static object? Ask(CacheKey key, Func<object?> observer)
    {
        try
        {
            return observer();
        }
        catch (Exception error)
        {
            Log.Error($"No answer could be made from the cached {key}", error);
            return null;
        }
    }
}
