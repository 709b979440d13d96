/*
 * Turns durations into text for the player. The static methods hand seconds to StringUtil, in a
 * normal and a long form, and their millisecond versions divide down to seconds first.
 * ToElapsedText measures from a given moment to the network's time and has Localize word the
 * largest whole unit.
 */
using System.Globalization;
using OmbrelNet.Localization;

namespace Kelvar;

/// <content>Durations as the player reads them.</content>
public sealed partial class TimeModel
{
    /// <summary>
    /// The keys come in pairs, since Localize takes the singular one for a count of exactly 1.
    /// </summary>
    private const string DaysAgo = "global_chat_days_ago";
    private const string DayAgo = "global_chat_day_ago";
    private const string HoursAgo = "global_chat_hours_ago";
    private const string HourAgo = "global_chat_hour_ago";
    private const string MinutesAgo = "global_chat_minutes_ago";
    private const string MinuteAgo = "global_chat_minute_ago";
    private const string Now = "global_chat_now";

    public static string GetFormattedTime(long seconds) => StringUtil.GetTimeString(seconds);

    /// <summary>
    /// Whole-number division drops the rest, so 1,999 ms is shown as 1 second.
    /// </summary>
    public static string GetFormattedMillisecondsTime(long milliseconds) => GetFormattedTime(milliseconds / SecondsToMsLong);

    public static string GetLongFormattedTime(long seconds) => StringUtil.GetLongTimeString(seconds);

    public static string GetLongFormattedMillisecondsTime(long milliseconds) => GetLongFormattedTime(milliseconds / SecondsToMsLong);

    /// <summary>How long ago something was, in its largest unit, such as "3 days ago".</summary>
    public string ToElapsedText(DateTimeOffset time)
    {
        // While the network's time is unknown, the minimum date makes this negative, so no unit
        // matches and the text is the one for now. A time in the future ends the same way. Units
        // are cut, not rounded: 47 hours have Days 1 and read as one day.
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
        string.Format(CultureInfo.InvariantCulture, LocalizationManager.GetLocalizedValue(count == 1 ? one : many), count);
}
