/*
 * Shows the featured offer on the home screen and opens it on a tap. RefreshIcon chooses the
 * offer, keeps it in _featured and gives itself to the timer as the callback. GoToOffer reads the
 * same field, so it opens the offer that was last shown and doesn't ask the shop again.
 */
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Navigation;
using Kelvar.Shop;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The home screen's button for the featured offer, with the time that it has left.</summary>
public sealed partial class ShopIconPanel : Component
{
    [Authored] private Picture _icon;
    [Authored] private Sprite _generic;
    [Authored] private TimerComponent _timer;

    private IBannerableOffer? _featured;

    /// <summary>Looks for the offer to show, and hides without one.</summary>
    public void RefreshIcon()
    {
        _featured = ApplicationFacade.GetModel<TutorialsModel>().IsInBasicTutorial() ? null : ApplicationFacade.GetModel<ShopModel>().GetFeaturedOffer();
        var seconds = _featured == null ? 0 : ShopUtil.GetSecondsLeft(_featured);
        // Having no offer counts as 0 seconds, so this one test hides the panel for a missing
        // offer and for one that is over.
        GameObject.Active = seconds > 0;
        _timer.SetTime(seconds, RefreshIcon);
        var offer = _featured?.Offer;
        // Without an offer the comparison is false and the generic sprite is used. A Custom offer
        // starts with that sprite too, before its own picture is asked for.
        _icon.Art = offer?.FeatureType == FeatureType.Resource ? AssetDatabase.ResourceIcons.GetIcon(offer.ResourceType)?.Icon : _generic;
        if (offer?.FeatureType == FeatureType.Custom)
        {
            BannerArt.Load(offer.IconImage, _icon, GameObject);
        }
    }

    public void GoToOffer()
    {
        AnalyticsViewUtils.SendHudViewEvent(TrackingFeature.Offers, HudEntryPoint.OffersHUD, ViewType.Default);
        // An interstitial for this offer goes first, and the popup is only opened when there is
        // none.
        if (_featured?.Offer.Id is { } offerId && SocialManager.Instance.GetManager<MessageCenterManager>().OpenInterstitialIfExist(offerId))
        {
            return;
        }

        ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<NewOfferPopupHandler>(out var popup);
        (popup.OfferId, popup.PurchaseEntryPoint) = (_featured?.Offer.Id ?? "", PurchaseEntryPoint.Offers);
    }
}
