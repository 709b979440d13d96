/*
 * Shows a single offer in a popup and treats its purchase as the answer yes. OnShow looks the
 * offer up by OfferId, so the id and the entry point must be set by then, and it starts to listen
 * for purchases; OnClose stops that. The offer found is kept, because it decides whether the
 * player may back out.
 */
using Kelvar.Core;
using Kelvar.Navigation;
using Kelvar.Shop;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>Shows one offer outside the shop, and asks whether the player wants it.</summary>
public sealed class NewOfferPopupHandler : QuestionPopupHandler<OfferGenericPopupView>
{
    private readonly BusConnections _connections = new();
    private IBannerableOffer? _offer;

    public string OfferId { get; set; } = "";

    public PurchaseEntryPoint PurchaseEntryPoint { get; set; } = PurchaseEntryPoint.Popup;

    /// <summary>
    /// Asked anew at each reading, as the offer is known only after OnShow. A flash offer shuts out
    /// both the way back and the tap beside.
    /// </summary>
    public override bool CanBackOut => !ShopModel.IsFlash(_offer);

    /// <summary>The shop has it too.</summary>
    public override bool ClosesByTapBeside => CanBackOut;

    private static ShopEventBus Events => ApplicationFacade.GetEventBus<ShopEventBus>();

    /// <summary>Shows an offer that has come up. Bought or not, <see cref="ShopEventBus.MoveSequence"/> follows.</summary>
    public static void ShowInSequence(IBannerableOffer offer)
    {
        ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<NewOfferPopupHandler>(out var popup);
        popup.OfferId = offer.Offer.Id!;
        popup.PurchaseEntryPoint = offer is DynamicBannerableOffer ? PurchaseEntryPoint.LevelUpOffer : PurchaseEntryPoint.Popup;
        popup.Question.Otherwise(Events.MoveSequence.Invoke);
    }

    /// <summary>An offer that has ended meanwhile leaves nothing to show.</summary>
    public override void OnShow()
    {
        _offer = ShopUtil.GetBannerableOffer(OfferId);
        if (_offer == null)
        {
            // Leaves before anything is connected or registered, so an offer that is gone doesn't
            // count as seen.
            Close();
            return;
        }

        PopupView.Offer.Show(_offer, null, PurchaseEntryPoint, () => Close(), whenOver: () => Close());
        PopupView.PlayMoneyNote.Active = ShopUtil.IsSoldForMoney(_offer.Offer);
        _connections.Connect(Events.BuyOffer, SetBought);
        Events.RegisterSeenOffer.Invoke(OfferId);
        base.OnShow();
    }

    public override void OnClose()
    {
        // Without this a purchase made later in the shop would still confirm a popup that is
        // closed.
        _connections.Dispose();
        base.OnClose();
    }

    private void SetBought(string offerId, string? parentOfferId, bool realCash, PurchaseEntryPoint entryPoint)
    {
        // Buying one member of a multi-offer counts too, since the panel is the member's parent.
        // Purchases of other offers pass by.
        if (offerId == OfferId || parentOfferId == OfferId)
        {
            OnConfirm();
        }
    }
}
