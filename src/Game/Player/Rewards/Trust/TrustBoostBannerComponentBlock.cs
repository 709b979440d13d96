using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Counts down to the end of a trust boost, and goes with it.</summary>
public sealed partial class TrustBoostBannerComponentBlock : ComponentBlockBase
{
    [Authored] private TimerComponent _timer;

    /// <param name="timerEndTimestamp">By the server's clock, in milliseconds.</param>
    public void Show(long timerEndTimestamp)
    {
        Show();
        _timer.SetTime((timerEndTimestamp - ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp) * TimeModel.MsToSeconds, HideAndReset);
    }

    public override void ResetState() => _timer.Clear();
}
