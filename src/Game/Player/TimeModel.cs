using System.Globalization;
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
    public const long MinutesToMsLong = 60 * SecondsToMsLong;
    public const long HoursToMsLong = 60 * MinutesToMsLong;
    public const long DaysToMsLong = 24 * HoursToMsLong;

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

    public DateTimeOffset UtcNow => DateTimeOffset.FromUnixTimeMilliseconds(ServerUnixMillisecondTimestamp);

    /// <summary>The time until midnight of the server's day.</summary>
    public TimeSpan TodaysRemaining => TimeSpan.FromDays(1) - UtcNow.TimeOfDay;

    /// <summary>How long ago something was, in its largest unit, such as "3 days ago".</summary>
    public string ToElapsedText(DateTimeOffset time)
    {
        var elapsed = (networkTime.Current ?? DateTimeOffset.MinValue) - time;
        return elapsed switch
        {
            { Days: >= 1 } => Localize(elapsed.Days, "global_chat_day_ago", "global_chat_days_ago"),
            { Hours: >= 1 } => Localize(elapsed.Hours, "global_chat_hour_ago", "global_chat_hours_ago"),
            { Minutes: >= 1 } => Localize(elapsed.Minutes, "global_chat_minute_ago", "global_chat_minutes_ago"),
            _ => LocalizationManager.GetLocalizedValue("global_chat_now"),
        };
    }

    public void Clear()
    {
    }

    private static string Localize(int count, string one, string many) =>
        string.Format(CultureInfo.InvariantCulture, LocalizationManager.GetLocalizedValue(count == 1 ? one : many), count);
}
