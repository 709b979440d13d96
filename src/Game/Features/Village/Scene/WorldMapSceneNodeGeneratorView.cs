using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>A building of the village scene that shows how full it is.</summary>
public sealed partial class WorldMapSceneNodeGeneratorView : WorldMapSceneNodeView
{
    private readonly BusConnections _connections = new();

    [Authored] private GameObject _empty;
    [Authored] private GameObject _partiallyFull;
    [Authored] private GameObject _full;

    private bool _locked = true;

    [Authored]
    public ResourceType Resource { get; set; }

    public override void SetLockedState(bool locked)
    {
        base.SetLockedState(locked);
        _locked = locked;
        Refresh();
    }

    /// <summary>Follows what gathers in the building.</summary>
    public void Refresh()
    {
        var producer = ApplicationFacade.GetModel<PlayerModel>().Buildings.GetValueOrDefault((int)Resource);
        var isFull = producer != null && producer.GetTimeUntilMaxProduction() <= 0 && producer.GetResourceProduction() > 0;
        var isPartial = !isFull && producer?.ShouldAllowCollection() == true;
        _full.Active = !_locked && isFull;
        _partiallyFull.Active = !_locked && isPartial;
        _empty.Active = !_locked && !isFull && !isPartial;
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
