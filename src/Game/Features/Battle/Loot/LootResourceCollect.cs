using System.Numerics;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>A piece of loot on its way to the bag.</summary>
public sealed partial class LootResourceCollect : BattleResourceCollect
{
    [Authored] private RewardIconUI _reward;

    public void SetupLoot(LootItem item, Vector3 destination, Action<BattleResourceCollect> poolCallback)
    {
        _reward.SetupLootItem(item, showForBag: false);
        var amount = item.LootType switch
        {
            LootItemType.Trust => "",
            LootItemType.Resource => $"+{item.ResourcePair!.Amount}",
            _ => "+1",
        };
        StartSequence(amount, destination, poolCallback, item.IsRare ? "RareDrop" : "Default");
    }
}
