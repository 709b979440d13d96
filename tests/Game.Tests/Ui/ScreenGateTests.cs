/*
 * Walks a player through the running game and checks what may appear over which screen: mail
 * links, top banners, floating news, tooltips, popups and offers. The constructor lets a fresh
 * Tourist arrive for each test and Dispose ends his visit. A test typically asks a manager, an
 * event bus or ScreenGate to show something, lets game time go by with Pass, Until or WaitFor, and
 * then reads the current view or the text on display. Managers and models come from
 * ApplicationFacade, so they are shared state, and the order of request, waiting and check
 * matters.
 */
using System.Numerics;
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Kelvar.Game.Tests.Battles;
using Kelvar.Game.Tests.Breeding;
using Kelvar.Game.Tests.Exploration;
using Kelvar.Game.Tests.Quests;
using Kelvar.Game.Tests.Roster;
using Kelvar.Game.Tests.Shop;
using Kelvar.Game.Tests.Raid;
using Kelvar.LocalServices.Features;
using Kelvar.Navigation;
using Kelvar.Shop;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;
using SkiaSharp;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar.Game.Tests.Ui;

public sealed class ScreenGateTests : IDisposable
{
    private readonly Tourist _tourist = new("veteran");

    public ScreenGateTests() => _tourist.Arrive();

    public void Dispose() => _tourist.Dispose();

    /// <summary>
    /// Follows a link twice, once during a battle and once under an open popup, and expects the
    /// current view to stay as it is both times.
    /// </summary>
    [Fact]
    public void A_link_brings_up_the_mail_only_where_it_disturbs_nothing()
    {
        BattleWalks.OpenTeamScreen(_tourist, 1, 3, 4);
        var fight = BattleWalks.Begin(_tourist);
        fight.Rest();
        Follow("welcome");
        Assert.IsType<BattleView>(Tourist.Screen.CurrentView);

        // Nor does what he has bought before, when the answers come only now.
        new Delivery(null, [], [], RewardTour.Gain(new() { [ResourceType.Coin] = 5 })).Take();
        // Two deliveries in a row show that news held back during a battle is gathered: after
        // leaving, both stand in one text, a line for each, in the order in which they were taken.
        new Delivery(null, [], [], RewardTour.Gain(new() { [ResourceType.Fish] = 7 })).Take();
        _tourist.Pass(0.5f);
        Assert.DoesNotContain("Coins", _tourist.Read("FloatingNotification"), StringComparison.Ordinal);
        Assert.IsType<BattleView>(Tourist.Screen.CurrentView);
        fight.Leave();
        _tourist.Until(() => _tourist.Read("FloatingNotification") == "Coins ×5\nFish ×7", "the news of both");

        _tourist.Restart();
        ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<LegalPopupHandler>();
        _tourist.WaitForPopup<LegalPopupHandler>();
        Follow("first-come");
        Assert.IsType<HomeView>(Tourist.Screen.CurrentView);
        // The mails are counted in the server's account, not on screen. Both campaigns, the one
        // followed in battle and the one followed under the popup, must have arrived although
        // neither link opened the mail.
        Assert.Equal(2, _tourist.World.Accounts.Find(1)!.Player!.Mail.Mails.Count(mail => mail.Letter is "from a friend" or "early bird"));
    }

    /// <summary>
    /// Queues two banners of the same kind and keeps hold of the second. Entering the battle info
    /// while the first is up must not bring the second one on; only the return to the map does.
    /// </summary>
    [Fact]
    public void A_banner_leaves_when_the_enemies_come_and_the_next_one_waits_for_the_map()
    {
        BattleWalks.OpenTeamScreen(_tourist, 1, 2, 2);
        _tourist.Back();
        _tourist.WaitFor<RootExplorationView>();
        var navigation = ApplicationFacade.GetManager<KelvarNavigationManager>();
        navigation.EnqueueTopBanner<MissionCompletedTopBannerHandler>(out _);
        navigation.EnqueueTopBanner<MissionCompletedTopBannerHandler>(out var next);
        navigation.DoShowAllTopBanners();
        _tourist.Until(static () => Tourist.Screen.CurrentTopBanner is { GameObject.Active: true });

        _tourist.Tap("node2");
        _tourist.WaitFor<BattleInfoView>();
        Assert.False(next.TopBannerView.GameObject.Active);

        _tourist.Back();
        _tourist.Until(() => next.TopBannerView.GameObject.Active);
    }

