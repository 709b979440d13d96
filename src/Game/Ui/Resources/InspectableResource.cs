using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Shows the tooltip of a resource where that resource is seen.</summary>
public partial class InspectableResource : Component
{
    private bool _uiIsLocked;

    [Authored]
    public ResourceType ResourceType { get; set; } = ResourceType.Invalid;

    private readonly BusConnections _connections = new();

    /// <summary>Whether the tooltip tells how much the player can store.</summary>
    [Authored]
    public bool ShowCapacity { get; set; }

    private static DraftBoxEventBus DraftBox => ApplicationFacade.GetEventBus<DraftBoxEventBus>();

    public virtual void OnResourceInspected()
    {
        if (!_uiIsLocked)
        {
            ApplicationFacade.GetEventBus<TooltipEventBus>().ShowResourceTooltip.Invoke(ResourceType, ShowCapacity);
        }
    }

    public void Clear() => (ResourceType, ShowCapacity) = (ResourceType.Invalid, false);

    protected override void OnCreated()
    {
        GameObject.GetOrAddComponent<ResourceInspector>().ReadyInspection(OnResourceInspected);
        _connections.Connect(DraftBox.SetUiLocked, OnSetUiLocked);
    }

    protected override void OnDestroyed() => _connections.Dispose();

    private void OnSetUiLocked(bool isLocked) => _uiIsLocked = isLocked;
}
