using Kelvar.Data;
using Kelvar.Engine;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>A card as wide as the shop: the door to the offer wall.</summary>
public sealed partial class ShopItemWideUI : ShopItemUI
{
    [Authored] private Label _titleField;
    [Authored] private Picture _image;
    [Authored] private Label _offerCostField;

    public void SetOffer(Offer offer)
    {
        Offer = offer;
        _titleField.Text = ShopUtil.GetSpecialOfferTitle(offer);
        _image.Art = AssetDatabase.ShopImages.GetImage(offer.Art ?? "")?.LoadSync() ?? _image.Art;
        _offerCostField.Text = offer.IsOfferwall ? Localization.Get("market_tapjoy_free_runes") : ShopUtil.GetPriceText(offer);
        if (offer.IsOfferwall)
        {
            ApplicationFacade.GetManager<TapjoyManager>().PreloadPlacement(offer.Rewards!);
        }
    }

    public override void OnButtonPressed()
    {
        if (Offer is { IsOfferwall: true } && ApplicationFacade.GetManager<IdfaManager>().ShouldIDFAPrepromptTriggerForVideo())
        {
            new PrePromptIdfaPopupHandler().StartIDFAFlowWithCallback(BuyAction);
        }
        else
        {
            base.OnButtonPressed();
        }
    }
}