    /// <summary>
    /// Takes one banner through a popup, which it outlives, and into a dialogue, which hides it,
    /// then queues another during the dialogue that may come only when the talking is over.
    /// </summary>
    [Fact]
    public void A_banner_makes_way_for_a_popup_and_waits_while_somebody_speaks()
    {
        // Raised so that the banner's own time does not run out during the test. Otherwise a
        // hidden banner would not prove that the popup or the dialogue has hidden it.
        OrvaneConfig.LoadedConfig!.MissionsConfig!.TopBannerDelay = 30;
        _tourist.EnterHatchery();
        _tourist.Settle();
        var navigation = ApplicationFacade.GetManager<KelvarNavigationManager>();
        navigation.EnqueueTopBanner<MissionCompletedTopBannerHandler>(out var banner);
        banner.TitleText = "Task “Knock, Knock” done!";
        navigation.DoShowAllTopBanners();
        _tourist.Until(static () => Tourist.Screen.CurrentTopBanner is { GameObject.Active: true });

        _tourist.Tap("nests/hatch");
        var popup = _tourist.WaitForPopup<HatchingPopupHandler>();
        _tourist.Pass(0.6f);
        Assert.False(banner.TopBannerView.GameObject.Active);

        popup.Close();
        _tourist.Pass(1);
        // It is the same handler as before the popup, so the banner was only put aside and not
        // replaced by a new one.
        Assert.True(banner.TopBannerView.GameObject.Active);
        ApplicationFacade.GetModel<ExplorationModelV2>().CurrentDialogueData = DialoguesDatabase.Get().GetDialogueById("lantern_night_end");
        navigation.GoToView<DialogueView>();
        _tourist.WaitFor<DialogueView>();
        Assert.False(banner.TopBannerView.GameObject.Active);
        navigation.EnqueueTopBanner<MissionCompletedTopBannerHandler>(out var next);
        next.TitleText = "Task “Knock, Knock, Knock” done!";
        navigation.DoShowAllTopBanners();
        _tourist.Pass(0.5f);
        // The pattern also accepts a banner whose view does not exist yet, which is possible here
        // because this one has not been shown before.
        Assert.False(next.TopBannerView is { GameObject.Active: true });
        // Steps back once a second until the dialogue is left, so the test does not depend on how
        // many lines the dialogue has.
        while (Tourist.Screen.CurrentView is DialogueView)
        {
            _tourist.Back();
            _tourist.Pass(1);
        }

        _tourist.Until(() => next.TopBannerView is { GameObject.Active: true });
    }

    /// <summary>
    /// Tapping the panel leads to the missions and must use the banner up, even though its long
    /// delay has not run out.
    /// </summary>
    [Fact]
    public void A_banner_that_the_player_has_followed_comes_no_more()
    {
        OrvaneConfig.LoadedConfig!.MissionsConfig!.TopBannerDelay = 30;
        var navigation = ApplicationFacade.GetManager<KelvarNavigationManager>();
        navigation.EnqueueTopBanner<MissionCompletedTopBannerHandler>(out _);
        navigation.DoShowAllTopBanners();
        _tourist.Until(static () => Tourist.Screen.CurrentTopBanner is { GameObject.Active: true });
        _tourist.Pass(0.6f);
        _tourist.Tap("notification/panel");
        _tourist.WaitFor<MissionsView>();
        _tourist.Settle();

        // Closing a popup is what brings an interrupted banner back, as the test before this one
        // shows. Opening and closing one here proves that the followed banner is gone and not
        // merely hidden.
        DropRatePopupHandler.ShowOdds(ApplicationFacade.GetModel<ShopModel>().DailyGacha!);
        _tourist.WaitForPopup<DropRatePopupHandler>().Close();
        _tourist.Pass(1);
        Assert.Null(Tourist.Screen.CurrentTopBanner);
    }

