using System.Collections;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>
/// Counts down on the server's clock, twice a second, and tells when it is over. While it is hidden it tells nobody; once it is shown
/// it goes on with the time that is left by then.
/// </summary>
public sealed partial class TimerComponent : Component
{
    private static readonly WaitForSeconds Interval = new(0.5f);

    [Authored] private Label? _display;

    /// <summary>Moves for as long as the timer counts.</summary>
    [Authored] private Animator? _animation;

    private Action? _endCallback;
    private bool _showText;
    private string _text = "";
    private long _completeTimestamp;
    private Routine? _ticking;
    private bool _wasSet;
    private bool _goesOnWhenShown;

    /// <summary>Whether it counts from its creation on, without being set.</summary>
    [Authored]
    public bool StartTimer { get; set; }

    /// <summary>Seconds.</summary>
    public double TimeLeft { get; private set; }

    private static long Now => ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp;

    private double SecondsToEnd => (_completeTimestamp - Now) / (double)TimeModel.SecondsToMsLong;

    /// <param name="duration">Seconds.</param>
    /// <param name="start">Whether it counts; otherwise it only shows the time.</param>
    /// <param name="showText">Whether the text of <see cref="SetText"/> stands before the time.</param>
    public void SetTime(double duration, Action? endCallback, bool start, bool showText = false)
    {
        (TimeLeft, _endCallback, _showText) = (duration, endCallback, showText);
        _completeTimestamp = Now + (long)(duration * TimeModel.SecondsToMsLong);
        EnableTimer(start);
    }

    public void EnableTimer(bool enable)
    {
        (_wasSet, _goesOnWhenShown) = (true, enable && !GameObject.ActiveInHierarchy);
        Enabled = enable;
        _animation?.Enabled = enable;
        UpdateDisplay();
        _ticking?.Stop();
        _ticking = enable && GameObject.ActiveInHierarchy ? StartRoutine(Tick()) : null;
    }

    /// <summary>What stands before the time, as it is to be read.</summary>
    public void SetText(string text)
    {
        _text = text;
        UpdateDisplay();
    }

    public void Clear()
    {
        _endCallback = null;
        EnableTimer(false);
    }

    /// <summary>A timer that has run out shows nothing.</summary>
    public void UpdateDisplay() => _display?.Text = TimeLeft > 0 ? (_showText ? _text : "") + StringUtil.GetTimeString(TimeLeft) : "";

    protected override void OnCreated()
    {
        if (!_wasSet)
        {
            EnableTimer(StartTimer);
        }
    }

    protected override void OnEnabled()
    {
        if (_goesOnWhenShown)
        {
            TimeLeft = SecondsToEnd;
            EnableTimer(true);
        }
    }

    protected override void OnDisabled() => _goesOnWhenShown = Enabled;

    /// <summary>The callback comes last, so that it may set the timer anew.</summary>
    private IEnumerator Tick()
    {
        do
        {
            yield return Interval;
            TimeLeft = SecondsToEnd;
            UpdateDisplay();
        }
        while (TimeLeft > 0);

        var callback = _endCallback;
        _ticking = null;
        Clear();
        callback?.Invoke();
    }
}
