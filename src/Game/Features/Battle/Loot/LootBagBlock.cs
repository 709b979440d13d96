using Kelvar.Battle;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Lists what is in the loot bag, in a popup or a tooltip.</summary>
public sealed partial class LootBagBlock : ComponentBlockBase
{
    [Authored] private RectTransform _grid;
    [Authored] private RewardIconUI _rewardTemplate;
    [Authored] private GameObject _emptyText;

    /// <summary>What comes after is left out: it is the least.</summary>
    [Authored] private int _mostItems = 8;

    public bool IsEmpty => _emptyText.Active;

    public void SetVisibleLoot(LootBagContent content)
    {
        _grid.DestroyChildren();
        _emptyText.Active = content.Contents.Count == 0;
        _grid.GameObject.Active = content.Contents.Count > 0;
        foreach (var item in content.Contents.Take(_mostItems))
        {
            _rewardTemplate.Instantiate(_grid).SetupLootItem(item, showForBag: true);
        }
    }

    public override void ResetState() => SetVisibleLoot(LookIntoBag());

    /// <summary>Asks the bag of the running battle, which answers at once.</summary>
    public static LootBagContent LookIntoBag()
    {
        var found = new LootBagContent();
        if (ApplicationFacade.TryGetEventBus<Battle4EventBus>(out var eventBus))
        {
            eventBus.RespondLootBagContent.Connect(Take);
            eventBus.RequestLootBagContent.Invoke();
            eventBus.RespondLootBagContent.Disconnect(Take);
        }

        return found;

        void Take(LootBagContent content) => found = content;
    }
}
