/*
 * Shows a wide shop card, and for an offer wall also the wait until the next gift. SetOffer
 * connects the card to the shop's bus, and ShowWait then runs on each message and whenever the
 * timer ends. BuyAction comes from outside.
 */
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Shop;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>A card as wide as the shop: the door to the offer wall.</summary>
public sealed partial class ShopItemWideUI : ShopItemUI
{
    [Authored] private Label _titleField;
    [Authored] private Picture _image;
    [Authored] private Label _offerCostField;
    [Authored] private GameObject _door;

    /// <summary>Stands in the door's place until the next gift.</summary>
    [Authored] private TimerComponent _waiting;

    private readonly BusConnections _connections = new();

    public void SetOffer(Offer offer)
    {
        Offer = offer;
        _titleField.Text = ShopUtil.GetSpecialOfferTitle(offer);
        // Keeps the picture already there when none is found for the art.
        _image.Art = AssetDatabase.ShopImages.GetImage(offer.Art ?? "")?.LoadSync() ?? _image.Art;
        _offerCostField.Text = offer.IsOfferwall ? Localization.Get("market_tapjoy_free_runes") : ShopUtil.GetPriceText(offer);
        if (offer.IsOfferwall)
        {
            _connections.Connect(ApplicationFacade.GetEventBus<ShopEventBus>().NextGiftTold, ShowWait);
            // Called once by hand, since the connection only brings later news.
            ShowWait();
            ApplicationFacade.GetManager<TapjoyManager>().PreloadPlacement(offer.Rewards!);
        }
    }

    public override void OnButtonPressed()
    {
        if (Offer is { IsOfferwall: true } && ApplicationFacade.GetManager<IdfaManager>().ShouldIDFAPrepromptTriggerForVideo())
        {
            // The purchase is handed over as the callback, so the base press is skipped.
            new PrePromptIdfaPopupHandler().StartIDFAFlowWithCallback(BuyAction);
        }
        else
        {
            base.OnButtonPressed();
        }
    }

    /// <summary>
    /// Ends the bus connection, which would otherwise call ShowWait on a destroyed card.
    /// </summary>
    protected override void OnDestroyed() => _connections.Dispose();

    private void ShowWait()
    {
        var left = ApplicationFacade.GetModel<ShopModel>().SecondsUntilGift;
        _door.Active = left <= 0;
        _waiting.SetTime(left, ShowWait);
    }
}
