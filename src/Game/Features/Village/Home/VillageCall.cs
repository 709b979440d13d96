using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>
/// What moves asks for a tap, so only one thing in the village does: a building that waits to be built, else the way on, and without energy
/// for that what brings something. Lessons point by themselves.
/// </summary>
public sealed partial class VillageCall : Component
{
    private const float SecondsBetweenLooks = 0.5f;

    [Authored] private AnimationPlayer _wayOn;

    /// <summary>Those that matter most come first.</summary>
    [Authored] private WorldMapNode[] _nodes = [];

    private RuntimeHook.TimedEvent? _looks;

    protected override void OnEnabled() => _looks = new RuntimeHook.TimedEvent(Choose, SecondsBetweenLooks, firstInvoke: false);

    protected override void OnDisabled() => _looks?.Dispose();

    private static bool CanPlayOn() => ApplicationFacade.GetModel<ExplorationModelV2>() is var map
        && map.CanEnterExploration()
        && ApplicationFacade.GetModel<PlayerModel>().GetResourceAmount(ResourceType.PuzzleEnergy) >= map.GetCurrentEnergyCost();

    private void Choose()
    {
        var isFree = !ApplicationFacade.GetModel<TutorialsModel>().IsLeading();
        var building = isFree ? Array.Find(_nodes, static node => node.WaitsToBeBuilt) : null;
        var playsOn = isFree && building == null && CanPlayOn();
        building ??= isFree && !playsOn ? Array.Find(_nodes, static node => node.OffersSomething) : null;
        Array.ForEach(_nodes, node => node.SetCalls(node == building));
        if (!playsOn)
        {
            _wayOn.Rewind();
        }
        else if (!_wayOn.IsPlaying)
        {
            _wayOn.Play();
        }
    }
}
