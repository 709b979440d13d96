using Kelvar.Engine;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>Counts down to the end of a trust boost.</summary>
public sealed partial class TrustBoostBannerComponentBlock : ComponentBlockBase
{
    [Authored] private Label _timer;

    private RuntimeHook.TimedEvent? _countdown;

    /// <param name="timerEndTimestamp">By the server's clock, in milliseconds.</param>
    public void Show(long timerEndTimestamp)
    {
        ResetState();
        _countdown = new RuntimeHook.TimedEvent(ShowTimeLeft, 1, firstInvoke: true);
        ShowTimeLeft();
        Show();

        void ShowTimeLeft() => _timer.Text = TimeModel.GetFormattedMillisecondsTime(
            Math.Max(timerEndTimestamp - ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp, 0));
    }

    public override void ResetState() => _countdown?.Dispose();

    protected override void OnDestroyed() => ResetState();
}