    /// <summary>
    /// Measures the banner's panel on three views against the strip at the upper edge and against
    /// the ribbons that carry titles.
    /// </summary>
    [Fact]
    public void A_banner_leaves_the_counters_and_the_title_in_sight()
    {
        var navigation = ApplicationFacade.GetManager<KelvarNavigationManager>();
        AssertClear<HomeView>();
        navigation.LoadMenuViewsWith<MissionsView>(removeLoadScreen: true);
        AssertClear<MissionsView>();
        navigation.LoadMenuViewsWith<ArenaView>(removeLoadScreen: true);
        AssertClear<ArenaView>();

        // Must find the screen calm, since a popup would push the banner away. It therefore waits,
        // closes popups and waits again before it queues its own banner, and at the end lets that
        // banner run out so that the next view starts without one.
        void AssertClear<TView>() where TView : class
        {
            // The strip of 120 units below the upper edge has to stay free, and overlaps of up to
            // 8 units with a ribbon are let pass.
            const float counters = 120, hair = 8;
            _tourist.WaitFor<TView>();
            _tourist.Pass(2);
            _tourist.ClosePopups();
            _tourist.Pass(1);
            navigation.EnqueueTopBanner<MissionCompletedTopBannerHandler>(out var banner);
            banner.TitleText = "Task “Peacekeeper” done!";
            navigation.DoShowAllTopBanners();
            _tourist.Until(() => Tourist.Screen.CurrentTopBanner is { GameObject.Active: true });
            _tourist.Pass(0.6f);
            var panel = PlaceOf(_tourist.FindAll("notification/panel").Single());
            // Stage coordinates have their origin in the middle and Y grows upwards, so the upper
            // edge is at half the height. On a stage 2400 high the panel could reach up to 1200 -
            // 120 = 1080.
            Assert.True(panel.Max.Y <= (StageSpace.Size.Y / 2) - counters, $"{typeof(TView).Name}: {panel.Max}");
            foreach (var ribbon in _tourist.FindAll<Picture>().Where(static picture => picture.Art?.Name.StartsWith("ui/ribbon", StringComparison.Ordinal) == true))
            {
                var title = PlaceOf(ribbon.GameObject);
                // Compares heights only and ignores where the two stand sideways. With a panel
                // from 900 to 1080, a ribbon from 1075 to 1150 passes because 1075 is not below
                // 1072, while one that starts at 1060 fails.
                Assert.False(title.Min.Y < panel.Max.Y - hair && title.Max.Y > panel.Min.Y + hair, $"{typeof(TView).Name}: {panel.Min}–{panel.Max} covers {title.Min}–{title.Max}");
            }

            _tourist.Until(() => Tourist.Screen.CurrentTopBanner == null);
        }
    }

    /// <summary>
    /// Tells one piece of news and puts a banner, a popup and the quests in its way in turn. Each
    /// interruption comes as soon as the text is seen, so it has hardly been on display and must
    /// return every time.
    /// </summary>
    [Fact]
    public void News_wait_for_a_banner_and_come_again_after_a_popup()
    {
        var navigation = ApplicationFacade.GetManager<KelvarNavigationManager>();
        navigation.EnqueueTopBanner<MissionCompletedTopBannerHandler>(out var banner);
        banner.TitleText = "Done";
        navigation.DoShowAllTopBanners();
        _tourist.Until(() => Tourist.Screen.CurrentTopBanner is { GameObject.Active: true });
        ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().Tell("New");
        _tourist.Pass(0.5f);
        Assert.Empty(_tourist.Read("FloatingNotification"));

        _tourist.Until(IsTold, "the news to follow the banner");
        // The text may appear only when the banner is gone altogether, not just hidden.
        Assert.Null(Tourist.Screen.CurrentTopBanner);

        navigation.ShowPopup<LegalPopupHandler>();
        var popup = _tourist.WaitForPopup<LegalPopupHandler>();
        _tourist.Pass(0.5f);
        Assert.Empty(_tourist.Read("FloatingNotification"));

        popup.Close();
        _tourist.Until(IsTold, "the news to come again");

        _tourist.OpenQuests();
        _tourist.Pass(0.5f);
        Assert.Empty(_tourist.Read("FloatingNotification"));

        _tourist.Back();
        _tourist.Until(IsTold, "the news to leave the quests alone");

        bool IsTold() => _tourist.Read("FloatingNotification") == "New";
    }

