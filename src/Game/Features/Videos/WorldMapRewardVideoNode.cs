using Kelvar.Core;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The place of the films on the home screen. It is there only while they are switched on.</summary>
public sealed partial class WorldMapRewardVideoNode : Component
{
    private readonly BusConnections _connections = new();

    [Authored] private RewardVideoCollectionIcon _icon;

    public void Tap() => _icon.HandleTap();

    public void UpdateVisuals()
    {
        if (GameObject.Active = ApplicationFacade.GetModel<RewardVideoModel>().IsFeatureAvailable())
        {
            _icon.UpdateVisuals();
        }
    }

    public void ConnectEvents() => _connections.Connect(ApplicationFacade.GetEventBus<RewardVideoEventBus>().OnVideoAvailabilityChanged, _ => UpdateVisuals());

    public void DisconnectEvents() => _connections.Dispose();
}
