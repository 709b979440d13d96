using Kelvar.Engine;
using Kelvar.Shop;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The badge of a sale of runes: how good it is, and how long it lasts.</summary>
public sealed partial class RunesPromoIconPanel : Component
{
    [Authored] private Label _promoPercText;
    [Authored] private TimerComponent _timer;

    /// <summary>Looks for the sale to show, and hides without one.</summary>
    public void RefreshIcon()
    {
        var shop = ApplicationFacade.GetModel<ShopModel>();
        var featured = shop.PlayerCanSeeARunePromo() ? shop.GetPromoRuneOffer() : null;
        _promoPercText.Text = featured != null && shop.GetOriginalOffer(featured) is { } original ? Bargain.Between(original, featured.Offer)?.Text ?? "" : "";
        var seconds = featured == null ? 0 : ShopUtil.GetSecondsLeft(featured);
        GameObject.Active = seconds > 0;
        _timer.SetTime(seconds, RefreshIcon);
    }

    public void GoToRunesSectionShop()
    {
        ShopView.OpenRuneShop(scrollToRunesSection: true);
        AnalyticsViewUtils.SendHudViewEvent(TrackingFeature.RuneShop, HudEntryPoint.RunesPromoHUD, ViewType.user_select);
    }
}
