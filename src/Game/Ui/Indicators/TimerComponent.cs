using System.Collections;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>
/// Counts down on the server's clock, twice a second. It is there for as long as there is time left: at zero it goes, and does what its
/// owner has said. While the screen around it is hidden it does nothing; once that is shown, it goes on with the time that is left by then.
/// </summary>
public sealed partial class TimerComponent : Component
{
    /// <summary>For a countdown at whose end only the time goes, because others tell the screen what has changed.</summary>
    public static readonly Action JustGo = static () => { };

    private static readonly WaitForSeconds Interval = new(0.5f);

    [Authored] private Label? _display;

    /// <summary>Moves for as long as the timer counts.</summary>
    [Authored] private Animator? _animation;

    /// <summary>Beside a time that stands still it would look broken.</summary>
    [Authored] private GameObject? _clock;

    private Action _atZero = JustGo;
    private string _text = "";
    private Func<double, string> _write = StringUtil.GetTimeString;
    private long _completeTimestamp;
    private Routine? _ticking;
    private bool _wasSet;
    private bool _goesOnWhenShown;

    /// <summary>Seconds.</summary>
    public double TimeLeft { get; private set; }

    private static long Now => ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp;

    private double SecondsToEnd => (_completeTimestamp - Now) / (double)TimeModel.SecondsToMsLong;

    /// <summary>Shows the time that is left, and counts it down. Without any, the timer goes at once and nothing is done.</summary>
    /// <param name="duration">Seconds.</param>
    /// <param name="atZero">What the end changes on the screen. It may set the timer anew.</param>
    /// <param name="text">What is counted, as it is to be read, with "{0}" for the time.</param>
    public void SetTime(double duration, Action atZero, string text = "{0}")
    {
        _completeTimestamp = Now + (long)(duration * TimeModel.SecondsToMsLong);
        Show(duration, atZero, text, isCounting: duration > 0);
    }

    /// <summary>Shows a time that stands still.</summary>
    /// <param name="duration">Seconds.</param>
    /// <param name="text">As it is to be read, with "{0}" for the time.</param>
    public void ShowTime(double duration, string text = "{0}") => Show(duration, JustGo, text, isCounting: false);

    /// <summary>Stops, and forgets what was to be done.</summary>
    public void Clear()
    {
        _atZero = JustGo;
        Run(false);
    }

    protected override void OnCreated()
    {
        if (!_wasSet)
        {
            Run(false);
        }
    }

    protected override void OnEnabled()
    {
        if (_goesOnWhenShown)
        {
            TimeLeft = SecondsToEnd;
            UpdateDisplay();
            Run(true);
        }
    }

    protected override void OnDisabled() => _goesOnWhenShown = Enabled;

    private void Show(double duration, Action atZero, string text, bool isCounting)
    {
        TimeLeft = duration;
        _atZero = atZero;
        _text = text;
        _write = isCounting ? StringUtil.GetTimeString : StringUtil.GetDurationString;
        GameObject.Active = duration > 0;
        UpdateDisplay();
        Run(isCounting);
    }

    private void Run(bool isCounting)
    {
        (_wasSet, _goesOnWhenShown) = (true, isCounting && !GameObject.ActiveInHierarchy);
        Enabled = isCounting;
        _animation?.Enabled = isCounting;
        _clock?.Active = isCounting;
        _ticking?.Stop();
        _ticking = isCounting && GameObject.ActiveInHierarchy ? StartRoutine(Tick()) : null;
    }

    private void UpdateDisplay() =>
        _display?.Text = TimeLeft > 0 ? Numbers.Fill(_text, _write(TimeLeft)) : "";

    private IEnumerator Tick()
    {
        do
        {
            yield return Interval;
            TimeLeft = SecondsToEnd;
            UpdateDisplay();
        }
        while (TimeLeft > 0);

        var atZero = _atZero;
        _ticking = null;
        Clear();
        GameObject.Active = false;
        atZero();
    }
}
