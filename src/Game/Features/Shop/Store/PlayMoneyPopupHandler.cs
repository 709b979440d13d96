using OmbrelNet.Store;
using Social;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>Names a product and its price, says that the money isn't real, and lets the player pay or leave.</summary>
public sealed class PlayMoneyPopupHandler : PopupHandlerBase<GenericPopupView>
{
    private PurchaseErrorReason? _obstacle = PurchaseErrorReason.UserCancelled;

    public string TitleKey { get; set; } = "";

    public string Price { get; set; } = "";

    /// <summary>Seconds until the product's sale ends; 0 for one that is always sold.</summary>
    public double SecondsLeft { get; set; }

    /// <summary>Hears why the player doesn't pay, or none when he does. The popup is gone by then.</summary>
    public Action<PurchaseErrorReason?>? Answered { get; set; }

    public override bool CanBackOut => true;

    public override void OnShow()
    {
        PopupView.Title.ShowWithLocalization("store_title");
        PopupView.Message.Show($"<size=140%>{Localization.Get(TitleKey)}\n{Price}</size>");
        PopupView.InfoBox.InfoText.ShowWithLocalization("store_notice");
        PopupView.InfoBox.Show();
        if (SecondsLeft > 0)
        {
            PopupView.Timer.Show(SecondsLeft, () => Answer(PurchaseErrorReason.ProductUnavailable), Localization.Get("global_shop_offer_ends_timer_banner"));
        }

        PopupView.YesNoButtons.ShowButtons(
            new(() => Answer(null), ButtonText: Localization.Format("store_confirm", Price), ButtonColor: Swatches.Buttons.GetConfirmActive()),
            new(() => Close(), "global_cancel_btn"));
        base.OnShow();
    }

    public override void OnClose() => Answered?.Invoke(_obstacle);

    private void Answer(PurchaseErrorReason? obstacle)
    {
        _obstacle = obstacle;
        Close();
    }
}
