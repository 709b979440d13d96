namespace OmbrelNet.Framework;

/// <summary>A kind of web request: the same command, in any case, with the same method.</summary>
public readonly struct LimiterKey(string? uri, HttpMethod method) : IEquatable<LimiterKey>
{
    public string Uri { get; } = string.IsNullOrEmpty(uri) ? throw new ArgumentNullException(nameof(uri)) : uri;

    public HttpMethod Method { get; } = method;

    public bool Equals(LimiterKey other) => string.Equals(Uri, other.Uri, StringComparison.OrdinalIgnoreCase) && Method == other.Method;

    public override bool Equals(object? obj) => obj is LimiterKey other && Equals(other);

    public override int GetHashCode() => HashCode.Combine(StringComparer.OrdinalIgnoreCase.GetHashCode(Uri ?? ""), Method);

    public override string ToString() => $"{Uri}-{Method}";
}
