/*
 * Checks the promotional popup from the validity of an event to what its buttons do.
 * TestNavigation supplies the screens and TestInterstitials, built on top of it, supplies the due
 * events, the offers, the clock and the records of presses and opened pages. A test usually adds
 * events as fragments of JSON, opens the popup through Open and then reads it back through View,
 * Texts, Thumbnails and Marked. These helpers look at the current popup anew whenever they are
 * used, so they follow it when it changes or closes.
 */
using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Ui;

public sealed class InterstitialTests : IDisposable
{
    /// <summary>
    /// The braces are left out so that a test can append further fields to the text.
    /// </summary>
    private const string News = """ "temp": "News", "it": "news" """;
    /// <summary>
    /// The "deal" here has to match the OfferID that the tests put into the shop state, or the
    /// purchase count would belong to another offer.
    /// </summary>
    private const string Deal = """ "temp": "Bargain", "it": "spe", "fid": "deal" """;

    private readonly TestNavigation _game = new();
    private readonly TestInterstitials _due;

    /// <summary>
    /// A field initializer cannot refer to another instance field, so this one has to be filled in
    /// the constructor, once _game exists.
    /// </summary>
    public InterstitialTests() => _due = new(_game);

    /// <summary>
    /// Null both when no popup is open and when the current one is of another kind. The helpers
    /// below take it for granted that it is there.
    /// </summary>
    private InterstitialGenericPopupView? View => _game.Model.CurrentPopup as InterstitialGenericPopupView;

    private IEnumerable<string> Texts => View!.GetComponentsInChildren<Label>().Select(label => label.Text);

    private IEnumerable<string> Marked => Thumbnails.Where(thumbnail => thumbnail.Border.GameObject.Active).Select(thumbnail => thumbnail.InterstitialId);

    private IEnumerable<InterstitialThumbnailComponentBlock> Thumbnails => View!.GetComponentsInChildren<InterstitialThumbnailComponentBlock>();

    /// <summary>
    /// _due was built on _game and therefore goes first.
    /// </summary>
    public void Dispose()
    {
        _due.Dispose();
        _game.Dispose();
    }

    /// <summary>
    /// An address must come with the type "url", and the type "non" may not have a target at all.
    /// Levels from 5 to 4 contain nobody, which makes the last event invalid despite its sound
    /// content.
    /// </summary>
    [Theory]
    [InlineData(News, true)]
    [InlineData(""" "temp": 7, "it": "url", "fid": "https://example.org" """, true)]
    [InlineData(""" "it": "news" """, false)]
    [InlineData(""" "temp": "News", "it": "url" """, false)]
    [InlineData(""" "temp": "News", "it": "non", "fid": "deal" """, false)]
    [InlineData(News + """, "minlevel": 5, "maxlevel": 4""", false)]
    public void An_event_needs_a_template_and_what_its_button_leads_to(string content, bool isValid) =>
        Assert.Equal(isValid, _due.Add("A", content).InterstitialEvent.IsValid(null));

    /// <summary>
    /// The second case has a subtitle, yet "OK" is not expected, because the News template shows
    /// the description and no subtitle. An unknown template name still gives a filled popup, by way
    /// of the fallback template.
    /// </summary>
    [Theory]
    [InlineData(News, "New", "Take me there")]
    [InlineData(News + """, "is_new": true, "subtitle": "global_ok", "description": "global_loading" """, "New", "New", "Loading", "Take me there")]
    [InlineData(""" "temp": "Unheard of", "it": "que", "subtitle": "global_ok" """, "New", "OK", "Ends in", "2h 0m", "Take me there")]
    [InlineData(""" "temp": "", "it": "non" """, "New")]
    [InlineData(Deal, "New", "Ends in", "2h 0m")]
    public void The_popup_shows_what_the_template_lists_and_the_event_has(string content, params string[] texts)
    {
        _due.Add("A", content);
        Open(frames: 10);

        Assert.Equal(texts, Texts);
        Assert.Empty(Thumbnails);
    }

    [Theory]
    [InlineData("chest of coins", 10, 0, "+450<sup>%</sup>", "×5,500", "<sprite=1>10")]
    [InlineData("new player", 6, 3, "-40<sup>%</sup>", "×100", "×500", "×300", "×3", "<sprite=1>6", "2 left")]
    [InlineData("pack of coins", 12, 0, "×1,000", "<sprite=1>12")]
    public void An_offer_tells_its_bargain_its_goods_and_its_price(string reward, int runes, int limit, params string[] texts)
    {
        _due.Offer(reward, runes, limit);
        // One purchase has already been made, so a limit of 3 leaves "2 left". With a limit of 0
        // no such text is expected.
        _due.Player.ShopState = new() { Offers = [new() { OfferID = "deal", BuyCount = 1 }] };
        _due.Add("A", Deal);
        Open(frames: 10);

        // Except works on sets: besides removing the three common texts it drops repeated ones, so
        // a text shown twice would not be noticed here.
        Assert.Equal(texts, Texts.Except(["New", "Ends in", "2h 0m"]));
    }

