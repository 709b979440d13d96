/*
 * Shows one dragon on a card borrowed from the shared pool. The card belongs to this component
 * from Setup until Clear, which also runs on destruction.
 */
using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The members' dragon as a card, which is ticked once the player has been given it.</summary>
public sealed partial class VipDetailCardOffer : Component
{
    [Authored] private RectTransform _cardAnchor;

    private DragonCardUI? _card;

    public void Setup(DragonData dragon, bool isCollected)
    {
        // Setup runs again at each refresh; without this the former card would stay under the
        // anchor and never return to the pool.
        Clear();
        _card = ApplicationFacade.GetResource<DragonCardPool>().Get();
        _card.PlaceUnder(_cardAnchor);
        _card.ShowDragonBasics(dragon);
        _card.StarTiers.ShowWithMaxTier(dragon);
        _card.Checkmark.GameObject.Active = isCollected;
        _card.GetOrCreateInspector().ReadyInspection(dragon, isCollected ? DragonTooltips.Show : DragonTooltips.ShowMaxedWithCard);
    }

    public void Clear() => DragonCardPool.GiveBack(ref _card);

    protected override void OnDestroyed() => Clear();
}
