namespace OmbrelNet.Framework;

/// <summary>Knows when the server wants the next request of each kind. Its owner keeps threads apart.</summary>
public interface ILimiter<TKey>
{
    /// <summary>While it is not, it holds nothing back and notes nothing.</summary>
    bool Enabled { get; set; }

    Limit GetLimit(TKey key);

    void SetWaitForResponse(TKey key);

    /// <summary>An answer has come, with or without a time for the next request.</summary>
    void UpdateRequestLimit(TKey key, DateTimeOffset? time);

    void Reset();

    bool IsWaitingForResponse(TKey key);
}

/// <summary>Goes by the server's clock. A time that is far off holds back all kinds of requests.</summary>
public sealed class Limiter<TKey>(INetworkTime networkTime) : ILimiter<TKey>
    where TKey : notnull
{
    private static readonly TimeSpan FarOff = TimeSpan.FromSeconds(100);

    private readonly Dictionary<TKey, LimitInfo> _callLimits = [];
    private DateTimeOffset _globalLockdown;

    public bool Enabled { get; set; }

    public Limit GetLimit(TKey key)
    {
        var now = networkTime.GetCurrentOrDefault();
        var info = _callLimits.GetValueOrDefault(key);
        return !Enabled ? default
            : _globalLockdown > now ? new Limit(LimitState.RateLimited, _globalLockdown - now)
            : info.WaitForResponse ? new Limit(LimitState.Queued, TimeSpan.Zero)
            : info.NextCallTime > now ? new Limit(LimitState.RateLimited, info.NextCallTime - now)
            : default;
    }

    public void SetWaitForResponse(TKey key)
    {
        if (Enabled)
        {
            _callLimits[key] = _callLimits.GetValueOrDefault(key) with { WaitForResponse = true };
        }
    }

    public void UpdateRequestLimit(TKey key, DateTimeOffset? time)
    {
        if (!Enabled)
        {
            return;
        }

        if (time - networkTime.GetCurrentOrDefault() > FarOff)
        {
            _globalLockdown = time.GetValueOrDefault();
        }

        _callLimits[key] = new LimitInfo(time ?? _callLimits.GetValueOrDefault(key).NextCallTime, WaitForResponse: false);
    }

    public void Reset()
    {
        _callLimits.Clear();
        Enabled = false;
        _globalLockdown = default;
    }

    public bool IsWaitingForResponse(TKey key) => _callLimits.GetValueOrDefault(key).WaitForResponse;

    private readonly record struct LimitInfo(DateTimeOffset NextCallTime, bool WaitForResponse);
}
