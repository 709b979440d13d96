using Social;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>Names a product and its price, says that the money isn't real, and lets the player pay or leave.</summary>
public sealed class PlayMoneyPopupHandler : PopupHandlerBase<GenericPopupView>
{
    private bool _agrees;

    public string TitleKey { get; set; } = "";

    public string Price { get; set; } = "";

    /// <summary>Hears whether the player pays, when the popup is gone.</summary>
    public Action<bool>? Answered { get; set; }

    public override bool CanBackOut => true;

    public override void OnShow()
    {
        PopupView.Title.ShowWithLocalization("store_title");
        PopupView.Message.Show($"<size=140%>{Localization.Get(TitleKey)}\n{Price}</size>");
        PopupView.InfoBox.InfoText.ShowWithLocalization("store_notice");
        PopupView.InfoBox.Show();
        PopupView.YesNoButtons.ShowButtons(
            new(Pay, ButtonText: Localization.Format("store_confirm", Price), ButtonColor: Swatches.Buttons.GetConfirmActive()),
            new(() => Close(), "global_cancel_btn"));
        base.OnShow();
    }

    public override void OnClose() => Answered?.Invoke(_agrees);

    private void Pay()
    {
        _agrees = true;
        Close();
    }
}
