using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Shows the tooltip of a resource where that resource is seen.</summary>
public partial class InspectableResource : Component
{
    [Authored]
    public ResourceType ResourceType { get; set; } = ResourceType.Invalid;

    /// <summary>Whether the tooltip tells how much the player can store.</summary>
    [Authored]
    public bool ShowCapacity { get; set; }

    public virtual void OnResourceInspected()
    {
        if (!ApplicationFacade.GetEventBus<DraftBoxEventBus>().SetUiLocked.IsHeld)
        {
            ApplicationFacade.GetEventBus<TooltipEventBus>().ShowResourceTooltip.Invoke(ResourceType, ShowCapacity);
        }
    }

    public void Clear() => (ResourceType, ShowCapacity) = (ResourceType.Invalid, false);

    protected override void OnCreated() => GameObject.GetOrAddComponent<ResourceInspector>().ReadyInspection(OnResourceInspected);
}