    /// <summary>
    /// Sets news apart from tips. News cut short by a change of screen is shown once more, whereas
    /// a tip never returns and instead reports through its callback whether it was left unread.
    /// </summary>
    [Fact]
    public void What_is_told_leaves_with_its_screen_and_only_news_come_again()
    {
        var unread = 0;
        var messages = ApplicationFacade.GetEventBus<FloatingNotificationEventBus>();
        messages.Tell("News");
        _tourist.Until(() => _tourist.Read("FloatingNotification") == "News");
        GoOn();
        _tourist.Until(() => _tourist.Read("FloatingNotification") == "", "the news to leave");
        _tourist.Until(() => _tourist.Read("FloatingNotification") == "News", "the news to come again");
        // This time nothing interrupts the news, so it ends by itself and does not run into the
        // tips below.
        _tourist.Until(() => _tourist.Read("FloatingNotification") == "", "the news to be over");
        _tourist.Back();

        // A tip seen for 1.5 seconds counts as read, one seen for 0.3 does not. The counter is not
        // reset between the rounds, so the order matters: it stays at 0 after the first and
        // reaches 1 with the second.
        foreach (var (secondsToRead, expected) in new[] { (1.5f, 0), (0.3f, 1) })
        {
            messages.TellTip("Tip", seen: static () => { }, unread: () => unread++);
            _tourist.Until(() => _tourist.Read("FloatingNotification") == "Tip");
            _tourist.Pass(secondsToRead);
            GoOn();
            _tourist.WaitFor<MissionsView>();
            _tourist.Pass(0.5f);
            Assert.Empty(_tourist.Read("FloatingNotification"));
            Assert.Equal(expected, unread);
            _tourist.Back();
            _tourist.Pass(1);
            Assert.Empty(_tourist.Read("FloatingNotification"));
        }

        static void GoOn() => ApplicationFacade.GetManager<KelvarNavigationManager>().LoadMenuViewsWith<MissionsView>(removeLoadScreen: true);
    }

    /// <summary>
    /// Covers both directions: a popup that opens later removes the tooltip, and a tooltip asked
    /// for while the popup is open vanishes when that popup closes.
    /// </summary>
    [Fact]
    public void A_tooltip_lies_on_no_later_popup_and_goes_with_the_one_that_it_tells_about()
    {
        AskAboutEggs();
        ScreenGate.Offer(static () => ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<LegalPopupHandler>());
        var popup = _tourist.WaitForPopup<LegalPopupHandler>();
        Assert.False(Tourist.Screen.IsToolTipDisplayed());

        AskAboutEggs();
        popup.Close();
        _tourist.Settle();
        Assert.False(Tourist.Screen.IsToolTipDisplayed());

        void AskAboutEggs()
        {
            ApplicationFacade.GetEventBus<TooltipEventBus>().ShowResourceTooltip.Invoke(ResourceType.Egg, true);
            _tourist.Pass(0.6f);
            Assert.True(Tourist.Screen.IsToolTipDisplayed());
        }
    }

    /// <summary>
    /// Each look lasts at least 1.6 seconds before a popup cuts it off. After the first the news
    /// must still come back, after the second it must not. Interruptions that come at once do not
    /// use it up in the same way, as the test of news and banners shows.
    /// </summary>
    [Fact]
    public void News_that_have_been_interrupted_twice_have_been_read()
    {
        ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().Tell("New");
        for (var looks = 0; looks < 2; looks++)
        {
            _tourist.Until(() => _tourist.Read("FloatingNotification") == "New", "the news");
            _tourist.Pass(1.6f);
            ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<LegalPopupHandler>();
            var popup = _tourist.WaitForPopup<LegalPopupHandler>();
            _tourist.Until(() => _tourist.Read("FloatingNotification") == "");
            popup.Close();
        }

        _tourist.Pass(2);
        Assert.Empty(_tourist.Read("FloatingNotification"));
    }

