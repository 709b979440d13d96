/*
 * Collects the popup pages into one array: the groups of the other classes come first, then the
 * single popups defined here. Each entry pairs a name with an action that runs only when its page
 * is built or its button is clicked, not when the array is made. By then PopupPage has added
 * Popups, whose managers, models and event buses these actions lean on. Some actions use the
 * navigation they are given, others reach the popup through a static helper and ignore it.
 */
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Navigation;
using OmbrelNet.Authentication;
using Zodireru.Mvc;

namespace Kelvar.Desktop.Gallery.Pages;

/// <summary>The popups and their blocks, one page for each state worth seeing.</summary>
internal static class PopupPages
{
    public static readonly GalleryPage[] All =
    [
        .. QuestionPages.All,
        .. BlockPages.All,
        .. DownloadPages.All,
        .. InterstitialPages.All,
        .. DragonLevelPages.All,
        new PopupPage("error", _ => ShowError(ErrorType.DisconnectionSocket)),
        new PopupPage("ban", _ => ShowError(ErrorType.LoginPermanentBan)),
        new PopupPage("waiting", _ =>
        {
            // Reconnect is read with a null-forgiving operator on the next line, so it must be
            // created first.
            NetworkUtil.CreateReconnectIfRequired();
            NetworkUtil.Reconnect!.SetReconnectingText();
        }),
        new PopupPage("quit", navigation =>
            Templates.Get<QuitPopupHandler>(nameof(QuitPopupHandler)).Instantiate(navigation.Model.ErrorPopupRoot, active: false).Show()),
        new PopupPage("terms", static _ => LoginPopup.Open<LegalGatePopupHandler>()),
        new PopupPage("legal", static navigation =>
        {
            navigation.ShowPopup<LegalPopupHandler>(out var popup);
            // The property is set after ShowPopup has handed out the handler, so nothing that
            // ShowPopup itself runs can rely on it.
            popup.IsOldEnough = static () => true;
        }),
        new PopupPage("age", static _ => LoginPopup.Open<CoppaPopupHandler>().Show(
            new(SampleText.Say("12 or younger", "12 oder jünger"), SampleText.Say("13 to 17", "13 bis 17")))),
        new PopupPage("login", static _ =>
        {
            var popup = LoginPopup.Open<CoreMultiLoginPopupHandler>();
            popup.Offer(LoginType.Visitor, 3);
            popup.Offer(LoginType.GooglePlay, null);
        }),
        new PopupPage("two-accounts", static _ => LoginPopup.Open<CoreMultiLoginSwitchPopupHandler>().SetInfo(
            "000001", [new(1, 4, "000001", "Dragon friend"), new(2, 17, "000002", "MoonlitWanderers#1234")], ConflictResolution.SwitchAccount)),
        new PopupPage("account-change", static _ => LoginPopup.Open<CoreMultiLoginConfirmationPopupHandler>().SetInfo(
            new("000002", "Level 17\nAna#1234", ConflictResolution.RemoteAccount))),
        new PopupPage("sign-in-error", static _ => AppleErrorPopupHandler.Show(null)),
        new PopupPage("collision", static _ => LoginPopup.Open<CoreMultiLoginCollisionPopupHandler>()),
        new PopupPage("banner", navigation =>
        {
            navigation.EnqueueTopBanner<SampleBannerHandler>(out _);
            // Two banners are queued, but only the second carries the callback: once it is
            // fulfilled, all queued banners are told to show.
            navigation.EnqueueTopBanner<SampleBannerHandler>(out _).AddFulfilled(_ => navigation.DoShowAllTopBanners());
        }),
        new PopupPage("loading", navigation =>
        {
            navigation.ShowLoadingScreen(true);
            // The progress is a fixed value set by hand, so the bar has something to show without
            // any real loading.
            navigation.Model.LoadingProgress = 0.6f;
        }),
        new PopupPage("loading-region", navigation =>
        {
            navigation.ShowLoadingScreen(true);
            ApplicationFacade.GetEventBus<NavigationEventBus>().SetLoadingScreenType.Invoke(new(
                LoadingView.LoadingBarType.Text,
                LoadingView.LoadingScreenType.Region,
                LoadingView.ContentType.Region,
                SampleText.Say("The Green Cliffs", "Die Grünen Klippen"),
                SampleText.Say("Chapter 2", "Kapitel 2"),
                SampleText.Say("Smoke over the sheep meadow", "Rauch über der Schafweide")));
        }),
        new PopupPage("events", static navigation => navigation.AddView<EventsView>()),
    ];

    /// <summary>
    /// The pool is registered by Popups when the page is built, so this works only while such a
    /// page is up.
    /// </summary>
    private static void ShowError(ErrorType error) => ApplicationFacade.GetResource<ErrorPopupPool>().Get().Show(error);
}
