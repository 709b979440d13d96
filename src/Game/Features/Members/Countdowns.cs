namespace Kelvar;

/// <summary>For the timers that are there only while they count.</summary>
internal static class Countdowns
{
    /// <param name="label">Stands before the time.</param>
    public static void CountDown(this TimerComponent timer, string label, long milliseconds)
    {
        if (timer.GameObject.Active = milliseconds > 0)
        {
            timer.SetText(label);
            timer.SetTime(milliseconds * TimeModel.MsToSeconds, () => timer.GameObject.Active = false, start: true, showText: true);
        }
    }
}
