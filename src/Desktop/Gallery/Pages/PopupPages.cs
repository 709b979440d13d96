using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Navigation;
using OmbrelNet.Authentication;
using Zodireru.Mvc;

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
            popup.OnShowCallback = static it =>
            {
                it.InfoBlock.InfoText.Show("You can collect what is there now.");
                it.InfoBlock.Show();
            };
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
            (below.TitleText, below.MessageText) = ("Upgrade", $"{Text} {Text}");
            (below.ConfirmButtonText, below.CancelButtonText) = ("Upgrade", "Not now");
            navigation.ShowPopup<ConfirmationPopupHandler>(out var above);
            (above.TitleText, above.MessageText, above.ButtonText) = ("Not enough coins", "You need 400 more.", "Get coins");
            above.ButtonColor = Color.Parse("Kit/Gold");
        }),
        Blocks("texts", view =>
        {
            view.Title.Show("Blocks");
            view.Title.SubtitleText.Show("Subtitle below the ribbon");
            view.Title.ShowLevel(7);
            view.Header.ShowWithImage(Sprites.Get("home/buildings/coin_hall"), null);
            view.Splitter.Show();
            view.Message.Show(Text);
            view.UnlockLevel.Show(12);
            view.ErrorCode.Show("Error 121");
            view.Close.Show();
        }),
        Blocks("fields", view =>
        {
            view.Title.Show("Fields");
            view.Input.DefaultText = "Name of your village";
            view.Input.Show();
            AddTo<DropdownComponentBlock>(view, "DropdownBlock").Show(new(["Too loud", "Too quiet", "Something else"], DefaultOptionLocalizationKey: "global_quit_title"));
            AddTo<WarningComponentBlock>(view, "WarningBlock").Show("Only two slots left");
            AddTo<StarTierComponentBlock>(view, "StarRow").ShowWithActiveTiers(2, 5);
            AddTo<GaugeComponentBlock>(view, "SegmentGauge").ShowWithFill(3);
            AddTo<CheckboxComponentBlock>(view, "CheckboxBlock").Text.Show("Don't ask again");
            view.Spinner.Show();
        }),
        Blocks("sliders", view =>
        {
            view.Title.Show("Sliders");
            AddTo<SliderComponentBlock>(view, "SliderBlock").ShowWithValues(64, 100);
            AddTo<SliderComponentBlock>(view, "SliderBlock").ShowWithValues(20, 100);
            AddTo<SliderComponentBlock>(view, "RoundSliderBlock").ShowWithValues(40, 100);
            view.ConfirmationButton.ShowButton(new(null, null, "OK"));
        }),
        Blocks("list", view =>
        {
            view.Title.Show("Which one?");
            view.Timer.Show(5400, null, start: true, "Open for");
            view.ScrollingList.Show([new SampleItem("coin_hall"), new SampleItem("fishery"), new SampleItem("tower")], null);
            view.ConfirmationButton.ShowButton(new(null, null, "Visit"));
        }),
        Blocks("buttons", view =>
        {
            view.Message.Show("Without a title");
            view.MultiButtons.ShowButtons([new(null, null, "One"), new(null, null, "Two", Color.Parse("Kit/Purple")), new(null, null, "Three", Color.Parse("Kit/Red"))]);
            view.YesNoButtons.ShowButtons(new(null, null, "Yes"), new(null, null, "No"));
            view.MultiVerticalButtons.ShowButtons([new(null, null, "Friends"), new(null, null, "Guild", Color.Parse("Kit/Blue")), new(null, null, "Everybody", Color.Parse("Kit/Gold"))]);
            view.ConfirmationButton.ShowButton(new(null, null, "Not yet"));
            view.ConfirmationButton.Interactable = false;
            view.Title.Show("Title inside");
        }),
        new PopupPage("interstitial", navigation =>
        {
            navigation.ShowPopup<InterstitialPopupHandler>(out var popup);
            popup.Initialize(new([new SampleInterstitial("Breeding", "Two hearts", "home/buildings/breeding_house", InterstitialEventType.Breedery)]));
        }),
        new PopupPage("interstitials", navigation =>
        {
            navigation.ShowPopup<InterstitialPopupHandler>(out var popup);
            popup.Initialize(new(
            [
                new SampleInterstitial("News", "Festival of lights", "battle/scene_3village", InterstitialEventType.News),
                new SampleInterstitial("Quests", "New quests", "home/buildings/quest_lodge", InterstitialEventType.Quest),
                new SampleInterstitial("Breeding", "Two hearts", "home/buildings/breeding_house", InterstitialEventType.Breedery),
            ]));
        }),
        new PopupPage("level-up", static _ =>
        {
            SampleVillage.Prepare();
            PlayerLevelUpPopupHandler.ShowPopup(PlayerLevelUpPopupHandler.GetLevelUpPayload(5, 4), null);
        }),
        new PopupPage("building-upgrade", static _ =>
        {
            SampleVillage.Prepare();
            BuildingUtil.ShowUpgradePopup(BuildingType.Meadery, null);
        }),
        new PopupPage("error", _ => ShowError(ErrorType.DisconnectionSocket)),
        new PopupPage("ban", _ => ShowError(ErrorType.LoginPermanentBan)),
        new PopupPage("waiting", _ =>
        {
            NetworkUtil.CreateReconnectIfRequired();
            NetworkUtil.Reconnect!.SetReconnectingText();
        }),
        new PopupPage("quit", navigation =>
            Templates.Get<QuitPopupHandler>(nameof(QuitPopupHandler)).Instantiate(navigation.Model.ErrorPopupRoot, active: false).Show()),
        new PopupPage("terms", static _ => LoginPopup.Open<LegalGatePopupHandler>()),
        new PopupPage("age", static _ => LoginPopup.Open<CoppaPopupHandler>().Show(new("12 or younger", "13 to 17"))),
        new PopupPage("login", static _ =>
        {
            var popup = LoginPopup.Open<CoreMultiLoginPopupHandler>();
            popup.Offer(LoginType.Visitor, 3);
            popup.Offer(LoginType.GooglePlay, null);
        }),
        new PopupPage("two accounts", static _ => LoginPopup.Open<CoreMultiLoginSwitchPopupHandler>().SetInfo(
            "000001", [new(1, 4, "000001", "Dragon friend"), new(2, 17, "000002", "Ana#1234")], ConflictResolution.SwitchAccount)),
        new PopupPage("account change", static _ => LoginPopup.Open<CoreMultiLoginConfirmationPopupHandler>().SetInfo(
            new("000002", "Level 17\nName: Ana#1234", ConflictResolution.RemoteAccount))),
        new PopupPage("collision", static _ => LoginPopup.Open<CoreMultiLoginCollisionPopupHandler>()),
        new PopupPage("banner", navigation =>
        {
            navigation.EnqueueTopBanner<SampleBannerHandler>(out _);
            navigation.EnqueueTopBanner<SampleBannerHandler>(out _).AddFulfilled(_ => navigation.DoShowAllTopBanners());
        }),
        new PopupPage("loading", navigation =>
        {
            navigation.ShowLoadingScreen(true);
            navigation.Model.LoadingProgress = 0.6f;
        }),
    ];

    private static PopupPage Blocks(string name, Action<GenericPopupView> fill) => new(name, navigation =>
    {
        navigation.ShowPopup<SamplePopupHandler>(out var popup);
        popup.Fill = fill;
    });

    private static TBlock AddTo<TBlock>(GenericPopupView view, string template) where TBlock : ComponentBlockBase
    {
        view.Grid.Anchor.GetComponent<Column>()!.Spacing = 32;
        return Templates.Get<TBlock>(template).Instantiate(view.Grid.Anchor);
    }

    private static void ShowError(ErrorType error) => ApplicationFacade.GetResource<ErrorPopupPool>().Get().Show(error);
}
