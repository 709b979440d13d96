using OmbrelNet.Localization;

namespace Kelvar;

/// <summary>Writes times that don't run, and so need no smaller unit that is 0.</summary>
internal static class RoundTimes
{
    private const int Minute = 60;
    private const int Hour = 60 * Minute;

    public static string Write(long seconds) =>
        seconds >= Hour && seconds % Hour == 0 ? string.Format(LocalizationManager.GetLocalizedValue("global_time_whole_hours"), seconds / Hour)
        : seconds is >= Minute and < Hour && seconds % Minute == 0 ? string.Format(LocalizationManager.GetLocalizedValue("global_time_whole_minutes"), seconds / Minute)
        : StringUtil.GetTimeString(seconds);
}
