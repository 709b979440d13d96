/*
 * Sets a pooled card up for one item; SetupLoot must run before StartSequence, whose call to
 * PlayDefaultAnim reads the stored item to choose the rare animation.
 */
using Kelvar.Engine;

namespace Kelvar;

/// <summary>A piece of loot on its way to the bag.</summary>
public sealed partial class LootResourceCollect : BattleResourceCollect
{
    [Authored] private RewardIconUI _reward;

    private LootItem _lootItem = null!;

    public void SetupLoot(LootItem item)
    {
        _lootItem = item;
        _reward.SetupLootItem(item, showForBag: false);
        if (item.LootType == LootItemType.Trust)
        {
            HideAmountText();
        }
        else
        {
            // A resource shows its amount, so 50 reads +50; other loot counts as one piece, +1.
            SetAmountText(item.LootType == LootItemType.Resource ? item.ResourcePair!.Amount : 1);
        }
    }

    protected override void PlayDefaultAnim()
    {
        if (_lootItem.IsRare)
        {
            PlayAnim("RareDrop");
        }
        else
        {
            base.PlayDefaultAnim();
        }
    }
}
