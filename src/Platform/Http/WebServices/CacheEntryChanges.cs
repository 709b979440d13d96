using OmbrelNet.Framework;

namespace OmbrelNet.WebServices;

/// <summary>What observers do to a cached answer. Each tells whether there is something to save.</summary>
internal static class CacheEntryChanges
{
    /// <summary>The next request goes to the server.</summary>
    public static bool Drop(this CacheEntry entry)
    {
        entry.Object = null;
        return true;
    }

    public static bool Change<TRecord>(this CacheEntry entry, Action<TRecord> change)
    {
        if (entry.Object is not TRecord cached)
        {
            return false;
        }

        change(cached);
        return true;
    }
}
