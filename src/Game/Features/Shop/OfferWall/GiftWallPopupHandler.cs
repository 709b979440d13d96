/*
 * Shows the gift's runes above a button that either collects them or counts down to the next gift.
 * Visit must be filled in before OnShow, which reads the runes and the time from it. Collecting
 * closes the popup and sends the request through GiftWall.
 */
using Kelvar.Data;
using Social;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>The gift of the day, or how long it is until the next.</summary>
public sealed class GiftWallPopupHandler : PopupHandlerBase<GenericPopupView>
{
    public VisitOfferWallResponse Visit { get; set; } = new();

    public override bool CanBackOut => true;

    public override void OnShow()
    {
        PopupView.Title.ShowWithLocalization("shop_offer_wall");
        PopupView.CardContainer.ShowResources(new Dictionary<ResourceType, int> { [ResourceType.Rune] = Visit.Runes });
        PopupView.Message.ShowWithLocalization("offer_wall_notice");
        ShowButton();
        PopupView.Close.Show();
        base.OnShow();
    }

    private void ShowButton()
    {
        // Measured in milliseconds against the server's time, not the device's. A difference of
        // 5000 shows a countdown of 5 seconds, while 0 or less offers the gift.
        var wait = Visit.NextGiftTime - ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp;
        if (wait > 0)
        {
            PopupView.ConfirmationButton.ShowButton(new(() => Close(), ButtonColor: Swatches.Buttons.GetConfirmInactive()));
            // ShowButton passes itself along, so that the wait is worked out anew and the button
            // can change to collecting.
            PopupView.ConfirmationButton.ShowCountdown(wait * TimeModel.MsToSeconds, Localization.Get("offer_wall_next"), ShowButton);
        }
        else
        {
            PopupView.ConfirmationButton.ShowButton(new(Collect, "offer_wall_collect", ButtonColor: Swatches.Buttons.GetConfirmActive()));
        }
    }

    private void Collect()
    {
        Close();
        TakeGift();
    }

    /// <summary>
    /// Static and apart from Collect, so a retry repeats the request alone and doesn't close the
    /// popup a second time.
    /// </summary>
    private static void TakeGift() => GiftWall.Visit(collect: true)
        .AddFailed(static error => NetworkUtil.HandleErrorWithRetry(error, TakeGift, inBootstrap: false));
}
