using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Counts down on the server's clock, and tells when it is over.</summary>
public sealed partial class TimerComponent : Component
{
    [Authored] private Label _display;

    private Action? _endCallback;
    private long _completeTimestamp;
    private long _shown = -1;
    private bool _runs;

    private static long Now => ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp;

    /// <summary>Seconds.</summary>
    public double TimeLeft { get; private set; }

    /// <param name="duration">Seconds.</param>
    /// <param name="start">Whether it counts; otherwise it only shows the time.</param>
    public void SetTime(double duration, Action? endCallback, bool start)
    {
        (TimeLeft, _endCallback, _runs) = (duration, endCallback, start);
        _completeTimestamp = Now + (long)(duration * TimeModel.SecondsToMsLong);
        Display();
    }

    public void Clear() => (_endCallback, _runs) = (null, false);

    protected override void OnFrame()
    {
        if (!_runs)
        {
            return;
        }

        TimeLeft = Math.Max(_completeTimestamp - Now, 0) / (double)TimeModel.SecondsToMsLong;
        Display();
        if (TimeLeft <= 0)
        {
            _runs = false;
            _endCallback?.Invoke();
        }
    }

    /// <summary>A new text only once a second.</summary>
    private void Display()
    {
        var seconds = (long)Math.Ceiling(TimeLeft);
        if (seconds != _shown)
        {
            _shown = seconds;
            _display.Text = StringUtil.GetTimeString(seconds);
        }
    }
}
