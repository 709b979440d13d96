/*
 * Translates the social features' popup descriptions into the game's own popup handlers, and their
 * other requests into view changes and bus events. The confirmation and yes/no popups are asked
 * for directly and answer through the handler's Question. Action popups, outcomes and errors go
 * through ScreenGate with a second way to carry on, so that the work is still done or the text
 * still told as a floating notification.
 */
using Kelvar.Data;
using Kelvar.Navigation;
using Social;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>Opens the game's popups and screens for the social features.</summary>
public sealed class SocialNavigation : ISocialNavigation
{
    private static KelvarNavigationManager Navigation => ApplicationFacade.GetManager<KelvarNavigationManager>();

    /// <summary>Adds a screen, and lets the loading screen follow that.</summary>
    public static NavigationPromise? LoadView<T>() where T : NavigationView
    {
        // AddView may give no promise; then the loading screen is told nothing and the caller gets
        // the null.
        var promise = Navigation.AddView<T>();
        if (promise != null)
        {
            ApplicationFacade.GetEventBus<ApplicationEventBus>().LoadingMonitorPromise.Invoke(promise);
        }

        return promise;
    }

    /// <summary>
    /// In the fallback the action still runs, but the message key it calls back with goes to an
    /// empty callback, as there is no popup to show it.
    /// </summary>
    public void ShowActionPopup(ActionPopupInfo info) => ScreenGate.Report(
        () =>
        {
            Navigation.ShowPopup<ActionPopupHandler>(out var popup);
            (popup.MessageKey, popup.Message) = (info.MessageLocalizationKey, info.MessageText);
            popup.ButtonLocalizationKey = info.ButtonLocalizationKey;
            popup.ButtonText = info.ButtonText;
            popup.Action = info.Action;
        },
        otherwise: () => info.Action?.Invoke(static _ => { }));

    public Question ShowConfirmationPopup(ConfirmationPopupInfo info)
    {
        // The popup has to be asked for first, because that call hands out the handler whose
        // fields are filled below.
        Navigation.ShowPopup<ConfirmationPopupHandler>(out var popup);
        (popup.TitleLocalizationKey, popup.TitleText) = (info.TitleLocalizationKey, info.TitleText);
        (popup.MessageLocalizationKey, popup.MessageText) = (info.MessageLocalizationKey, info.MessageText);
        (popup.ButtonLocalizationKey, popup.ButtonText) = (info.ButtonLocalizationKey, info.ButtonText);
        (popup.Illustration, popup.ShowClose) = (info.Illustration, info.ShowClose);
        // Without a loss the button keeps the colour the handler already has.
        if (info.IsLoss)
        {
            popup.ButtonColor = Swatches.Buttons.GetNo();
        }

        return popup.Question;
    }

    public Question ShowOutcome(ConfirmationPopupInfo info)
    {
        // The popup's own question exists only once the popup is shown, so the caller gets this
        // one at once, and the popup's answer is passed on to it.
        var isTold = new Question();
        ScreenGate.Report(() => ShowConfirmationPopup(info).Then(isTold.Agree).Otherwise(isTold.End), otherwise: () =>
        {
            // A title and a message are both needed here, each as a text or a key: the key is
            // looked up unchecked when the text is null.
            Tell($"{info.TitleText ?? Localization.Get(info.TitleLocalizationKey!)}: {info.MessageText ?? Localization.Get(info.MessageLocalizationKey!)}");
            // A notification can't be answered, so it counts as agreed and whoever waits can go
            // on.
            isTold.Agree();
        });
        return isTold;
    }

    public void ShowError(ErrorType errorType) => ScreenGate.Report(
        () => ApplicationFacade.GetResource<ErrorPopupPool>().Show(errorType),
        otherwise: () => Tell(Localization.Get(ApplicationFacade.GetModel<ErrorModel>().GetErrorDataForError(errorType).MessageLocId)));

    public Question ShowYesNoPopup(YesNoPopupInfo info)
    {
        Navigation.ShowPopup<YesNoPopupHandler>(out var popup);
        (popup.TitleLocalizationKey, popup.TitleText) = (info.TitleLocalizationKey, info.TitleText);
        (popup.MessageLocalizationKey, popup.MessageText) = (info.MessageLocalizationKey, info.MessageText);
        (popup.ConfirmButtonLocalizationKey, popup.ConfirmButtonText) = (info.ConfirmButtonLocalizationKey, info.ConfirmButtonText);
        (popup.CancelButtonLocalizationKey, popup.CancelButtonText) = (info.CancelButtonLocalizationKey, info.CancelButtonText);
        popup.Illustration = info.Illustration;
        return popup.Question;
    }

    private static void Tell(string text) => ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().Tell(text);

    public void OpenScoreTooltip() => ApplicationFacade.GetEventBus<TooltipEventBus>().ShowWorldAlphaPointTooltip.Invoke();
}
