/*
 * Holds the factors between units of time and converts between Unix milliseconds and DateTime. The
 * long factors build on each other, and the double ones repeat their values for sums that need
 * fractions. The conversion methods all count from UtcEpoch.
 */
namespace Kelvar;

/// <content>From one unit of time to another.</content>
public sealed partial class TimeModel
{
    /// <summary>
    /// Long, because milliseconds soon outgrow an int: 30 days are 2,592,000,000.
    /// </summary>
    public const long SecondsToMsLong = 1000;
    public const long MinutesToMsLong = MinutesToSecondsInt * SecondsToMsLong;
    public const long HoursToMsLong = 60 * MinutesToMsLong;
    public const long DaysToMsLong = 24 * HoursToMsLong;
    /// <summary>
    /// Dividing by this keeps the fraction: 1500 / SecondsToMs is 1.5, while 1500 / SecondsToMsLong
    /// is 1.
    /// </summary>
    public const double SecondsToMs = SecondsToMsLong;
    public const double MinutesToMs = MinutesToMsLong;
    public const double HoursToMs = HoursToMsLong;
    public const double DaysToMs = DaysToMsLong;
    public const double MsToSeconds = 0.001;
    /// <summary>
    /// A rounded reciprocal, so results can be a hair off: 60,000 ms gives about 1.00000000000002.
    /// Don't compare them for equality.
    /// </summary>
    public const double MsToMinutes = 1.6666666666667e-05;
    public const double MsToHours = 2.7777777777778e-07;
    public const int MinutesToSecondsInt = 60;

    public static readonly DateTime UtcEpoch = DateTime.UnixEpoch;

    /// <param name="unixTimeStamp">Milliseconds.</param>
    public static DateTime TimestampToDateTime(long unixTimeStamp, bool localTime)
    {
        // The sum keeps the epoch's UTC kind, which ToLocalTime needs in order to shift it.
        var time = UtcEpoch.AddMilliseconds(unixTimeStamp);
        return localTime ? time.ToLocalTime() : time;
    }

    /// <summary>The local time of a number of milliseconds.</summary>
    public static DateTime UnixTimeStampToDateTime(double unixTimeStamp) =>
        TimestampToDateTime((long)Math.Round(unixTimeStamp, MidpointRounding.AwayFromZero), localTime: true);

    /// <summary>Milliseconds. The time is read as UTC, whatever its kind.</summary>
    public static long DatetimeToTimestamp(DateTime time) => (time - UtcEpoch).Ticks / TimeSpan.TicksPerMillisecond;
}