    /// <summary>
    /// A target inside the game closes the popup. An address leaves it open, and only the web
    /// address opens a page, whereas the file address does nothing visible.
    /// </summary>
    [Theory]
    [InlineData(News, true, 0)]
    [InlineData(""" "temp": "News", "it": "gac", "fid": "draw_epic" """, true, 0)]
    [InlineData(""" "temp": "News", "it": "url", "fid": "https://example.org/feast" """, false, 1)]
    [InlineData(""" "temp": "News", "it": "url", "fid": "file:///bin/sh" """, false, 0)]
    public void The_button_closes_the_popup_when_it_leads_elsewhere_and_opens_only_web_pages(string content, bool closes, int pages)
    {
        _due.Add("A", content);
        Open();

        Tap("action");

        Assert.Equal((closes, pages), (View is null, _due.OpenedPages.Count));
        // The press is recorded in all four cases, even when no page is opened.
        Assert.Equal([("A", true)], _due.Pressed);
    }

    [Theory]
    [InlineData(false, 1, true)]
    [InlineData(true, 1, false)]
    [InlineData(true, -1, true)]
    public void Nobody_is_invited_to_quests_that_he_has_begun(bool isStarted, int hoursLeft, bool isInvited)
    {
        // With -1 the end lies an hour in the past, so a quest that was begun but has run out does
        // not stand in the way of a new invitation.
        var end = ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp + (hoursLeft * TestInterstitials.Hour);
        ApplicationFacade.GetModel<TieredQuestsModel>().SetTieredQuestState(
            new() { QuestList = [new() { QuestType = (int)TieredQuestType.Event, Started = isStarted, EndTimestamp = end }] }, updateSync: false, triggersBus: false);

        Assert.Equal(isInvited, _due.Add("A", """ "temp": "Quests", "it": "que", "minlevel": 1 """).IsValid());
    }

    [Fact]
    public void The_popup_is_to_come_back_after_a_purchase_with_the_same_offer_until_that_is_sold_out()
    {
        var purchases = new List<InterstitialIapParams>();
        // The purchase request is only collected here. Buy then plays the part of the shop by
        // raising the count and calling the callback itself.
        ApplicationFacade.GetEventBus<ShopEventBus>().BuyInterstitialOffer.Connect(purchases.Add);
        _due.Offer("chest of coins", 8, limit: 2);
        var (news, deal) = (_due.Add("A", News), _due.Add("B", Deal));
        Open(deal);

        Buy();
        Open(deal);
        Assert.Contains("1 left", Texts);

        Buy();
        // Two purchases use up the limit of 2, so the offer leaves the unseen items and the news
        // alone remains.
        Assert.Equal([news], _due.Model.UnseenInterstitialItems);

        var actions = new InterstitialImplementation();
        // The offer is sold out by now, and the list of purchases below must therefore still have
        // two entries.
        actions.TriggerInterstitialAction(deal);
        Assert.Equal([("deal", false), ("deal", false)], purchases.Select(purchase => (purchase.OfferId, purchase.IsHardcash)));
        Assert.Equal([false, true, false], new[] { "deal", "coins_small", "gone" }.Select(actions.IsSpecialOfferValid));
        Assert.Equal([true, false], new[] { "draw_daily", "draw_blue" }.Select(actions.IsGachaValid));

        void Buy()
        {
            Tap("action");
            // The tap has already added its request to the list, so the count is 1 on the first
            // call and 2 on the second. It must be in place before the callback runs, which is
            // when the popup's items are judged again.
            _due.Player.ShopState = new() { Offers = [new() { OfferID = "deal", BuyCount = purchases.Count }] };
            purchases[^1].Callback!();
            _game.Settle();
            Assert.Null(_due.Model.View);
            Assert.NotNull(purchases[^1].RewardSequenceCallback);
        }
    }

