using Kelvar.Engine;
using Zodireru.Shop;

namespace Kelvar;

/// <summary>Cards of the shop inside a popup.</summary>
public sealed partial class NormalShopItemListComponentBlock : ComponentBlockBase
{
    [Authored] private ShopItemNormalUI _shopButtonTemplate;

    /// <param name="onChosen">Runs before the purchase begins.</param>
    public void Show(IEnumerable<OverridenOffer> offers, Action onChosen)
    {
        ResetState();
        Show();
        foreach (var offer in offers)
        {
            AddCard(offer, onChosen);
        }
    }

    public override void ResetState() => Transform.DestroyChildren();

    /// <summary>When a sale ends, the regular offer takes its place again.</summary>
    private ShopItemNormalUI AddCard(OverridenOffer offer, Action onChosen)
    {
        var card = _shopButtonTemplate.Instantiate(Transform);
        card.SetOffer(offer.Shown, ArtTemplateContext.Upsell, offer.DefaultOffer, whenOver: () =>
        {
            AddCard(offer with { NewSpecialOffer = null }, onChosen).Transform.SiblingIndex = card.Transform.SiblingIndex;
            card.Clear();
            card.GameObject.Destroy();
        });
        card.SetupBuyAction(offer.Shown, null, PurchaseEntryPoint.OutOfCurrency);
        card.BuyAction = onChosen + card.BuyAction;
        return card;
    }
}
