using Kelvar.Engine;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The way to the map. While the map's second mode isn't open yet it is grey and counts down, and a tap tells what to do meanwhile.</summary>
public sealed partial class PlayButton : Component
{
    [Authored] private Button _button;
    [Authored] private TimerComponent _vuzezovidTimer;

    public void Setup()
    {
        var exploration = ApplicationFacade.GetModel<ExplorationModelV2>();
        _vuzezovidTimer.GameObject.Active = false;
        _button.Interactable = exploration.CanEnterExploration();
        if (exploration.ExplorationState is { } state && !_button.Interactable)
        {
            var milliseconds = state.VuzezovidStartTimestamp - ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp;
            _vuzezovidTimer.SetTime(milliseconds * TimeModel.MsToSeconds, () => _button.Interactable = true, Localization.Get("map_new_fights_in"));
        }
    }
}
