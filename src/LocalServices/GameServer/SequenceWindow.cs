namespace Kelvar.LocalServices.GameServer;

/// <summary>
/// Knows which sequence ids a session has used. They grow, but may overtake each other a little on their way, so the last
/// few are told apart and all before them count as used.
/// </summary>
internal sealed class SequenceWindow
{
    private const int Size = 64;

    private long _highest;
    private ulong _used;

    /// <summary>Uses an id. False when it was used before, or never could be.</summary>
    public bool TryUse(long id)
    {
        if (id <= 0 || id <= _highest - Size)
        {
            return false;
        }

        if (id > _highest)
        {
            var step = id - _highest;
            _used = step < Size ? _used << (int)step : 0;
            _highest = id;
        }

        var bit = 1UL << (int)(_highest - id);
        var isNew = (_used & bit) == 0;
        _used |= bit;
        return isNew;
    }
}
