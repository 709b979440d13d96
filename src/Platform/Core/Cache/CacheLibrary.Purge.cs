/*
 * Empties the cache by scope and by place. Purge first drops the matching entries from memory
 * under _lock, then clears whole folders through _strategy once the lock is released, so disk work
 * does not hold up other callers. ForgetUser calls it as an event handler, for memory and the user
 * scope only, which leaves the files alone.
 */
namespace OmbrelNet.Framework.Implementation;

public sealed partial class CacheLibrary
{
    public void Purge(CachePurge options)
    {
        var scopes = options & CachePurge.Both;
        if (options.HasFlag(CachePurge.Memory))
        {
            lock (_lock)
            {
                // A key without a handler has a null scope, so its entry survives a purge of one
                // scope but not one that takes the last arm. GetHandler enters _lock again, which
                // the thread that holds it may do.
                var purged = _entries.Keys.Where(key => scopes switch
                {
                    CachePurge.DeviceScope => GetHandler(key)?.Scope == Scope.Device,
                    CachePurge.UserScope => GetHandler(key)?.Scope == Scope.User,
                    _ => true,
                });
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
