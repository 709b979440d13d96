using Kelvar.Engine;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The way to the map. It counts down while the map's second mode isn't open yet.</summary>
public sealed partial class PlayButton : Component
{
    [Authored] private TimerComponent _vuzezovidTimer;

    public void Setup()
    {
        var exploration = ApplicationFacade.GetModel<ExplorationModelV2>();
        _vuzezovidTimer.GameObject.Active = false;
        if (exploration.ExplorationState is { } state && !exploration.CanEnterExploration())
        {
            var milliseconds = state.VuzezovidStartTimestamp - ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp;
            _vuzezovidTimer.SetTime(milliseconds * TimeModel.MsToSeconds, TimerComponent.JustGo, Localization.Get("mission_refresh_time"));
        }
    }
}
