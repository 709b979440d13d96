/*
 * Explains the trust bonus and names the dragons it concerns, which OnShow gathers from the shop's
 * rewards and puts into the message before the base class finishes showing the popup.
 */
using Kelvar.Shop;
using Social;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>Explains a trust event. Its opener has the shop work out the trust rewards first.</summary>
public sealed class TrustEventPopupHandler : PopupHandlerBase<GenericPopupView>
{
    public override bool CanBackOut => true;

    public override void OnShow()
    {
        PopupView.Title.ShowWithLocalization("popup_trust_bonus_title");
        // A dragon listed under several rarities is named once. With no rewards the list in the
        // message is empty.
        var legends = ApplicationFacade.GetModel<ShopModel>().TrustRewardsByRarity.Values.SelectMany(static trusts => trusts.Keys).Distinct();
        PopupView.Message.Show(Localization.Format("popup_trust_bonus_message", string.Join(", ", legends.Select(LocalizationUtils.GetDragonName))));
        PopupView.TrustBoost.Show();
        PopupView.Close.Show();
        base.OnShow();
    }
}
