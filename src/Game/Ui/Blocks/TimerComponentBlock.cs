using Kelvar.Engine;

namespace Kelvar;

/// <summary>Counts down to something.</summary>
public sealed partial class TimerComponentBlock : ComponentBlockBase, IInterstitialElement
{
    [Authored] private TimerComponent _timer;

    /// <param name="time">Seconds.</param>
    /// <param name="start">Whether it counts; otherwise it only shows the time.</param>
    /// <param name="text">Stands before the time, as it is to be read, if <paramref name="showText"/> is set.</param>
    public void Show(double time, Action? callback, bool start, bool showText = false, string text = "")
    {
        Show();
        _timer.GameObject.Active = true;
        _timer.SetText(text);
        _timer.SetTime(time, callback, start, showText);
    }

    void IInterstitialElement.Show(InterstitialElementInfo info)
    {
        if (info.EventData.DisplayEndsWith() && info.EventData.Actual.EndIn() is { } left)
        {
            Show(left.TotalSeconds, null, start: true);
        }
    }

    public override void ResetState() => _timer.Clear();
}
