using Kelvar.Engine;

namespace Kelvar;

/// <summary>Counts down to something.</summary>
public sealed partial class TimerComponentBlock : ComponentBlockBase, IInterstitialElement
{
    [Authored] private TimerComponent _timer;

    /// <param name="time">Seconds.</param>
    /// <param name="atZero">What the end changes. The block is gone by then.</param>
    /// <param name="text">What is counted, as it is to be read, with "{0}" for the time.</param>
    public void Show(double time, Action atZero, string text = "{0}")
    {
        Show();
        _timer.SetTime(time, End, text);

        void End()
        {
            Hide();
            atZero();
        }
    }

    void IInterstitialElement.Show(InterstitialElementInfo info)
    {
        if (info.EventData.DisplayEndsWith() && info.EventData.Actual.EndIn() is { } left)
        {
            Show(left.TotalSeconds, info.OnEnd);
        }
    }

    public override void ResetState() => _timer.Clear();
}
