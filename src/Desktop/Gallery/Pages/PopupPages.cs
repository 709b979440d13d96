using Kelvar.Engine;
using Kelvar.Navigation;

namespace Kelvar.Desktop.Gallery.Pages;

/// <summary>The popups and their blocks, one page for each state worth seeing.</summary>
internal static class PopupPages
{
    private const string Text = "Upgrading the coin hall takes two hours. Until then it collects no coins. Do you want to begin?";

    public static readonly GalleryPage[] All =
    [
        new PopupPage("confirmation", navigation =>
        {
            navigation.ShowPopup<ConfirmationPopupHandler>(out var popup);
            (popup.TitleText, popup.MessageText, popup.ButtonText, popup.ShowClose) = ("Coin hall", Text, "Begin", true);
        }),
        new PopupPage("question", navigation =>
        {
            navigation.ShowPopup<YesNoPopupHandler>(out var popup);
            (popup.TitleText, popup.MessageText) = ("Upgrade", Text);
            (popup.ConfirmButtonText, popup.CancelButtonText) = ("Upgrade", "Not now");
        }),
        new PopupPage("info", navigation =>
        {
            navigation.ShowPopup<InfoPopupHandler>(out var popup);
            (popup.TitleText, popup.MessageText) = ("Did you know?", "Dragons that rest together grow fond of each other.");
        }),
        new PopupPage("action", navigation =>
        {
            navigation.ShowPopup<ActionPopupHandler>(out var popup);
            (popup.Message, popup.ButtonText) = ("Talking to the harbour master ...", "OK");
        }),
        new PopupPage("stacked", navigation =>
        {
            navigation.ShowPopup<YesNoPopupHandler>(out var below);
            (below.TitleText, below.MessageText) = ("Upgrade", Text + " " + Text);
            (below.ConfirmButtonText, below.CancelButtonText) = ("Upgrade", "Not now");
            navigation.ShowPopup<ConfirmationPopupHandler>(out var above);
            (above.TitleText, above.MessageText, above.ButtonText) = ("Not enough coins", "You need 400 more.", "Get coins");
            above.ButtonColor = Color.Parse("Kit/Gold");
        }),
    ];
}
