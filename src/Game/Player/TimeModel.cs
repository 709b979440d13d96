using Kelvar.Engine;
using OmbrelNet.Framework;
using OmbrelNet.Localization;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>
/// The game's clock: the server's time as the account sees it, in Unix milliseconds. It stands still within a frame, so that
/// everything in it happens at the same instant.
/// </summary>
public sealed class TimeModel(INetworkTime networkTime) : IModel
{
    public const long SecondsToMsLong = 1000;
    public const long MinutesToMsLong = MinutesToSecondsInt * SecondsToMsLong;
    public const long HoursToMsLong = 60 * MinutesToMsLong;
    public const long DaysToMsLong = 24 * HoursToMsLong;
    public const double SecondsToMs = SecondsToMsLong;
    public const double MinutesToMs = MinutesToMsLong;
    public const double HoursToMs = HoursToMsLong;
    public const double DaysToMs = DaysToMsLong;
    public const double MsToSeconds = 0.001;
    public const double MsToMinutes = 1.6666666666667e-05;
    public const double MsToHours = 2.7777777777778e-07;
    public const int MinutesToSecondsInt = 60;

    private const string DaysAgo = "global_chat_days_ago";
    private const string DayAgo = "global_chat_day_ago";
    private const string HoursAgo = "global_chat_hours_ago";
    private const string HourAgo = "global_chat_hour_ago";
    private const string MinutesAgo = "global_chat_minutes_ago";
    private const string MinuteAgo = "global_chat_minute_ago";
    private const string Now = "global_chat_now";

    public static readonly DateTime UtcEpoch = DateTime.UnixEpoch;

    private int _lastFrameAccess = -1;
    private long _cachedTime;

    /// <summary>Before the server has told its time this is near 0, so that nothing counts as over.</summary>
    public long ServerUnixMillisecondTimestamp
    {
        get
        {
            if (_lastFrameAccess != FrameTime.FrameCount)
            {
                _lastFrameAccess = FrameTime.FrameCount;
                _cachedTime = networkTime.CurrentUnixTimestamp() + ApplicationFacade.GetModel<ApplicationModel>().TimeOffset;
            }

            return _cachedTime;
        }
    }

    public long ServerUnixTimestamp => ServerUnixMillisecondTimestamp / SecondsToMsLong;

    /// <summary>The device's clock, which the player can set.</summary>
    public long LocalUnixMillisecondTimestamp => FrameTime.Provider.GetUtcNow().ToUnixTimeMilliseconds();

    public long LocalUnixTimestamp => LocalUnixMillisecondTimestamp / SecondsToMsLong;

    public DateTime UtcNow => TimestampToDateTime(ServerUnixMillisecondTimestamp, localTime: false);

    public DayOfWeek GetToday() => UtcNow.DayOfWeek;

    /// <summary>The time until midnight of the server's day.</summary>
    public TimeSpan GetTodaysRemaining() => TimeSpan.FromDays(1) - UtcNow.TimeOfDay;

    public void Clear()
    {
    }

    /// <param name="unixTimeStamp">Milliseconds.</param>
    public static DateTime TimestampToDateTime(long unixTimeStamp, bool localTime)
    {
        var time = UtcEpoch.AddMilliseconds(unixTimeStamp);
        return localTime ? time.ToLocalTime() : time;
    }

    /// <summary>The local time of a number of milliseconds.</summary>
    public static DateTime UnixTimeStampToDateTime(double unixTimeStamp) =>
        TimestampToDateTime((long)Math.Round(unixTimeStamp, MidpointRounding.AwayFromZero), localTime: true);

    /// <summary>Milliseconds. The time is read as UTC, whatever its kind.</summary>
    public static long DatetimeToTimestamp(DateTime time) => (time - UtcEpoch).Ticks / TimeSpan.TicksPerMillisecond;

    public static string GetFormattedTime(long seconds) => StringUtil.GetTimeString(seconds);

    public static string GetFormattedMillisecondsTime(long milliseconds) => GetFormattedTime(milliseconds / SecondsToMsLong);

    public static string GetLongFormattedTime(long seconds) => StringUtil.GetLongTimeString(seconds);

    public static string GetLongFormattedMillisecondsTime(long milliseconds) => GetLongFormattedTime(milliseconds / SecondsToMsLong);

    /// <summary>How long ago something was, in its largest unit, such as "3 days ago".</summary>
    public string ToElapsedText(DateTimeOffset time)
    {
        var elapsed = (networkTime.Current ?? DateTimeOffset.MinValue) - time;
        return elapsed switch
        {
            { Days: >= 1 } => Localize(elapsed.Days, DayAgo, DaysAgo),
            { Hours: >= 1 } => Localize(elapsed.Hours, HourAgo, HoursAgo),
            { Minutes: >= 1 } => Localize(elapsed.Minutes, MinuteAgo, MinutesAgo),
            _ => LocalizationManager.GetLocalizedValue(Now),
        };
    }

    private static string Localize(int count, string one, string many) =>
        Numbers.Fill(LocalizationManager.GetLocalizedValue(count == 1 ? one : many), count);
}
