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

    /// <summary>How much the player needs where it is asked for. Scales that he lacks can't be bought, so that the way to them is shown instead.</summary>
    public int Needed { get; set; }

    /// <summary>Whether a scale stands for those of all colours.</summary>
    public bool IsOfAnyColour { get; set; }

    /// <summary>Whose hearts it stands for, if it is no resource.</summary>
    public DragonData? HeartsOf { get; set; }

    public virtual void OnResourceInspected()
    {
        if (HeartsOf is { } kind)
        {
            DragonTooltips.ShowHearts(kind);
        }
        else if (ResourceType.IsScale() && ApplicationFacade.GetModel<PlayerModel>().GetResourceAmount(ResourceType) < Needed)
        {
            Spend.Some(ResourceType, Needed);
        }
        else if (!ApplicationFacade.GetEventBus<DraftBoxEventBus>().SetUiLocked.IsHeld && !(ShowCapacity && FullStore.Use(ResourceType)))
        {
            ApplicationFacade.GetEventBus<TooltipEventBus>().ShowResourceTooltip.Invoke(ResourceType, ShowCapacity || (ResourceType.IsScale() && !IsOfAnyColour));
        }
    }

    public void Clear() => (ResourceType, ShowCapacity, Needed, IsOfAnyColour, HeartsOf) = (ResourceType.Invalid, false, 0, false, null);

    protected override void OnCreated() => GameObject.GetOrAddComponent<ResourceInspector>().ReadyInspection(OnResourceInspected);
}
