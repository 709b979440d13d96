/*
 * Keeps cached objects in memory and, where their handler says so, in files. GetEntry looks in
 * _entries first and then on disk through the strategy, and drops what the handler's versions or
 * time no longer allow; SaveEntry stamps an entry and stores it. Handlers come from Register or,
 * on first need, from MakeHandler. GetEntry and SaveEntry take _lock in several short steps, not
 * one, so calls for the same key can interleave.
 */
using Kelvar.Engine;
using Ombrel.Support;

namespace OmbrelNet.Framework.Implementation;

[Service(typeof(ICacheLibrary))]
public sealed class CacheLibrary : ICacheLibrary, IDisposable
{
    private readonly IBuildInformation _buildInformation;
    private readonly ICacheStrategy _strategy;
    private readonly TimeProvider _clock;
    /// <summary>
    /// A null value means that no handler could be made for the key. It is kept so that MakeHandler
    /// does not run again until Unregister drops the row or Register replaces it.
    /// </summary>
    private readonly Dictionary<CacheKey, ICacheHandler?> _handlers = [];
    private readonly Dictionary<CacheKey, CacheEntry> _entries = [];

    // Guards both maps. Files are read and written outside it.
    private readonly Lock _lock = new();

    [Inject]
    public CacheLibrary(IBuildInformation buildInformation, ICacheStrategy strategy, TimeProvider clock)
    {
        _buildInformation = buildInformation;
        _strategy = strategy;
        _clock = clock;
        // Dispose must undo this, or the strategy's event keeps the library reachable and goes on
        // calling it.
        strategy.LocationChanged += ForgetUser;
    }

    public void Register(CacheKey key, ICacheHandler handler)
    {
        ArgumentNullException.ThrowIfNull(handler);
        lock (_lock)
        {
            _handlers[key] = handler;
        }
    }

    /// <summary>
    /// The next GetHandler call makes a default handler from the key where it can, so a type marked
    /// [Cacheable] stays usable. Entries already held are not removed.
    /// </summary>
    public void Unregister(CacheKey key)
    {
        lock (_lock)
        {
            _handlers.Remove(key);
        }
    }

    public ICacheHandler? GetHandler(CacheKey key)
    {
        lock (_lock)
        {
            if (!_handlers.TryGetValue(key, out var handler))
            {
                _handlers.Add(key, handler = MakeHandler(key));
            }

            return handler;
        }
    }

    public CacheEntry? GetEntry(CacheKey key)
    {
        var handler = GetRequiredHandler(key);
        var entry = Find(key) ?? Load(key, handler);
        if (entry is null)
        {
            return null;
        }

        // Entries from memory were checked when they came in, but versions and age can have moved
        // on since. A rejected entry leaves both memory and disk, so the next call does not meet
        // it again.
        if (!handler.IsValid(entry.Metadata) || IsTooOld(entry.Timestamp, handler))
        {
            Remove(key, handler);
            return null;
        }

        return entry;
    }

    public void SaveEntry(CacheKey key, CacheEntry entry)
    {
        ArgumentNullException.ThrowIfNull(entry);
        var handler = GetRequiredHandler(key);
        // The caller's own instance is stamped and stored, so later changes to it show in memory
        // but reach the disk only with another save. Stamping comes before Keep, because other
        // threads can get the entry from then on.
        entry.Metadata = handler.Metadata;
        entry.Timestamp = _clock.GetUtcNow();
        entry.LastCycleTimestamp = entry.LastCycleTimestamp == default ? entry.Timestamp : entry.LastCycleTimestamp;
        Keep(key, entry);
        if (handler.Persistence.HasFlag(Persistence.Disk) && handler.GetLocation() is { } location)
        {
            _strategy.Save(location, key.ToString(), entry);
        }
    }

    public void ClearEntry(CacheKey key) => Remove(key, GetRequiredHandler(key));

    public void Dispose() => _strategy.LocationChanged -= ForgetUser;