    [Fact]
    public void The_player_chooses_among_several_hears_of_one_that_has_ended_and_can_always_leave()
    {
        var items = new[] { _due.Add("A", News), _due.Add("B", """ "temp": "Unheard of" """), _due.Add("C", News, hours: 1) };
        Open(items[2]);
        Assert.Equal(["C"], Marked);

        Choose("B");
        Assert.Equal(["B"], Marked);
        Assert.Equal(AssetDatabase.FallbackInterstitial, items[1].InterstitialEvent.TemplateId);

        // The clock now stands exactly at the end of "C", and that already counts as over.
        _due.Schedule.Now = TestInterstitials.Hour;
        Choose("C");
        // The choice is refused and "B" stays on show. The error popup has to be closed before the
        // close button can be reached.
        Assert.Same(items[1], View!.CurrentItem);
        Stage.Current.FindComponent<ErrorPopupHandler>()!.ClosePopup();
        _game.Settle();
        Tap("close");
        Assert.Null(View);
        // Three steps give three entries, each naming the item on show at that moment: "C" when
        // "B" was chosen, then "B" at the refused choice and at the closing. False sets them apart
        // from a press of the action button.
        Assert.Equal([("C", false), ("B", false), ("B", false)], _due.Pressed);

        _due.Model.UnseenInterstitialItems.RemoveAt(0);
        Open();
        // "C" keeps its thumbnail although its time is over.
        Assert.Equal(["B", "C"], Thumbnails.Select(thumbnail => thumbnail.InterstitialId));
    }

    [Fact]
    public void The_featured_dragon_idles_in_its_colours_and_goes_with_its_interstitial()
    {
        _due.Add("A", """ "temp": "Dragon", "drg": "skyvo_rubyfloat|BIN_DRAGONS" """);
        _due.Add("B", """ "temp": "Dragon", "drg": "unheard_of|BIN_DRAGONS" """);
        Open();

        var dragon = Assert.Single(View!.GetComponentsInChildren<Puppet>());
        Assert.True(dragon.GetComponent<AnimationPlayer>()!.IsPlayingClip("idle"));
        Assert.Equal(Swatches.DragonClasses.GetPalette(DragonClass.Savage).GetSwatch("Gacha_Bg").Color.ToString(), _game.Stage.Find<Picture>("ground").Color.ToString());

        Choose("B");
        // Inactive objects are included, so a puppet that was merely hidden would fail the test.
        Assert.Empty(View.GetComponentsInChildren<Puppet>(includeInactive: true));
    }

    [Theory]
    [InlineData("true", "skyvo_rubyfloat", 1)]
    [InlineData("false", "skyvo_rubyfloat", 0)]
    [InlineData("true", "unheard_of", 0)]
    public void Only_a_new_dragon_boasts_of_its_ability(string isNew, string dragon, int banners)
    {
        _due.Add("A", $""" "temp": "Dragon", "is_new": {isNew}, "drg": "{dragon}|BIN_DRAGONS" """);
        Open();

        Assert.Equal(banners, View!.GetComponentsInChildren<InterstitialAbilityBannerComponentBlock>().Count);
    }

    [Theory]
    [InlineData(4, true)]
    [InlineData(6, false)]
    public void A_picture_is_waited_for_but_not_for_long(int seconds, bool isShown)
    {
        var item = _due.Add("A", News);
        // Sixty frames are taken as a second. A picture that comes after 4 seconds is still shown,
        // one after 6 is not, and in both cases the spinner has gone.
        Open(frames: 60 * seconds);

        // Setting the sprite by hand stands for the end of the download.
        item.InterstitialEvent.DownloadedSprite = Sprites.Get("icons/gift");
        _game.Settle();

        var shown = View!.GetComponentsInChildren<Picture>().Select(picture => picture.Art?.Name).ToList();
        Assert.Equal((isShown, false), (shown.Contains("icons/gift"), shown.Contains("ui/spinner")));
    }

    [Fact]
    public void The_popup_can_be_filled_once_it_has_come_and_closes_when_nothing_is_due()
    {
        Open();
        Assert.Null(View);

        var item = _due.Add("A", News);
        // Shown directly, the popup comes up without content. Initialize then fills it, and
        // without a focused item it picks the one that is due.
        _game.Finish(_game.Manager.ShowPopup<InterstitialPopupHandler>(out var popup));
        Assert.Empty(Texts);
        popup.Initialize(_due.Parameters());
        Assert.Same(item, View!.CurrentItem);
    }

    private void Open(InterstitialItemModel? focused = null, int frames = 40)
    {
        InterstitialImplementation.ShowInterstitial(_due.Parameters(focused));
        _game.Stage.Run(frames: frames);
    }

    private void Tap(string id)
    {
        _game.Stage.Tap(id);
        _game.Settle();
    }

    private void Choose(string id)
    {
        // The handler is called directly, without a tap on the stage. First throws when there is
        // no thumbnail for the id.
        Thumbnails.First(thumbnail => thumbnail.InterstitialId == id).OnThumbnailPress();
        _game.Settle();
    }
}
