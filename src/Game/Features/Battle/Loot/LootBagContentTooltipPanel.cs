using Kelvar.Battle;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>What is in the loot bag, for the player who taps it.</summary>
public sealed partial class LootBagContentTooltipPanel : ToolTipPanel<LootBagContent>
{
    [Authored] private LootBagBlock _items;

    protected override List<ComponentBlockBase> InitializeComponentBlocks() => [_items];

    protected override IEnumerable<GameObject> SetupContent(LootBagContent content)
    {
        _items.SetVisibleLoot(content);
        _items.Show();
        return [];
    }
}