    /// <summary>
    /// Checks two things about a message shown while the screen slides in: it is dropped if the
    /// player moves on before the slide ends, and otherwise it gets its full time on display
    /// afterwards.
    /// </summary>
    [Fact]
    public void A_message_waits_for_its_screen_without_losing_time_and_never_flashes_up_for_who_has_gone_on()
    {
        const float slide = 0.3f;
        Stage.Current.TakeStill = static () => SKImage.Create(new SKImageInfo(1, 1));
        var messages = ApplicationFacade.GetEventBus<FloatingNotificationEventBus>();
        SlideIn();
        messages.Show("Soon gone");
        _tourist.Pass(slide / 2);
        ApplicationFacade.GetEventBus<TutorialsEventBus>().FtueViewLoaded.Invoke();
        // Looks after every single frame, because a message that flashes up for one frame would
        // slip through a longer wait.
        for (var frame = 0; frame < 40; frame++)
        {
            _tourist.Stage.Run(frames: 1);
            Assert.Empty(_tourist.Read("FloatingNotification"));
        }

        messages.Show("New");
        // Measured without a slide, this is the yardstick for the second message.
        var whole = Measure();
        SlideIn();
        messages.Show("New");

        // Of a double click that has led here, the second may come so late. It has nothing to do with what nobody has seen yet.
        _tourist.Pass(slide / 3);
        _tourist.TapAt(new Vector2(0, 800));
        // Makes sure that the tap has come while the slide is still going on; later it would not
        // test what it is meant to.
        Assert.True(Tourist.Screen.ScreenFade!.Glides);

        // The slide takes about twenty frames.
        Assert.Equal(whole, Measure(), 8f);

        // Starts the slide directly on the fade, one screen height below, without changing the
        // view.
        void SlideIn() => Tourist.Screen.ScreenFade!.Begin(from: new Vector2(0, -StageSpace.Size.Y));

        // Counts the frames from the first in which the message can be read to the first in which
        // it cannot. The wait before it appears is left out, so a slide does not lengthen the
        // result.
        int Measure()
        {
            _tourist.Until(IsThere);
            var start = FrameTime.FrameCount;
            _tourist.Until(() => !IsThere());
            return FrameTime.FrameCount - start;
        }

        bool IsThere() => _tourist.Read("FloatingNotification") == "New";
    }

    /// <summary>
    /// The first callback of an offer shows it, the second runs when it is left out. At home
    /// nothing stands in the way. At the second offer a purchase is still unanswered, and the
    /// player leaves for the fishery before it can be shown.
    /// </summary>
    [Fact]
    public void What_waits_to_be_shown_stays_away_from_the_screen_that_the_player_has_gone_to_meanwhile()
    {
        List<string> ends = [];
        ScreenGate.Offer(() => ends.Add("shown at home"), () => ends.Add("left out"));
        _tourist.Until(() => ends.Count == 1);

        // It waits for the answer to what he has asked for.
        ApplicationFacade.GetManager<IBackend>().ShopBuyOffer(new() { OfferID = "coins_small" });
        ScreenGate.Offer(() => ends.Add("shown at the pier"), () => ends.Add("left out"));
        ApplicationFacade.GetManager<KelvarNavigationManager>().LoadMenuViewsWith<FisheryView>(removeLoadScreen: true);
        _tourist.WaitFor<FisheryView>();
        Assert.Equal(["shown at home", "left out"], ends);
    }

    /// <summary>
    /// An offer becomes active just before the reward is collected, yet the dialogue must come
    /// first. That the offer is still among the new ones proves that it was not used up unseen.
    /// </summary>
    [Fact]
    public void Nothing_is_offered_between_a_victory_and_what_the_story_says_about_it()
    {
        BattleWalks.OpenTeamScreen(_tourist, 1, 1, 5);
        BattleWalks.Begin(_tourist).Play();
        BattleWalks.WaitForResult<BattleVictoryScreen>(_tourist);
        _tourist.Change(player => player.Shop.Triggered.Activate("training_pack"));
        _tourist.Tap("collect");
        _tourist.SeeRewards();
        _tourist.WaitFor<DialogueView>();
        Assert.Contains("training_pack", ShopUtil.ConsumeNewOffers().Select(offer => offer.Offer.Id));
    }

