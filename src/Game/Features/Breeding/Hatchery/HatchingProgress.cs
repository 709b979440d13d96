/*
 * Shows one countdown for the whole hatchery, up to the latest end time among its nests, drawn
 * anew when the hatchery's data changes and when the timer calls back.
 */
using Kelvar.Core;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The time until all nests are done. It stays, without a time, while eggs wait to be collected.</summary>
public sealed partial class HatchingProgress : Component
{
    private readonly BusConnections _connections = new();

    [Authored] private GameObject _progressRoot;
    [Authored] private TimerComponent _timer;

    public void RefreshProgress()
    {
        var hatchery = ApplicationFacade.GetModel<PlayerModel>().Hatchery;
        var remaining = hatchery.GetMaxHatcheryEndTime() - ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp;
        _progressRoot.Active = remaining > 0 || hatchery.IsHatchCollectReady();
        // RefreshProgress hands itself over as the callback, so the root can go dark once nothing
        // is left to wait for or collect.
        _timer.SetTime(remaining * TimeModel.MsToSeconds, RefreshProgress);
    }

    protected override void OnCreated() => _connections.Connect(ApplicationFacade.GetEventBus<HatcheryEventBus>().DataChanged, RefreshProgress);

    protected override void OnDestroyed() => _connections.Dispose();
}
