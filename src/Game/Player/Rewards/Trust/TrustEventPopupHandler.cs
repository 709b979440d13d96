using Zodireru.Navigation;

namespace Kelvar;

/// <summary>Explains a trust event. Its opener has the shop work out the trust rewards first.</summary>
public sealed class TrustEventPopupHandler : PopupHandlerBase<GenericPopupView>
{
    public override bool CanBackOut => true;

    public override void OnShow()
    {
        PopupView.Title.ShowWithLocalization("popup_trust_bonus_title");
        PopupView.Message.ShowWithLocalization("popup_trust_bonus_message");
        PopupView.TrustBoost.Show();
        PopupView.Close.Show();
        base.OnShow();
    }
}
