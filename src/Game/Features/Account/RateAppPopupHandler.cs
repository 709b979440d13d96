/*
 * Runs the rating question from the moment the popup shows until it closes. OnShow fills the view
 * with the confirm button locked and starts AllowAnswer, which unlocks it later. AcceptRate
 * reports a yes and opens the system's own prompt, and OnClose reports a no if nothing was
 * answered.
 */
using System.Collections;
using Kelvar.Engine;
using OmbrelNet.Localization;
using OmbrelNet.RateApp;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>Asks for a rating, and tells the server the answer. Closing it is a no.</summary>
public sealed class RateAppPopupHandler : QuestionPopupHandler<GenericPopupView>
{
    /// <summary>A tap that was meant for the screen before must not count as a yes.</summary>
    private const float SecondsBeforeAnswer = 1;

    public override void OnShow()
    {
        PopupView.Title.ShowWithLocalization("popup_rate_title");
        PopupView.RateMe.Show();
        PopupView.Message.ShowWithLocalization("popup_rate_message");
        PopupView.ConfirmationButton.ShowButton(new(AcceptRate, "popup_rate_confirm", ButtonColor: Swatches.Buttons.GetConfirmActive()));
        PopupView.ConfirmationButton.Interactable = false;
        PopupView.Close.Show();
        PopupView.StartRoutine(AllowAnswer());
        base.OnShow();
    }

    public override void OnClose()
    {
        // AcceptRate has already sent its yes when the question is answered, so a report here
        // would contradict it.
        if (!IsAnswered)
        {
            Notify(rated: false);
        }

        base.OnClose();
    }

    public void AcceptRate() => Answer(() =>
    {
        Notify(rated: true);
        ApplicationFacade.GetService<IRateAppManager>()!.TryToShowPopup(
            LocalizationManager.GetLocalizedValue("popup_rate_native_title"),
            LocalizationManager.GetLocalizedValue("popup_rate_native_confirm"),
            LocalizationManager.GetLocalizedValue("popup_rate_native_later"),
            "");
        Question.Agree();
    });

    /// <summary>
    /// The answer carries the account, which replaces the model's data, so RatedGame and the prompt
    /// times are current without another request.
    /// </summary>
    private static void Notify(bool rated) => ApplicationFacade.GetManager<IBackend>().NotifyRateGame(rated)
        .AddFulfilled(answer => ApplicationFacade.GetModel<AccountModel>().UpdateData(answer.Account));

    private IEnumerator AllowAnswer()
    {
        yield return new WaitForSeconds(SecondsBeforeAnswer);
        // The view may have passed to another handler during the wait, and that handler's button
        // must stay as it is.
        if (PopupView.CurrentHandler == this)
        {
            PopupView.ConfirmationButton.Interactable = true;
        }
    }
}
