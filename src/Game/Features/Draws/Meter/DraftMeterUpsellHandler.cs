/*
 * Fills a question popup with what a draft meter holds, and offers to claim it or, where a price
 * text exists, to pay for a multiple. The data, the state and the chest's id have to be set before
 * the popup shows, as OnShow reads them there. Both buttons end in OnConfirm, so WantsMore is what
 * tells the two answers apart afterwards.
 */
using Kelvar.Data;
using Kelvar.Engine;
using Social;

namespace Kelvar;

/// <summary>Shows what is in the meter's chest. The player takes it as it is, or pays to get it several times.</summary>
public sealed class DraftMeterUpsellHandler : QuestionPopupHandler<GenericPopupView>
{
    private static readonly Color Gold = Color.Parse("#FFC233");

    public DraftMeterData DraftMeterData { get; set; } = new();

    public DraftMeterStateData DraftMeterState { get; set; } = new();

    public string? ChestId { get; set; }

    /// <summary>Whether the player has chosen to pay.</summary>
    public bool WantsMore { get; private set; }

    public override void OnShow()
    {
        PopupView.Title.ShowWithLocalization(DraftMeterData.NameId!);
        PopupView.Title.SetRibbon(Sprites.Get("ui/ribbon_purple"));
        PopupView.DraftMeterContent.Show(DraftMeterData, DraftMeterState, ChestId);
        ButtonsComponentBlock.ButtonDefinition claim = new(OnConfirm, "popup_draft_meter_claim_button", null, Gold);
        // A null price text and an empty one both fail this pattern. The claim then stands alone
        // on the ordinary confirmation button.
        if (ShopUtil.GetPriceTextRealCash(DraftMeterData.ExtraRewardProductId) is { Length: > 0 } price)
        {
            PopupView.DraftMeterButtons.ShowButtons(
                claim,
                new(OnBuy, null, price, Swatches.Buttons.GetConfirmActive()),
                DraftMeterData.UpsellMultiplier == 2 ? Localization.Get("popup_draft_meter_double") : Localization.Format("popup_draft_meter_multiplier", DraftMeterData.UpsellMultiplier));
        }
        else
        {
            PopupView.ConfirmationButton.ShowButton(claim);
        }

        PopupView.Close.Show();
        base.OnShow();
    }

    private void OnBuy()
    {
        // Set before OnConfirm, so that whatever the confirmation sets off already reads the paid
        // choice.
        WantsMore = true;
        OnConfirm();
    }
}
