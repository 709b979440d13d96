using Kelvar.Engine;
using Kelvar.Shop;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The badge of a sale of runes: how good it is, and how long it lasts.</summary>
public sealed partial class RunesPromoIconPanel : Component, IHasTimer
{
    [Authored] private Label _promoPercText;
    [Authored] private Label _timerText;

    private IBannerableOffer? _featured;

    /// <summary>Looks for the sale to show, and hides without one.</summary>
    public void RefreshIcon()
    {
        var shop = ApplicationFacade.GetModel<ShopModel>();
        _featured = shop.PlayerCanSeeARunePromo() ? shop.GetPromoRuneOffer() : null;
        _promoPercText.Text = _featured != null && shop.GetOriginalOffer(_featured) is { } original ? Bargain.Between(original, _featured.Offer)?.Text ?? "" : "";
        UpdateTimerTextFromRunePromoOffer();
    }

    /// <returns>Whether a sale is on.</returns>
    public bool UpdateTimerTextFromRunePromoOffer() => GameObject.Active = _featured != null && OfferTimerUtil.UpdateOfferTimer(_featured, this);

    public void SetTimerText(string text) => _timerText.Text = text;

    public void GoToRunesSectionShop()
    {
        ShopView.OpenRuneShop(scrollToRunesSection: true);
        AnalyticsViewUtils.SendHudViewEvent(TrackingFeature.RuneShop, HudEntryPoint.RunesPromoHUD, ViewType.user_select);
    }
}
