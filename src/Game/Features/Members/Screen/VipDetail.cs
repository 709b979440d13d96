/*
 * Fills the members' screen from the subscription model. Setup can be repeated at will: VipView
 * calls it on entering, on focus and on each update event, and the two timers raise UpdateVipView
 * when they run out, which leads back to it. Clear gives up the cards of the offers.
 */
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Where a member stands: the level and the way to the next, the daily runes, the benefits, and how long it all lasts.</summary>
public sealed partial class VipDetail : Component
{
    [Authored] private Label _currentLevelText;
    [Authored] private VipStepBar _progress;
    [Authored] private Label _productionText;
    [Authored] private TimerComponent _nextCollectTimer;
    [Authored] private VipDetailOffers _offers;
    [Authored] private GameObject _buttonZone;
    [Authored] private Label _buttonText;
    [Authored] private TimerComponent _warningBanner;

    private static SubscriptionEventBus Events => ApplicationFacade.GetEventBus<SubscriptionEventBus>();

    public void Setup()
    {
        var model = ApplicationFacade.GetModel<SubscriptionModel>();
        var (data, level) = (model.Data, model.Data.SubscriptionLevel);
        var isTop = OrvaneConfig.IsAtMaxDailyRunesLevel(level);
        // At the top there is no next level whose runes could be looked up.
        var next = isTop ? "" : $" <sprite=9> <color=#EFF658>{OrvaneConfig.GetDailyRunesForSubscriptionLevel(level + 1)}</color>";
        (_currentLevelText.Text, _productionText.Text) = ($"{level}", Localization.Format("vip_runes_a_day", $"<sprite=1>{OrvaneConfig.GetDailyRunesForSubscriptionLevel(level)}{next}"));
        // A requirement of 0 makes the bar full, with MAX as its text.
        _progress.Show(data.CollectCount, isTop ? 0 : OrvaneConfig.GetCollectRequiredToLevelUpSubscription(level));
        _offers.Setup(VipDetailOffers.DisplayType.Subscribed);
        _buttonZone.Active = !data.WillRenew;
        _buttonText.Text = VipSubscriptionOfferPopupHandler.GetJoinText();

        // A current member sees the end of his paid days, a former one the end of the decay.
        var end = model.IsSubscribed() ? data.ExpirationTimestamp : data.DecayEndTimestamp;
        // A membership that renews itself has no end to warn of, hence 0. Otherwise it is
        // milliseconds by the server's clock, which may be negative once the end has passed.
        var left = data.WillRenew ? 0 : end - ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp;
        _warningBanner.SetTime(left * TimeModel.MsToSeconds, Events.UpdateVipView.Invoke, Localization.Get(model.IsSubscribed() ? "vip_ends_in" : "global_vip_save_progress"));
        // Counts only if the player will still be a member when the next gift is due.
        _nextCollectTimer.SetTime(model.IsSubscribed() && model.IsMemberAtNextCollect() ? model.GetTimeToNextCollect() * TimeModel.MsToSeconds : 0, Events.UpdateVipView.Invoke, Localization.Get("vip_next_gift") + " {0}");
    }

    public void Clear() => _offers.Clear();

    public void BuySubscription() => Events.ShowSubscriptionPopup.Invoke(SubscriptionPurchaseEntryPoint.RuvadaVevu, Events.UpdateVipView.Invoke);
}
