using Kelvar.Engine;

namespace Kelvar;

/// <summary>Counts down to something.</summary>
public sealed partial class TimerComponentBlock : ComponentBlockBase, IInterstitialElement
{
    [Authored] private TimerComponent _timer;

    /// <summary>Stands before the time.</summary>
    [Authored] private TextComponentBlock _text;

    /// <param name="time">Seconds.</param>
    /// <param name="start">Whether it counts; otherwise it only shows the time.</param>
    public void Show(double time, Action? callback, bool start, string? text = null)
    {
        // A timer that isn't seen doesn't tick, so it comes first.
        Show();
        _timer.SetTime(time, callback, start);
        if (text == null)
        {
            _text.Hide();
        }
        else
        {
            _text.Show(text);
        }
    }

    void IInterstitialElement.Show(InterstitialElementInfo info)
    {
        if (info.EventData.EndIn is { } left)
        {
            Show(left.TotalSeconds, null, start: true);
        }
    }

    public override void ResetState()
    {
        _timer.Clear();
        _text.HideAndReset();
    }
}
