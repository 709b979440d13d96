using Kelvar.Core;
using Kelvar.Navigation;
using Kelvar.Shop;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>Shows one offer outside the shop. It closes when the player wants it.</summary>
public sealed class NewOfferPopupHandler : PopupHandlerBase<OfferGenericPopupView>
{
    private readonly BusConnections _connections = new();
    private IBannerableOffer? _offer;
    private bool _bought;

    public string OfferId { get; set; } = "";

    public PurchaseEntryPoint PurchaseEntryPoint { get; set; } = PurchaseEntryPoint.Popup;

    /// <summary>Hears whether the player has gone for the offer.</summary>
    public Action<bool>? CloseCallback { get; set; }

    public override bool CanBackOut => !ShopModel.IsFlash(_offer);

    private static ShopEventBus Events => ApplicationFacade.GetEventBus<ShopEventBus>();

    /// <summary>Shows an offer that has come up. Bought or not, <see cref="ShopEventBus.MoveSequence"/> follows.</summary>
    public static void ShowInSequence(IBannerableOffer offer)
    {
        ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<NewOfferPopupHandler>(out var popup);
        popup.OfferId = offer.Offer.Id!;
        popup.PurchaseEntryPoint = offer is DynamicBannerableOffer ? PurchaseEntryPoint.LevelUpOffer : PurchaseEntryPoint.Popup;
        popup.CloseCallback = static bought =>
        {
            if (!bought)
            {
                Events.MoveSequence.Invoke();
            }
        };
    }

    /// <summary>An offer that has ended meanwhile leaves nothing to show.</summary>
    public override void OnShow()
    {
        _offer = ShopUtil.GetBannerableOffer(OfferId);
        if (_offer == null)
        {
            Close();
            return;
        }

        PopupView.Offer.Show(_offer, null, PurchaseEntryPoint, () => Close(), whenOver: () => Close());
        _connections.Connect(Events.BuyOffer, SetBought);
        Events.RegisterSeenOffer.Invoke(OfferId);
        base.OnShow();
    }

    public override void OnClose()
    {
        _connections.Dispose();
        CloseCallback?.Invoke(_bought);
    }

    private void SetBought(string offerId, string? parentOfferId, bool realCash, PurchaseEntryPoint entryPoint)
    {
        if (offerId == OfferId || parentOfferId == OfferId)
        {
            _bought = true;
            Close();
        }
    }
}
