using Kelvar.Data;
using Kelvar.Engine;
using Social;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>Shows what is in the meter's chest. The player takes it as it is, or pays to get it several times.</summary>
public sealed class DraftMeterUpsellHandler : PopupHandlerBase<GenericPopupView>
{
    private static readonly Color Gold = Color.Parse("#FFC233");

    public DraftMeterData DraftMeterData { get; set; } = new();

    public DraftMeterStateData DraftMeterState { get; set; } = new();

    public string? ChestId { get; set; }

    public Action? ClaimCallback { get; set; }

    public Action? UpsellCallback { get; set; }

    public override bool CanBackOut => true;

    public override void OnShow()
    {
        PopupView.Title.ShowWithLocalization(DraftMeterData.NameId!);
        PopupView.Title.SetRibbon(Sprites.Get("ui/ribbon_purple"));
        PopupView.DraftMeterContent.Show(DraftMeterData, DraftMeterState, ChestId);
        ButtonsComponentBlock.ButtonDefinition claim = new(() => Choose(ClaimCallback), "popup_draft_meter_claim_button", null, Swatches.Buttons.GetConfirmActive());
        if (ShopUtil.GetPriceTextRealCash(DraftMeterData.ExtraRewardProductId) is { Length: > 0 } price)
        {
            PopupView.DraftMeterButtons.ShowButtons(
                claim,
                new(() => Choose(UpsellCallback), null, price, Gold),
                Localization.Format("popup_draft_meter_multiplier", DraftMeterData.UpsellMultiplier));
        }
        else
        {
            PopupView.ConfirmationButton.ShowButton(claim);
        }

        PopupView.Close.Show();
        base.OnShow();
    }

    private void Choose(Action? callback)
    {
        if (!IsDismissed)
        {
            Close();
            callback?.Invoke();
        }
    }
}
