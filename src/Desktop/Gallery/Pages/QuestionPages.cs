/*
 * Defines the pages for confirmations, questions, notices and popups with an action, each filled
 * with sample text in two languages. Every entry asks the navigation for a handler and then sets
 * its properties. Ask and Act hold the setup that several pages share: Ask serves the plain
 * question and the lower layer of the stacked page, Act serves the popup with and without a
 * finished action.
 */
using Kelvar.Engine;
using Kelvar.Navigation;
using static Kelvar.Desktop.Gallery.SampleText;

namespace Kelvar.Desktop.Gallery.Pages;

/// <summary>The popups with which every feature asks and tells.</summary>
internal static class QuestionPages
{
    public static readonly GalleryPage[] All =
    [
        new PopupPage("confirmation", navigation =>
        {
            navigation.ShowPopup<ConfirmationPopupHandler>(out var popup);
            popup.TitleLocalizationKey = "global_hub_meadery";
            popup.MessageText = Question;
            popup.ButtonText = Say("Begin", "Anfangen");
            popup.ShowClose = true;
            // The info block is reached through the callback's argument when the popup shows,
            // whereas the texts above are set on the handler straight away.
            popup.OnShowCallback = static it =>
            {
                it.InfoBlock.InfoText.Show(Say("You can collect what is there now.", "Was schon da ist, kannst du jetzt einsammeln."));
                it.InfoBlock.Show();
            };
        }),
        new PopupPage("question", Ask),
        new PopupPage("info", navigation =>
        {
            navigation.ShowPopup<InfoPopupHandler>(out var popup);
            popup.TitleText = Say("Did you know?", "Schon gewusst?");
            popup.MessageText = Say("Dragons that rest together grow fond of each other.", "Drachen, die zusammen rasten, gewinnen einander lieb.");
        }),
        new PopupPage("action", navigation => Act(navigation, null)),
        new PopupPage("action-done", navigation => Act(navigation, static done => done("global_error_unknown"))),
        new PopupPage("stacked", navigation =>
        {
            // The question must be opened first, so that the confirmation is the later of the two
            // and has something to lie over.
            Ask(navigation);
            navigation.ShowPopup<ConfirmationPopupHandler>(out var above);
            above.TitleText = Say("Not enough coins", "Nicht genug Münzen");
            above.MessageText = Say("You need 400 more.", "Dir fehlen noch 400.");
            (above.ButtonText, above.ButtonColor) = (Say("Get coins", "Münzen holen"), Color.Parse("Kit/Gold"));
        }),
    ];

    /// <summary>
    /// A property rather than a field, so Say is called again on each read.
    /// </summary>
    public static string Question => Say(
        "The upgrade takes two hours. Until then no coins are made. Do you want to begin?",
        "Der Ausbau dauert zwei Stunden. So lange werden keine Münzen geprägt. Möchtest du anfangen?");

    private static void Ask(KelvarNavigationManager navigation)
    {
        // The confirm button repeats the title, here "Upgrade". It is read back from the popup, so
        // the title has to be set in the statement before it.
        navigation.ShowPopup<YesNoPopupHandler>(out var popup);
        (popup.TitleText, popup.MessageText) = (Say("Upgrade", "Ausbauen"), Question);
        (popup.ConfirmButtonText, popup.CancelButtonText) = (popup.TitleText, Say("Not now", "Jetzt nicht"));
    }

    /// <summary>
    /// With a null action the popup gets nothing to run; the "action-done" page passes one that
    /// calls back at once with a message key.
    /// </summary>
    private static void Act(KelvarNavigationManager navigation, Action<Action<string>>? action)
    {
        navigation.ShowPopup<ActionPopupHandler>(out var popup);
        popup.Message = Say("Talking to the harbour master ...", "Wir fragen beim Hafenmeister nach ...");
        (popup.ButtonLocalizationKey, popup.Action) = ("global_ok", action);
    }
}