    /// <summary>
    /// Follows an offer into the shop and back again: offer, upsell, shop, then upsell, the same
    /// kind of offer popup and at last the map. Without runes the purchase cannot go through, which
    /// is what leads to the upsell.
    /// </summary>
    [Fact]
    public void The_shop_that_an_offer_after_a_victory_led_to_can_be_left_and_the_offer_stands()
    {
        BattleWalks.OpenTeamScreen(_tourist, 1, 2, 5, player => player.Wallet[ResourceType.Rune] = 0);
        BattleWalks.Begin(_tourist).Play();
        BattleWalks.WaitForResult<BattleVictoryScreen>(_tourist);
        _tourist.Change(player => Array.ForEach(["travel_pack", "training_pack"], player.Shop.Triggered.Activate));
        _tourist.Tap("collect");
        _tourist.SeeRewards();
        _tourist.WaitForPopup<NewOfferPopupHandler>();
        _tourist.Tap("buy");
        _tourist.WaitForPopup<UpsellPopupHandler>();
        _tourist.Tap("ConfirmationButtonBlock/button");
        _tourist.WaitFor<ShopView>();
        _tourist.Back();
        _tourist.WaitForPopup<UpsellPopupHandler>();
        _tourist.Back();
        Assert.Equal("training_pack", _tourist.WaitForPopup<NewOfferPopupHandler>().OfferId);
        _tourist.Back();
        // Either view will do, since the story may have something to say before the map is
        // reached.
        _tourist.Until(() => Tourist.Screen.CurrentView is RootExplorationView or DialogueView);
    }

    /// <summary>
    /// Cuts the connection from within the transaction event, so the purchase is under way when its
    /// answer is lost. Reaching the map shows that the walk after the victory does not hang on that
    /// answer.
    /// </summary>
    [Fact]
    public void The_way_goes_on_after_a_victory_when_the_news_of_a_purchase_is_lost()
    {
        BattleWalks.OpenTeamScreen(_tourist, 1, 2, 5);
        BattleWalks.Begin(_tourist).Play();
        BattleWalks.WaitForResult<BattleVictoryScreen>(_tourist);
        _tourist.Change(static player => player.Shop.Triggered.Activate("victory_feast"));
        _tourist.Tap("collect");
        _tourist.SeeRewards();
        _tourist.WaitForPopup<NewOfferPopupHandler>();

        // The store has been paid, and what the server says of it stays on the way.
        ApplicationFacade.GetEventBus<IapEventsBus>().OnTransaction.ConnectOnce(static (_, _) =>
            ApplicationFacade.GetService<IGameServer>()!.Disconnect(new DisconnectionSocketException()));
        _tourist.Tap("buy");
        _tourist.WaitFor<RootExplorationView>();
    }

    /// <summary>
    /// Asks to close twice: going back from the question keeps the game and the battle, the button
    /// in it quits. After the restart the node must still remember that its dialogue has been seen.
    /// </summary>
    [Fact]
    public void Closing_the_window_over_a_battle_asks_first_and_the_scene_before_it_is_not_played_again()
    {
        MapWalks.GoTo(_tourist, 1, 3, 6);
        _tourist.Tap("play");
        MapWalks.WaitForBattle(_tourist);
        _tourist.Tap("node6");
        _tourist.WaitFor<BattleInfoView>();

        // It is paid for by the time at which he could be asked.
        _tourist.Tap("action");
        _tourist.Stage.Stage.AskToClose();
        _tourist.WaitForPopup<FleePopupHandler>();
        _tourist.Back();
        Assert.Equal((false, true), (_tourist.Stage.Stage.HasQuit, Tourist.Screen.CurrentView is BattleView));
        _tourist.Stage.Stage.AskToClose();
        _tourist.WaitForPopup<FleePopupHandler>();
        _tourist.Tap("button");
        _tourist.Until(() => _tourist.Stage.Stage.HasQuit);

        _tourist.Restart();
        Assert.Equal(NodeState.PreBattleDialogueSeen, MapWalks.Map.ExplorationState!.CurrentNodeState);
    }

    /// <summary>
    /// Converts into stage coordinates, so that objects with different parents can be compared with
    /// each other.
    /// </summary>
    private static Rect PlaceOf(GameObject shown) => StageSpace.ToStage(shown.Transform, shown.Transform.Rect);

    /// <summary>
    /// The link is only handed over by Open; the focus event, as when the player returns to the
    /// game, follows it. The hook must have a listener by then, so the game has to be running.
    /// </summary>
    private void Follow(string campaign)
    {
        DeepLink.Open($"kelvar://gift?campaignId={campaign}");
        RuntimeHook.OnApplicationFocused!.Invoke(true);
        _tourist.Settle();
    }
}
