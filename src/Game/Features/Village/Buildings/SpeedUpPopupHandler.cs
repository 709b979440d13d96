using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using OmbrelNet.Localization;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Asks whether the player pays runes to end a wait.</summary>
public sealed class SpeedUpPopupHandler : RunePricePopupHandler
{
    public SpeedUpPopupHandler() => Price = () => TimeLeft() is > 0 and var left ? OrvaneConfig.GetSpeedUpCost(left) : 0;

    /// <summary>Milliseconds of the wait that is to end.</summary>
    public Func<long> TimeLeft { get; set; } = static () => 0;

    public string TitleLocalizationKey { get; set; } = "";

    public string MessageLocalizationKey { get; set; } = "";

    /// <summary>What the player can do instead of paying, above the button that pays.</summary>
    public (string LocalizationKey, Action Action)? OtherWay { get; set; }

    public override void OnShow()
    {
        var runes = ApplicationFacade.GetModel<PlayerModel>().GetResourceAmount(ResourceType.Rune);
        PopupView.Title.ShowWithLocalization(TitleLocalizationKey);
        PopupView.Message.ShowWithLocalization(MessageLocalizationKey);
        PopupView.InfoBox.InfoText.Show(Numbers.Fill(LocalizationManager.GetLocalizedValue("popup_current_rune_balance"), runes));
        PopupView.InfoBox.WaitTime.ShowCountdown(TimeLeft() * TimeModel.MsToSeconds, LocalizationManager.GetLocalizedValue("popup_speedup_time_left"));
        PopupView.InfoBox.Show();
        if (OtherWay is { } way)
        {
            PopupView.MultiVerticalButtons.ShowButtons([new(() => GoOtherWay(way.Action), way.LocalizationKey, ButtonColor: Swatches.Buttons.GetConfirmActive())]);
        }

        // What costs nothing is the way to go on.
        ShowPayButton("popup_speedup_content_runes_btn", OtherWay == null ? null : Swatches.Buttons.GetVip());
        PopupView.Close.Show();
        base.OnShow();
    }

    private void GoOtherWay(Action action) => Answer(() =>
    {
        Question.End(Hindrance.Declined);
        action();
    });
}
