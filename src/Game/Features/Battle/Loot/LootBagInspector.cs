/*
 * Opens the bag's tooltip on a tap as well as on a hold, by passing the inspected content to the
 * tooltip bus.
 */
using Kelvar.Battle;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Lets the player look into the loot bag.</summary>
public sealed class LootBagInspector : TooltipInspector<LootBagContent>
{
    protected override bool TooltipOnClick => true;

    protected override bool TooltipOnHold => true;

    protected override void Inspect(LootBagContent data) => ApplicationFacade.GetEventBus<TooltipEventBus>().ShowLootBagContentTooltip.Invoke(data);
}
