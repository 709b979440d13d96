namespace OmbrelNet.Framework;

/// <summary>Told when a request has to wait: for others of its kind, or for a time.</summary>
public delegate void RateLimitCallback(LimitState state, TimeSpan remaining, int queuedBefore);

/// <summary>A kind of web request: the same command with the same method.</summary>
public readonly struct LimiterKey(string uri, HttpMethod method) : IEquatable<LimiterKey>
{
    public string Uri { get; } = string.IsNullOrEmpty(uri) ? throw new ArgumentNullException(nameof(uri)) : uri;

    public HttpMethod Method { get; } = method;

    public bool Equals(LimiterKey other) => string.Equals(Uri, other.Uri, StringComparison.OrdinalIgnoreCase) && Method == other.Method;

    public override bool Equals(object? obj) => obj is LimiterKey other && Equals(other);

    public override int GetHashCode() => HashCode.Combine(StringComparer.OrdinalIgnoreCase.GetHashCode(Uri), Method);

    public override string ToString() => $"{Uri}-{Method}";
}

/// <summary>Knows when the server wants the next request of each kind. One that is far off holds back all kinds.</summary>
public sealed class Limiter(INetworkTime networkTime)
{
    private static readonly TimeSpan GlobalLockdown = TimeSpan.FromSeconds(100);

    private readonly Dictionary<LimiterKey, DateTimeOffset> _nextCalls = [];
    private DateTimeOffset _lockdown;

    public TimeSpan GetRemaining(LimiterKey key)
    {
        var next = _nextCalls.GetValueOrDefault(key);
        var remaining = (next > _lockdown ? next : _lockdown) - networkTime.GetCurrentOrDefault();
        return remaining > TimeSpan.Zero ? remaining : TimeSpan.Zero;
    }

    public void Update(LimiterKey key, DateTimeOffset time)
    {
        if (time - networkTime.GetCurrentOrDefault() > GlobalLockdown)
        {
            _lockdown = time;
        }

        _nextCalls[key] = time;
    }
}
