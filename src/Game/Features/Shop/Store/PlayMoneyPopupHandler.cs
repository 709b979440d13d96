using Kelvar.Navigation;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Names a product, says that it costs no real money, and lets the player take or leave it.</summary>
public sealed class PlayMoneyPopupHandler : QuestionPopupHandler<GenericPopupView>
{
    /// <summary>Whether the player is deciding on a purchase.</summary>
    public static bool IsAsking => ApplicationFacade.GetModel<KelvarNavigationModel>().PopupStack.Any(static popup => popup.CurrentHandler is PlayMoneyPopupHandler);

    public string Goods { get; set; } = "";

    public string Price { get; set; } = "";

    /// <summary>Seconds until the product's sale ends; 0 for one that is always sold.</summary>
    public double SecondsLeft { get; set; }

    public override void OnShow()
    {
        PopupView.Title.ShowWithLocalization("store_title");
        PopupView.Message.Show($"<size=140%>{Goods}\n{Price}</size>");
        PopupView.InfoBox.InfoText.ShowWithLocalization("store_notice");
        PopupView.InfoBox.Show();
        if (SecondsLeft > 0)
        {
            PopupView.Timer.Show(SecondsLeft, () => Answer(() => Question.End(Hindrance.Refused)), Localization.Get("global_shop_offer_ends_timer_banner"));
        }

        PopupView.YesNoButtons.ShowButtons(
            new(OnConfirm, "store_confirm", ButtonColor: Swatches.Buttons.GetConfirmActive()),
            new(() => Close(), "global_cancel_btn"));
        base.OnShow();
    }
}
