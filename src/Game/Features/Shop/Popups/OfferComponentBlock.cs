/*
 * Puts an offer into a popup as a card or as the panel of a multi-offer, both made from templates
 * as children of this block. The Show for popups picks the form, wires the close button and
 * reports the view. The Show for interstitials finds the unseen item of the event first, then adds
 * the members of a multi-offer directly or hands a single offer to the other Show. Both begin with
 * a reset, so that nothing of the previous offer remains.
 */
using Kelvar.Engine;
using Social;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>An offer's banner or the panel of a multi-offer in a popup. In an interstitial only the members of a multi-offer stand here.</summary>
public sealed partial class OfferComponentBlock : ComponentBlockBase, IInterstitialElement
{
    [Authored] private SpecialOfferTemplates _specialOfferTemplates;
    [Authored] private ShopItemMultiPanelUI _multiOfferPanel;

    /// <param name="close">For the close button; without it there is none.</param>
    /// <param name="whenOver">What happens when the offer ends.</param>
    public void Show(IBannerableOffer offer, InterstitialItemModel? interstitialItemModel, PurchaseEntryPoint entryPoint, Action? close, Action whenOver)
    {
        ResetState();
        Show();
        var closeButton = offer is MultiOfferBannerableEvent multi ? ShowMultiOffer(multi, interstitialItemModel, entryPoint) : ShowOffer(offer, entryPoint, whenOver);
        // The button is switched on only when there is something to call, and a card may come
        // without one.
        if (close != null && closeButton != null)
        {
            closeButton.GameObject.Active = true;
            closeButton.Click.AddListener(close);
        }

        SendViewEvent(offer, entryPoint);
    }

    public void Show(InterstitialElementInfo info)
    {
        // Hides the block at the start, so an interstitial without an offer leaves it hidden.
        HideAndReset();
        // Gives null when no unseen item belongs to this event; the offer is shown all the same.
        var item = SocialManager.Instance.GetModel<InterstitialModel>().UnseenInterstitialItems.Find(item => item.InterstitialEvent == info.EventData);
        if (info.OptionalOffer is MultiOfferBannerableEvent multi)
        {
            Show();
            ShopItemMultiPanelUI.AddMembers(multi.Offer, Transform, _specialOfferTemplates, PurchaseEntryPoint.Popup, item);
        }
        else if (info.OptionalOffer is { } offer)
        {
            // No close action is passed, so no close button appears; the end of the offer is
            // passed on to the interstitial.
            Show(offer, item, PurchaseEntryPoint.Popup, null, info.OnEnd);
        }
    }

    public override void ResetState()
    {
        // Has to run before the children are destroyed, as it finds the cards among them; inactive
        // cards are cleared too.
        GetComponentsInChildren<ShopItemUI>(includeInactive: true).ForEach(static card => card.Clear());
        Transform.DestroyChildren();
    }

    /// <summary>
    /// The two lists belong together by position: the offer's id in one, its card type in the
    /// other. Here each holds one entry.
    /// </summary>
    private static void SendViewEvent(IBannerableOffer offer, PurchaseEntryPoint entryPoint) => ApplicationFacade.GetEventBus<AnalyticsEventBus>().InAppViews
        .Invoke(entryPoint, ListPool.GetCopy<string>([offer.Offer.Id!]), ListPool.GetCopy<string>([ShopItemUI.TypeOf(offer.Offer).ToString()]));

    private Button? ShowOffer(IBannerableOffer offer, PurchaseEntryPoint entryPoint, Action whenOver)
    {
        var card = _specialOfferTemplates.CreateCard(offer, Transform);
        card.SetOffer(offer, entryPoint, whenOver);
        // Done after SetOffer, so that whatever the card does with this button there, it ends up
        // hidden.
        card.InfoButton.GameObject.Active = false;
        return card.CloseButton;
    }

    private Button ShowMultiOffer(MultiOfferBannerableEvent multiOffer, InterstitialItemModel? interstitialItemModel, PurchaseEntryPoint entryPoint)
    {
        var panel = _multiOfferPanel.Instantiate(Transform);
        panel.SetOffer(multiOffer, entryPoint, _specialOfferTemplates, interstitialItemModel);
        return panel.CloseButton;
    }
}
