using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The way to the map. It is closed in a game without one, and counts down while the map's second mode isn't open yet.</summary>
public sealed partial class PlayButton : Component
{
    [Authored] private Button _button;
    [Authored] private Picture _face;
    [Authored] private Material _closedMaterial;
    [Authored] private GameObject _lock;
    [Authored] private TimerComponent _vuzezovidTimer;

    public static bool HasMap => Templates.Find(ScreenNames.Map) != null;

    public void Setup()
    {
        (_button.Interactable, _lock.Active, _face.Material) = (HasMap, !HasMap, HasMap ? null : _closedMaterial);

        var exploration = ApplicationFacade.GetModel<ExplorationModelV2>();
        _vuzezovidTimer.GameObject.Active = false;
        if (exploration.ExplorationState is { } state && !exploration.CanEnterExploration())
        {
            var milliseconds = state.VuzezovidStartTimestamp - ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp;
            _vuzezovidTimer.GameObject.Active = true;
            _vuzezovidTimer.SetTime(milliseconds / TimeModel.SecondsToMsLong, () => _vuzezovidTimer.GameObject.Active = false, start: true);
        }
    }
}
