using Kelvar.Battle;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>What is in the loot bag, for the player who taps it.</summary>
public sealed partial class LootBagContentTooltipPanel : Component
{
    [Authored] private LootBagBlock _items;

    public void SetupContent(LootBagContent content) => _items.SetVisibleLoot(content);
}
