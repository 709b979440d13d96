/*
 * Fills the members' popup with an invitation that depends on IsFreeTrial and on the
 * subscription's state. OnShow picks title, offers, banner and button text from these, and
 * GetJoinText also serves VipDetail.
 */
using Social;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>Invites the player to become a member, to come back, or to try it.</summary>
public sealed class VipSubscriptionOfferPopupHandler : QuestionPopupHandler<VipGenericPopupView>
{
    public bool IsFreeTrial { get; set; }

    /// <summary>What a member buys comes on top of the days that he still has.</summary>
    public static string GetJoinText() => Localization.Format(
        ApplicationFacade.GetModel<SubscriptionModel>().IsSubscribed() ? "vip_stay_button" : "global_vip_sub_btn",
        ShopUtil.GetPriceTextRealCash(SubscriptionModel.Config.SubscriptionPackage));

    public override void OnShow()
    {
        var model = ApplicationFacade.GetModel<SubscriptionModel>();
        var isNew = model.Data.State == SubscriptionData.Never;
        // The first match wins: trial, never a member, still a member, and last a former member.
        // The offers below make no difference between the last two.
        PopupView.ShowTitle(Localization.Get(IsFreeTrial ? "vip_trial_title" : isNew ? "global_vip_join_title" : model.IsSubscribed() ? "vip_stay_title" : "global_vip_resub_title"));
        PopupView.Legals.Active = PopupView.CloseButton.Active = true;
        PopupView.Offers.Show(IsFreeTrial ? VipDetailOffers.DisplayType.Trial : isNew ? VipDetailOffers.DisplayType.NeverSubscribed : VipDetailOffers.DisplayType.Resubscribe);
        if (IsFreeTrial)
        {
            PopupView.Message.ShowWithLocalization("vip_trial_terms");
        }

        // Without a decay in progress the time is 0; otherwise the milliseconds left are turned
        // into seconds.
        PopupView.WarningBanner.SetTime(
            model.IsDecayInProgress() ? model.GetDecayTimeLeft() * TimeModel.MsToSeconds : 0, TimerComponent.JustGo, Localization.Get("global_vip_save_progress"));
        PopupView.ShowConfirmButton(IsFreeTrial ? Localization.Get("vip_trial_button") : GetJoinText(), OnConfirm);
        base.OnShow();
    }
}
