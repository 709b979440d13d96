/*
 * Fills the generic popup with the trust boost's texts, image and countdown, then lets the base
 * class show it.
 */
using Kelvar.Data;
using Kelvar.Shop;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>Tells that a draw brings more trust for a while.</summary>
public sealed class TrustBoostPopupHandler : PopupHandlerBase<GenericPopupView>
{
    /// <summary>
    /// Has to be set before the popup is shown, since OnShow reads the end of the boost from it.
    /// </summary>
    public IGacha Gacha { get; set; } = null!;

    public override bool CanBackOut => true;

    public override void OnShow()
    {
        PopupView.Title.ShowWithLocalization("popup_trust_bonus_boost_title");
        PopupView.TrustBoostBanner.Show(ShopUtil.GetTrustBoostEndTimestampMilliseconds(Gacha));
        PopupView.TrustBoostImage.Show();
        PopupView.Message.ShowWithLocalization("popup_trust_bonus_boost_message");
        PopupView.ConfirmationButton.ShowButton(new(() => Close(), "global_ok", null, null));
        base.OnShow();
    }
}
