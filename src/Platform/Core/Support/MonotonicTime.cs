using System.Globalization;
using Kelvar.Engine;

namespace Ombrel.Support;

/// <summary>
/// A moment on a clock that only ever goes forward, whatever happens to the date of the machine. The default value
/// stands for "never" and lies before every moment that the clock gives.
/// </summary>
/// <param name="timestamp">Ticks of 100 nanoseconds since the clock's own origin.</param>
public readonly struct MonotonicTime(ulong timestamp) : IComparable, IComparable<MonotonicTime>, IEquatable<MonotonicTime>, IFormattable
{
    private readonly ulong _timestamp = timestamp;

    public static MonotonicTime Now => Read(FrameTime.Provider);

    public TimeSpan Elapsed => Now - this;

    /// <summary>Counts in whole numbers: a machine may have been running for long.</summary>
    public static MonotonicTime Read(TimeProvider clock)
    {
        var (seconds, rest) = Math.DivRem(clock.GetTimestamp(), clock.TimestampFrequency);
        var ticks = (seconds * TimeSpan.TicksPerSecond) + (rest * TimeSpan.TicksPerSecond / clock.TimestampFrequency);
        return new MonotonicTime((ulong)ticks);
    }

    public MonotonicTime Add(TimeSpan span) =>
        span < TimeSpan.Zero ? Subtract(span.Negate()) : new MonotonicTime(_timestamp + (ulong)span.Ticks);

    /// <summary>An earlier moment, but none before the clock's origin.</summary>
    public MonotonicTime Subtract(TimeSpan span) =>
        span < TimeSpan.Zero ? Add(span.Negate()) : new MonotonicTime(_timestamp - Math.Min(_timestamp, (ulong)span.Ticks));

    /// <summary>How long after <paramref name="other"/> this moment is: negative when it is earlier.</summary>
    public TimeSpan Subtract(MonotonicTime other) => new(unchecked((long)(_timestamp - other._timestamp)));

    public bool Equals(MonotonicTime other) => _timestamp == other._timestamp;

    public override bool Equals(object? obj) => obj is MonotonicTime other && Equals(other);

    public override int GetHashCode() => _timestamp.GetHashCode();

    public int CompareTo(MonotonicTime other) => _timestamp.CompareTo(other._timestamp);

    public int CompareTo(object? obj) => obj switch
    {
        null => 1,
        MonotonicTime other => CompareTo(other),
        _ => throw new ArgumentException(null, nameof(obj)),
    };

    public override string ToString() => ToString("c", CultureInfo.InvariantCulture);

    public string ToString(string? format, IFormatProvider? formatProvider) =>
        new TimeSpan((long)_timestamp).ToString(format, formatProvider);

    public static MonotonicTime operator +(MonotonicTime time, TimeSpan span) => time.Add(span);

    public static TimeSpan operator -(MonotonicTime left, MonotonicTime right) => left.Subtract(right);

    public static bool operator ==(MonotonicTime left, MonotonicTime right) => left.Equals(right);

    public static bool operator !=(MonotonicTime left, MonotonicTime right) => !left.Equals(right);

    public static bool operator <(MonotonicTime left, MonotonicTime right) => left._timestamp < right._timestamp;

    public static bool operator >(MonotonicTime left, MonotonicTime right) => left._timestamp > right._timestamp;

    public static bool operator <=(MonotonicTime left, MonotonicTime right) => left._timestamp <= right._timestamp;

    public static bool operator >=(MonotonicTime left, MonotonicTime right) => left._timestamp >= right._timestamp;
}
