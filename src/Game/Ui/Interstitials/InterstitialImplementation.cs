/*
 * Carries out what a press on an interstitial asks for, and opens and closes the popup that shows
 * interstitials. TriggerInterstitialAction first validates the item and then branches on the type
 * of its event. Special offers go through BuySpecialOffer to BuyOffer, which hands the shop two
 * callbacks: one closes the popup, the other may bring it back through Reopen. The popup's state
 * isn't kept here but in the shared InterstitialModel, whose list of unseen items BuyOffer
 * shortens.
 */
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Navigation;
using Kelvar.Shop;
using OmbrelNet.Authentication;
using OmbrelNet.Framework;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>What the buttons of interstitials do.</summary>
public sealed class InterstitialImplementation : IInterstitial
{
    private static InterstitialModel Model => SocialManager.Instance.GetModel<InterstitialModel>();

    public bool IsGachaValid(string interstitialEventGachaId) => ApplicationFacade.GetModel<ShopModel>().GachaExist(interstitialEventGachaId);

    public bool IsSpecialOfferValid(string interstitialEventOfferId) => ShopUtil.IsOfferVisible(interstitialEventOfferId);

    public void TriggerInterstitialAction(InterstitialItemModel interstitialItem)
    {
        // An item that fails validation gets the expired message and nothing else: no action runs,
        // and the popup isn't closed from here.
        if (!interstitialItem.ValidateWithBrimlo())
        {
            ShowExpired();
            return;
        }

        // A type without a case does nothing. Gacha and shop section close the popup before they
        // move on, while a special offer leaves the closing to the purchase.
        switch (interstitialItem.InterstitialEvent.Type)
        {
            case InterstitialEventType.Gacha:
                CloseInterstitial();
                ShopGachaView.GoToGachaView(ApplicationFacade.GetModel<ShopModel>().GetGachaById(interstitialItem.InterstitialEvent.Interstitial?.FeatureId));
                break;
            case InterstitialEventType.SpecialOffer:
                BuySpecialOffer(interstitialItem);
                break;
            case InterstitialEventType.ShopSection:
                CloseInterstitial();
                ShopView.OpenRuneShop(scrollToRunesSection: true);
                break;
            case InterstitialEventType.News:
                // Set before the event is raised, so that a listener that runs during Invoke
                // already finds it true.
                SocialManager.Instance.GetModel<MessageCenterModel>().OpenNewsOverride = true;
                SocialManager.Instance.GetEventBus<MessageCenterViewEventBus>().ShowMessageCenterView.Invoke();
                break;
            case InterstitialEventType.Quest:
                MessageTargets.OpenQuest();
                break;
            case InterstitialEventType.Breedery:
                MessageTargets.OpenBreedery();
                break;
            case InterstitialEventType.OpenUrl:
                OpenUrl(interstitialItem);
                break;
            case InterstitialEventType.Facebook:
                ApplicationFacade.GetEventBus<LoginEventBus>().AddCredential.Invoke(ApplicationFacade.GetService<Facebook>()!);
                break;
        }
    }

    /// <summary>The popup closes once the offer is paid, and comes back after its rewards if something is still due.</summary>
    public static void BuyOffer(InterstitialItemModel interstitialItem, bool canBuyAgain, bool isHardcash, string offerId, string? parentOfferId)
    {
        // Must come before the count below is read: if this was the last unseen item, the list is
        // now empty and the popup has no reason to come back.
        if (!canBuyAgain)
        {
            Model.UnseenInterstitialItems.Remove(interstitialItem);
        }

        // The parameters are taken now, while the view is still there, because the popup will be
        // closed by the time this runs. Without a view, parameters or unseen items it stays null.
        // An offer that can be bought again gets the focus once more; otherwise none is focused.
        Action? reopen = Model is { UnseenInterstitialItems.Count: > 0, View.Parameters: { } parameters }
            ? () => Reopen(parameters with { FocusedInterstitial = canBuyAgain ? interstitialItem : null })
            : null;
        ApplicationFacade.GetEventBus<ShopEventBus>().BuyInterstitialOffer.Invoke(new(offerId, parentOfferId, isHardcash, CloseInterstitial, reopen));
    }

    /// <summary>
    /// Does nothing when no popup is open, so it can be called without asking first.
    /// </summary>
    public static void CloseInterstitial() => Model.View?.CurrentHandler?.Close();

    public static void ShowInterstitial(InterstitialParameters parameters)
    {
        ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<InterstitialPopupHandler>(out var popup);
        popup.Initialize(parameters);
    }

    public static void OpenUrl(InterstitialItemModel interstitialItem)
    {
        // The event must have its Interstitial here: the ! checks nothing, and reading FeatureId
        // from null would throw.
        var shown = interstitialItem.InterstitialEvent.Interstitial!;
        MessageTargets.OpenUrl(shown.FeatureId, shown.InGameBrowser, shown.ContainsAudio);
    }

    /// <summary>Nothing fetches other interstitials while these are shown.</summary>
    private static void Reopen(InterstitialParameters parameters) => ScreenGate.Offer(() =>
    {
        // Set inside the callback and ahead of the popup, so that the flag goes up only when the
        // popup is really about to be shown.
        SocialManager.Instance.GetModel<MessageCenterModel>().MessageCenterDisplayed = true;
        ShowInterstitial(parameters);
    });

    internal static void ShowExpired() => ApplicationFacade.GetResource<ErrorPopupPool>().Show(ErrorType.InterstitialExpired);

    private static void BuySpecialOffer(InterstitialItemModel item)
    {
        // An offer that can't be found or isn't visible ends the press without a message, and the
        // popup stays as it is.
        if (ShopUtil.GetBannerableOffer(item.InterstitialEvent.FeatureId) is { Offer: var offer } banner && ShopUtil.IsOfferVisible(banner))
        {
            // The count is read before this purchase takes its share, hence more than 1: with 2
            // remaining one is left afterwards, with 1 remaining none is.
            var canBuyAgain = !offer.HasPurchaseLimit || ShopUtil.GetRemainingPurchaseCount(offer) > 1;
            BuyOffer(item, canBuyAgain, offer.Price?.Currency == Currency.RealCash, offer.Id!, null);
        }
    }
}
