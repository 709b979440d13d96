/*
 * Saves responses to the cache and makes responses from it, using the library and the observer
 * tables that the controller holds. Saving first lets a write observer merge the response into an
 * entry, then stores the entry for the response's own key. Loading goes one of two ways: a key
 * with a handler uses its own entry, refreshed when its cycle is over, and a key without one needs
 * a read observer that works from another key's entry.
 */
using System.Diagnostics.CodeAnalysis;
using Kelvar.Engine;

namespace OmbrelNet.Framework.Implementation;

public sealed partial class CacheController
{
    public void SavePayload(CacheKey key, object? request, object? response, ICacheContext? context = null)
    {
        var payload = new CacheEntry { Object = response };
        if (request is not null && _writers.Find(key) is { } writer && _library.HasHandler(writer.Cache))
        {
            var own = writer.Cache.Equals(key);
            // With nothing cached yet, an observer of the response's own cache gets the bare
            // response as its entry, while one of another cache gets an empty entry to fill.
            var entry = _library.GetEntry(writer.Cache) ?? (own ? payload : new CacheEntry());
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
        // The condition has to be the same one: a handler with OnSend gives nothing for
        // OnThrottled, and its entry isn't even looked up.
        if (handler.LoadCondition != condition || _library.GetEntry(key) is not { } entry)
        {
            return null;
        }

        Refresh(key, handler, entry);
        if (_readers.Find(key) is not { } reader)
        {
            return entry.Object;
        }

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
        // A cycle of zero turns refreshing off. With a cycle of 10 minutes and a last stamp of
        // 12:00, nothing happens at 12:09 and the observer is asked at 12:10.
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