    /// <summary>
    /// The attribute must stand on the type itself: a subclass of a marked type gets no handler
    /// here unless it is marked too.
    /// </summary>
    private ICacheHandler? MakeHandler(CacheKey key) => key switch
    {
        TypeCacheKey { Type: var type } when type.IsDefined(typeof(CacheableAttribute), inherit: false) =>
            new ReflectionCacheHandler(type, _buildInformation),
        ExplicitCacheKey { Behavior: var (persistence, scope, loadCondition, time, cycle) } =>
            new ExplicitCacheHandler(_buildInformation, persistence, scope, loadCondition, time, cycle),
        _ => null,
    };

    private ICacheHandler GetRequiredHandler(CacheKey key) => GetHandler(key) ?? throw new InvalidOperationException(
        "No cache handler is associated with the given key and the entry was not decorated with [Cacheable].");

    /// <summary>
    /// A Time of zero or less means no limit. With ten minutes, an entry of 12:00 is still good at
    /// exactly 12:10 and too old just after.
    /// </summary>
    private bool IsTooOld(DateTimeOffset since, ICacheHandler handler) =>
        handler.Time > TimeSpan.Zero && _clock.GetUtcNow() - since > handler.Time;

    private CacheEntry? Find(CacheKey key)
    {
        lock (_lock)
        {
            return _entries.GetValueOrDefault(key);
        }
    }

    private void Keep(CacheKey key, CacheEntry entry)
    {
        lock (_lock)
        {
            _entries[key] = entry;
        }
    }

    /// <summary>A file that is too old or cannot be read is deleted; one of other versions waits to be replaced.</summary>
    private CacheEntry? Load(CacheKey key, ICacheHandler handler)
    {
        var name = key.ToString();
        if (handler.GetLocation() is not { } location || !_strategy.TryGetWriteTime(location, name, out var written))
        {
            return null;
        }

        try
        {
            // The write time is checked first, so an old file is not decoded for nothing. The var
            // pattern matches null as well, so a file of other versions returns from inside the
            // block and skips the removal below, while an old or unreadable one falls through to
            // it.
            if (!IsTooOld(written, handler) && _strategy.Load(location, name, handler) is var entry)
            {
                if (entry is not null)
                {
                    Keep(key, entry);
                }

                return entry;
            }
        }
        catch (Exception error)
        {
            Log.Warning($"The cached {key} cannot be read: {error.Message}");
        }

        _strategy.Remove(location, name);
        return null;
    }

    private void Remove(CacheKey key, ICacheHandler handler)
    {
        lock (_lock)
        {
            _entries.Remove(key);
        }

        if (handler.GetLocation() is { } location)
        {
            _strategy.Remove(location, key.ToString());
        }
    }

    public void Purge(CachePurge options)
    {
        var scopes = options & CachePurge.Both;
        if (options.HasFlag(CachePurge.Memory))
        {
            lock (_lock)
            {
                var purged = _entries.Keys.Where(key => scopes switch
                {
                    CachePurge.DeviceScope => GetHandler(key)?.Scope == Scope.Device,
                    CachePurge.UserScope => GetHandler(key)?.Scope == Scope.User,
                    _ => true,
                });
                // ToArray runs the lazy filter to its end before the first removal changes the
                // dictionary.
                foreach (var key in purged.ToArray())
                {
                    _entries.Remove(key);
                }
            }
        }

        if (options.HasFlag(CachePurge.Disk))
        {
            foreach (var location in GetPurgedLocations(scopes, options.HasFlag(CachePurge.Permanent)))
            {
                _strategy.Clear(location);
            }
        }
    }

    private static IEnumerable<CacheLocation> GetPurgedLocations(CachePurge scopes, bool permanent) => (scopes, permanent) switch
    {
        (CachePurge.UserScope, false) => [CacheLocation.UserTemporary],
        (CachePurge.UserScope, true) => [CacheLocation.UserTemporary, CacheLocation.UserPermanent],
        (CachePurge.DeviceScope, false) => [CacheLocation.DeviceTemporary],
        (CachePurge.DeviceScope, true) => [CacheLocation.DeviceTemporary, CacheLocation.DevicePermanent],
        (_, false) => [CacheLocation.DeviceTemporary],
        (_, true) => [CacheLocation.DeviceTemporary, CacheLocation.UserPermanent, CacheLocation.DevicePermanent],
    };

    /// <summary>Another account must not see what the last one has cached.</summary>
    private void ForgetUser(object? sender, EventArgs e) => Purge(CachePurge.Memory | CachePurge.UserScope);
}
