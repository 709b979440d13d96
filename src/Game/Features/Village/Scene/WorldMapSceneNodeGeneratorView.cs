/*
 * Shows one of three drawings, empty, partly full or full, and plays the effect that goes with it.
 * Refresh works the state out anew from the player's building and the lock; it runs when the lock
 * is set, when this building's resource is collected, and when called from outside.
 */
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>A building of the village scene that shows how full it is.</summary>
public sealed partial class WorldMapSceneNodeGeneratorView : WorldMapSceneNodeView
{
    private const string EmptyAnim = "Empty";
    private const string HalfFullAnim = "HalfFull";
    private const string FullAnim = "Full";

    private readonly BusConnections _connections = new();

    [Authored] private GameObject _empty;
    [Authored] private GameObject _partiallyFull;
    [Authored] private GameObject _full;

    [Authored, AnimationNeeds(States = [EmptyAnim, HalfFullAnim, FullAnim])]
    private AnimationPlayer _effect;

    /// <summary>
    /// Until SetLockedState says otherwise, Refresh hides all three drawings and the effect.
    /// </summary>
    private bool _isLocked = true;

    [Authored]
    public ResourceType Resource { get; set; }

    public override void SetLockedState(bool locked)
    {
        base.SetLockedState(locked);
        _isLocked = locked;

        // A drawing that is only made when its turn comes would leave a gap in the village for that time.
        Sprites.Prepare(GameObject);
        Refresh();
    }

    /// <summary>Follows what gathers in the building.</summary>
    public void Refresh()
    {
        var producer = ApplicationFacade.GetModel<PlayerModel>().Buildings.GetValueOrDefault((int)Resource);
        // Full is tested first. With a storage of 500, a production of 500 is full; 499 is half
        // full if collecting is allowed, else empty. A missing producer makes both comparisons
        // false and ends as empty.
        var state = _isLocked ? null
            : producer?.GetResourceProduction() >= BuildingUtil.GetGenerator(Resource)?.BuildingStorage ? FullAnim
            : producer?.ShouldAllowCollection() == true ? HalfFullAnim
            : EmptyAnim;
        _full.Active = state == FullAnim;
        _partiallyFull.Active = state == HalfFullAnim;
        _empty.Active = state == EmptyAnim;
        // During an upgrade the drawing stays and only the effect goes.
        _effect.GameObject.Active = state != null && producer?.IsUpgrading() != true;
        // Playing a clip that already runs is skipped, so repeated refreshes don't disturb it.
        if (_effect.GameObject.Active && !_effect.IsPlayingClip(state!))
        {
            _effect.Play(state!);
        }
    }

    protected override void OnCreated() =>
        _connections.Connect(ApplicationFacade.GetEventBus<ResourcesEventBus>().ResourceCollected, OnResourceCollected);

    protected override void OnDestroyed() => _connections.Dispose();

    private void OnResourceCollected(ResourceType resource, int amount)
    {
        if (resource == Resource)
        {
            Refresh();
        }
    }
}
