namespace OmbrelNet.Framework;

/// <summary>Times as the servers write them: milliseconds since the beginning of 1970.</summary>
public static class UnixTime
{
    public static readonly DateTimeOffset Epoch = DateTimeOffset.UnixEpoch;

    /// <summary>The latest time that a server may tell. Clocks go on from there, and must not reach the end of all dates.</summary>
    public static readonly long Latest = DateTimeOffset.MaxValue.AddYears(-1).ToUnixTimeMilliseconds();

    public static DateTimeOffset FromUnixTimestamp(long milliseconds) => Epoch.AddTicks(milliseconds * TimeSpan.TicksPerMillisecond);
}

public static class UnixTimeExtensions
{
    public static long ToUnixTimestamp(this DateTimeOffset time) => (time - UnixTime.Epoch).Ticks / TimeSpan.TicksPerMillisecond;

    /// <summary>0 for none.</summary>
    public static long ToUnixTimestamp(this DateTimeOffset? time) => time?.ToUnixTimestamp() ?? 0;
}
