/*
 * Plays the shop's draws, boxes and meter through a simulated player and checks what he pays, wins
 * and sees. The constructor brings him into the game and Dispose ends it, and as xUnit builds a
 * new instance for every test case, each starts from a fresh veteran. A test usually opens the
 * market, goes to a draw or box by its id, taps, and waits for the view that must follow. Player,
 * screen and models are reached through static members that speak of the running game, so a value
 * to compare with has to be noted before the step that changes it.
 */
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Kelvar.Game.Tests.Backend;
using Kelvar.Game.Tests.Core;
using Kelvar.Game.Tests.Roster;
using Kelvar.Shop;
using Ombrel.Brimlo;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Draws;

public sealed class MarketTests : IDisposable
{
    private readonly Tourist _tourist = new("veteran");

    public MarketTests() => _tourist.Arrive();

    /// <summary>
    /// Counted anew at each read, so a test has to copy it before it acts. As a tuple, dragons and
    /// runes are compared in one assertion.
    /// </summary>
    private static (int Dragons, int Runes) Belongings => (Tourist.Player.Dragons.AllDragons.Count(), Tourist.Player.GetResourceAmount(ResourceType.Rune));

    public void Dispose() => _tourist.Dispose();

    [Fact]
    public void Closing_the_game_during_a_reveal_loses_nothing_and_it_can_open_at_the_free_draw()
    {
        var (dragons, runes) = Belongings;
        _tourist.OpenMarket();
        _tourist.OpenDraw("draw_daily");
        _tourist.Tap("multiple");
        _tourist.WaitForPopup<RuneConfirmationPopupHandler>();
        _tourist.Tap("button");
        // Once the cards are on screen the draw has been made. The restart that follows skips
        // them, so what was won has to come from what was kept.
        _tourist.WaitFor<RewardSequenceView>();

        // The player doesn't arrive by himself here, which lets the test start the game and hook
        // into its loading first.
        _tourist.Restart(TimeSpan.FromHours(8), arrives: false);
        _tourist.Game.Start();
        // The handler sets the toggle when the online options are complete, since it needs the
        // loaded config. It has to be connected before Until lets the game run on.
        TestGame.Application.InitOnlineOptionsComplete.Connect(static () => OrvaneConfig.LoadedConfig!.GoToGachaConfig!.GachaRedirectToggle = true);
        // The list can already be the current view while the splash screen still covers it, so
        // both are asked.
        _tourist.Until(() => Tourist.Screen.CurrentView is ShopGachaView && !SplashScreenView.IsShown);
        _tourist.Settle();
        _tourist.ClosePopups();
        // The multiple draw brings eleven dragons for 250 runes. Both must show after the restart,
        // though the cards were never seen to their end.
        Assert.Equal((dragons + 11, runes - 250), Belongings);
        // Pictures arrive after the cards they belong to, so this waits until each card in the
        // list holds one whose art was loaded under a "cdn:" name.
        _tourist.Until(() => _tourist.FindAll<ShopGachaItemUI>().TrueForAll(static card =>
            card.GetComponentsInChildren<Picture>().Exists(static picture => picture.Art?.Name.StartsWith("cdn:", StringComparison.Ordinal) == true)));

        _tourist.OpenDraw("draw_daily");
        _tourist.Tap("single");
        _tourist.TakeRewards();
        // The single draw is the free one of the day: a twelfth dragon, and still 250 runes less
        // than at the start.
        Assert.Equal((dragons + 12, runes - 250), Belongings);
        // The free draw has just been used, so a little less than a day is left and the hours read
        // 23.
        Assert.Contains("23h", _tourist.Read("nextFree"));
    }

    [Fact]
    public void The_boost_of_a_draw_is_explained_after_the_next_one_when_the_game_was_closed_during_the_first()
    {
        _tourist.OpenMarket();
        Draw();
        // Restarting while the cards are shown closes the game before the boost could be
        // explained, so the explanation is still owed after the second draw.
        _tourist.WaitFor<RewardSequenceView>();
        _tourist.Restart();

        _tourist.OpenMarket();
        Draw();
        _tourist.SeeRewards();
        _tourist.WaitForPopup<TrustBoostPopupHandler>();
        _tourist.ClosePopups();

        // It promises as much as it brings.
        var promised = ApplicationFacade.GetModel<ShopModel>().TrustRewardsByRarity.Values.SelectMany(static trusts => trusts).ToList();
        // Kept in the order of the promised list, so that Zip below pairs each promise with the
        // points held before the draw.
        var before = promised.ConvertAll(static trust => Tourist.Player.GetTrustPoints(trust.Key));
        _tourist.TapAndAgree("single");
        _tourist.SeeRewards();
        // One kept promise is enough, as a single draw needn't serve every rarity. With 40 points
        // before and 10 promised, exactly 50 must be there now.
        Assert.Contains(promised.Zip(before), static trust => Tourist.Player.GetTrustPoints(trust.First.Key) == trust.Second + trust.First.Value);
        // The explanation comes once. Having no popup at all passes too, because the type of null
        // is not the handler's.
        Assert.IsNotType<TrustBoostPopupHandler>(Tourist.Screen.CurrentPopup?.CurrentHandler);

        // Looks the event's draw up at each call, so the second one goes by what the shop offers
        // after the restart.
        void Draw()
        {
            _tourist.OpenDraw(ShopUtil.GetTrustEvents()[0].Id!);
            _tourist.TapAndAgree("single");
        }
    }

    /// <summary>It would hide the title, and the list shows the same meter.</summary>
    [Fact]
    public void The_meter_s_banner_stays_away_from_the_list_also_when_it_has_waited_for_another()
    {
        _tourist.OpenMarket();
        _tourist.OpenDraw("draw_daily");
        // Another banner goes first, so that the meter's has to queue behind it.
        ServedGame.Navigation.EnqueueTopBanner<MissionCompletedTopBannerHandler>(out _);
        _tourist.TapAndAgree("single");
        _tourist.TakeRewards();
        // Both banners must be in the queue before the player goes back, or the meter's wouldn't
        // have waited for the other while he left.
        _tourist.Until(static () => ServedGame.Navigation.Model.TopBannerQueue.Count == 2);
        _tourist.Back();
        _tourist.WaitFor<ShopGachaView>();
        // This also holds once no banner is left. The assertion below then tells whether the
        // meter's has taken the place of the first.
        _tourist.Until(static () => ServedGame.Navigation.Model.CurrentTopBanner?.CurrentHandler is not MissionCompletedTopBannerHandler);

        Assert.Null(ServedGame.Navigation.Model.CurrentTopBanner);
    }

    [Fact]
    public void Whoever_taps_an_egg_on_the_shelves_comes_to_the_draw_of_the_day_and_a_dragon_only_hops()
    {
        _tourist.OpenMarket();
        _tourist.ScrollTo("eggShelf");
        _tourist.Settle();
        // Found once and used for both taps: things on the shelf are told apart by the name of
        // their art.
        var shelf = _tourist.FindAll("eggShelf")[0].GetComponentsInChildren<Hopper>();
        _tourist.Tap(shelf.Find(static thing => thing.GetComponent<Picture>()!.Art!.Name.Contains("dragon"))!);
        _tourist.Settle();
        // The dragon's tap has had time to take effect, and the list is still the current view.
        Assert.IsType<ShopGachaView>(Tourist.Screen.CurrentView);

        _tourist.Tap(shelf.Find(static thing => thing.GetComponent<Picture>()!.Art!.Name.Contains("egg"))!);
        _tourist.WaitFor<GachaView>();
        Assert.Equal("draw_daily", ApplicationFacade.GetModel<ShopModel>().CurrentGachaData!.Id);
    }

    /// <summary>Nobody asks about tokens, and who taps in one go sees too late that the cards are over.</summary>
    [Fact]
    public void Who_taps_through_the_cards_of_a_draw_doesnt_pay_for_the_next_one()
    {
        _tourist.OpenMarket();
        _tourist.OpenDraw("draw_epic");
        // The button's place is noted while it can be found. Later taps go to that point whatever
        // lies there, as an impatient finger would.
        var place = Inspection.MiddleOf(_tourist.FindAll("single")[0].Transform);
        var tokens = Tourist.Player.GetResourceAmount(ResourceType.DragonTokenPremium);
        _tourist.Tap("single");
        _tourist.WaitFor<RewardSequenceView>();
        // Taps every 0.15 seconds until the cards are gone, so the last ones fall close to the
        // moment at which the button comes back.
        while (Tourist.Screen.CurrentView is RewardSequenceView)
        {
            _tourist.TapAt(place);
            _tourist.Pass(0.15f);
        }

        // One more tap shortly after the cards must still be ignored. The second that follows
        // gives a draw time to start and to be paid, so that the count below would show it.
        _tourist.Pass(0.3f);
        _tourist.TapAt(place);
        _tourist.Pass(1);
        Assert.Equal(tokens - 1, Tourist.Player.GetResourceAmount(ResourceType.DragonTokenPremium));

        // The button isn't dead for good: more than a second after the cards, the same tap draws
        // again.
        _tourist.TapAt(place);
        _tourist.WaitFor<RewardSequenceView>();
    }

    /// <summary>The box hides its buttons during the draw, and shows them again after the cards.</summary>
    [Fact]
    public void Who_taps_through_the_cards_of_a_box_doesnt_pay_for_the_next_one()
    {
        // Without the question a stray tap would pay at once, which is the case to be tested.
        GameSettings.Settings.RuneConfirmationEnabled = false;
        _tourist.OpenMarket();
        _tourist.ScrollTo(DrawWalks.Box);
        _tourist.Tap(DrawWalks.Box);
        _tourist.WaitFor<DraftBoxView>();
        var place = Inspection.MiddleOf(_tourist.FindAll("draft")[0].Transform);
        _tourist.TapAt(place);
        _tourist.WaitFor<RewardSequenceView>();
        // Counted when the cards are already shown, so the first draw is paid and any further loss
        // would come from a second one.
        var runes = Tourist.Player.GetResourceAmount(ResourceType.Rune);
        while (Tourist.Screen.CurrentView is RewardSequenceView)
        {
            _tourist.TapAt(place);
            _tourist.Pass(0.15f);
        }

        _tourist.Pass(0.3f);
        _tourist.TapAt(place);
        _tourist.Pass(1);
        // The setting is reached through a static member, so it is put back before the comparison,
        // which may throw.
        GameSettings.Settings.RuneConfirmationEnabled = true;

        Assert.Equal(runes, Tourist.Player.GetResourceAmount(ResourceType.Rune));
    }

    [Fact]
    public void Only_a_draw_that_the_player_can_pay_has_an_inviting_button()
    {
        // Without tokens the draw has to be paid in runes, and 300 are enough for a single one but
        // not for the multiple one. Hence green for the first button and blue for the second.
        _tourist.Change(static player => (player.Wallet[ResourceType.Rune], player.Wallet[ResourceType.DragonTokenPremium]) = (300, 0));
        _tourist.OpenMarket();
        _tourist.OpenDraw("draw_epic");

        Assert.Equal(["ui/button_green", "ui/button_blue"], new[] { "single", "multiple" }.Select(button => _tourist.FindAll(button)[0].GetComponent<Picture>()!.Art!.Name));
    }

    [Fact]
    public void Whoever_is_led_to_a_free_draw_uses_no_token_before_that_of_the_day()
    {
        // With the counts cleared, the draw of the day is unused and comes before the one that
        // would take a token.
        _tourist.Change(static player => player.Game.ShopState.Gachas.Clear());
        Assert.Equal("draw_daily", ShopUtil.FindFreeDraw()?.Id);

        // Counting one free draw uses up that of the day, so the search goes on to the next draw.
        _tourist.Change(static player => player.Draws.Count(new() { Id = "draw_daily" }, Currency.Free));
        Assert.Equal("draw_epic", ShopUtil.FindFreeDraw()?.Id);
    }

    [Fact]
    public void A_draw_of_an_event_is_counted_while_it_is_free()
    {
        var shop = ApplicationFacade.GetModel<ShopModel>();
        // Leaps day by day until an event offers a free draw, for 28 days at most. If none turns
        // up, FindFree gives null and the test ends with an exception below.
        for (var day = 0; day < 28 && FindFree() == null; day++)
        {
            _tourist.Leap(TimeSpan.FromDays(1));
            _tourist.Settle();
        }

        _tourist.OpenMarket();
        _tourist.OpenDraw(FindFree()!.Id!);
        // Other draws may be free as well, so the count is compared with itself: from 3 it must
        // fall to 2.
        var free = ShopUtil.CountFreeDraws();
        _tourist.Tap("single");
        _tourist.WaitFor<RewardSequenceView>();
        Assert.Equal(free - 1, ShopUtil.CountFreeDraws());

        // Gives the first event draw whose single price is free now, or null. A draw without an
        // actual price is passed over.
        Gacha? FindFree() => shop.GetDisplayableGachas(order: false).OfType<Gacha>().FirstOrDefault(static draw =>
            draw.Type == GachaType.Event && ShopUtil.TryGetActualGachaPrice(draw, timeTen: false, out var price) && price.Currency == Currency.Free);
    }

    [Fact]
    public void A_draw_that_ends_while_the_player_is_asked_about_its_price_only_says_that_it_has_ended()
    {
        var (before, draw) = (Belongings, ApplicationFacade.GetModel<ShopModel>().DraftEvents[0]);
        _tourist.OpenMarket();
        _tourist.OpenDraw(draw.DraftObject!.UniqueId!);
        _tourist.Tap("single");
        var question = _tourist.WaitForPopup<RuneConfirmationPopupHandler>();
        // The time left is in milliseconds, so this lands a tenth of a second after the end, with
        // the question still open.
        _tourist.Leap(TimeSpan.FromMilliseconds(ShopUtil.GetTimeLeft(draw) + 100));
        // The answer is given to the handler that was kept from before the leap, so it surely
        // comes after the draw has ended.
        question.OnConfirm();

        Assert.Equal("global_error_gacha_not_available", _tourist.WaitForPopup<ConfirmationPopupHandler>().MessageLocalizationKey);
        Assert.Null(CorePopup.Topmost);
        Assert.Equal(before, Belongings);
    }

    /// <summary>Its next event offers the same box, full again.</summary>
    [Fact]
    public void Who_sleeps_over_an_open_box_until_it_comes_again_is_led_out_and_pays_what_he_reads()
    {
        // One prize is already taken, so a box that came back unchanged could be told from a full
        // one.
        _tourist.Change(static player => player.Draws.Boxes.Take(DrawWalks.Box, "box_eggs"));
        _tourist.OpenMarket();
        _tourist.ScrollTo(DrawWalks.Box);
        _tourist.Tap(DrawWalks.Box);
        _tourist.WaitFor<DraftBoxView>();
        _tourist.Settle();
        // Fourteen days go past the end of this event and into the next one with the same box,
        // while its view stays open.
        _tourist.Stage.Clock.Sleep(TimeSpan.FromDays(14));
        Assert.Equal("global_error_gacha_not_available", _tourist.WaitForPopup<ConfirmationPopupHandler>().MessageLocalizationKey);
        _tourist.ClosePopups();

        // An answer that tells of all draws doesn't bring back what is over.
        Assert.Equal(0, ApplicationFacade.GetModel<DraftsModel>().DraftsStateData!.DraftBoxes.Values.Sum(static box => box.TotalPulls - box.PullsLeft));
    }

    [Fact]
    public void The_light_goes_round_and_stops_on_the_prize_while_nothing_else_can_be_done()
    {
        _tourist.OpenMarket();
        _tourist.ScrollTo(DrawWalks.Box);
        _tourist.Tap(DrawWalks.Box);
        var lottery = _tourist.WaitFor<DraftBoxView>().GetComponent<LotterySequence>()!;
        foreach (var (count, prize) in new[] { (2, 0), (3, 2), (6, 0), (12, 0), (12, 11), (40, 7) })
        {
            var steps = lottery.PlanSteps(count, prize).ToList();
            // The light must go round at least once, end on the prize and slow down at the end.
            // For 12 places and prize 11, 23 steps would do, as 23 % 12 is 11, and the last step
            // must last more than 1.9 times as long as the one before.
            Assert.True(steps.Count >= count && steps.Count % count == prize && steps[^1].Seconds > 1.9 * steps[^2].Seconds, $"{prize} of {count}");
        }

        _tourist.TapAndAgree("draft");
        _tourist.Until(() => _tourist.FindAll("DraftBoxItem/won").Count > 0);
        // Going back is tried while the prize is marked but not yet handed over. It must not lead
        // away, or the rewards below couldn't be taken.
        _tourist.Stage.Press(Key.Back);
        var won = _tourist.FindAll("DraftBoxItem/won").Single().GetComponentInParent<DraftBoxItemUI>()!;
        // The item on screen still shows the old quantity here, though the model already holds the
        // prize. It falls by one when the player is back from the cards.
        var (rewardId, before) = (won.RewardId, won.RemainingQuantity);
        Assert.Equal([rewardId], ApplicationFacade.GetModel<DraftsModel>().DraftsStateData!.DraftBoxes[DrawWalks.Box].DraftedItems.Keys);

        _tourist.TakeRewards();
        _tourist.WaitFor<DraftBoxView>();
        Assert.Equal(before - 1, won.RemainingQuantity);
    }

    [Fact]
    public void A_box_that_was_refilled_during_the_question_isnt_paid_for_again()
    {
        _tourist.Change(player => player.Draws.Boxes.Take(DrawWalks.Box));
        _tourist.OpenMarket();
        _tourist.ScrollTo(DrawWalks.Box);
        _tourist.Tap(DrawWalks.Box);
        _tourist.WaitFor<DraftBoxView>();
        _tourist.Tap("refill");
        _tourist.WaitForPopup<DraftBoxRefreshConfirmationPopupHandler>();
        // The refill happens behind the open question, so the player's yes meets a box that is
        // already full.
        _tourist.Change(player => player.Draws.Boxes.Refresh(DrawWalks.Box));
        _tourist.Tap("button");
        _tourist.Settle();
        // The question has closed, and no message or further question has taken its place.
        Assert.Null(Tourist.Screen.CurrentPopup);
    }

    [Fact]
    public void A_box_that_comes_again_is_full_also_for_who_never_closes_the_game()
    {
        // Asks the shop at each call, so a state that was replaced in the meantime is seen. It
        // gives null when the id doesn't lead to a box.
        static DraftBoxStateData? Box() => (ApplicationFacade.GetModel<ShopModel>().GetGachaById(DrawWalks.Box) as DraftBoxModel)?.State;
        _tourist.Change(static player => player.Draws.Boxes.Take(DrawWalks.Box));
        Assert.Equal(1, Box()!.TotalPulls - Box()!.PullsLeft);

        _tourist.Stage.Clock.Sleep(TimeSpan.FromDays(14));

        // Nothing is opened or restarted: the running game has to notice the new event by itself.
        // Both the drawn items and the remaining pulls must be fresh.
        _tourist.Until(static () => Box() is { DraftedItems.Count: 0 } box && box.PullsLeft == box.TotalPulls);
    }

    [Fact]
    public void A_draw_and_a_box_that_end_in_sight_lead_back_to_the_market()
    {
        var shop = ApplicationFacade.GetModel<ShopModel>();
        _tourist.OpenMarket();
        // The id finds the card in the list, and the event beside it is the one whose time is cut
        // short.
        foreach (var (id, live) in new (string, BrimloEvent)[] { (shop.DraftEvents[0].DraftObject!.UniqueId!, shop.DraftEvents[0]), (DrawWalks.Box, shop.DraftBoxEvents[0]) })
        {
            _tourist.ScrollTo(id);
            _tourist.Tap(id);
            _tourist.Until(() => Tourist.Screen.CurrentView is GachaView or DraftBoxView);
            _tourist.Settle();
            // The event's time now ends at the server's present moment, so it runs out in sight
            // without the clock being moved.
            live.Actual = new(1, ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp, ApplicationFacade.GetService<IBrimloTimeProvider>()!);
            _tourist.WaitForPopup<ConfirmationPopupHandler>();
            _tourist.Tap("button");
            _tourist.WaitFor<ShopGachaView>();
            _tourist.Settle();
            Assert.DoesNotContain(_tourist.FindAll<ShopGachaItemUI>(), card => card.GachaId == id);
        }
    }

    /// <summary>
    /// With 100 points there is nothing to claim and the meter just empties. With 300 there is a
    /// claim worth 2000 coins.
    /// </summary>
    [Theory]
    [InlineData(100, 0)]
    [InlineData(300, 2000)]
    public void A_meter_that_runs_out_in_sight_is_burnt_or_waits_for_its_claim(int points, int coins)
    {
        // The meter runs out eight seconds from now. The coins start at zero, so the sum at the
        // end is what the claim has brought.
        _tourist.Change(player =>
        {
            player.Wallet[ResourceType.Coin] = 0;
            (player.Draws.Meter.State.DraftMeterPoints, player.Draws.Meter.State.ExtraRewardEndTimestamp) = (points, player.Now + 8000);
        });
        _tourist.OpenMarket();
        if (coins > 0)
        {
            _tourist.Tap("claim");
            _tourist.WaitForPopup<DraftMeterUpsellHandler>();

            // The meter's banner hangs over the popup, and can still be tapped.
            _tourist.FindAll<DraftMeterPanel>()[0].OnClaim();
            _tourist.Settle();
            // The second claim, made behind the popup, must not stack another one of the same
            // kind.
            Assert.Single(Tourist.Screen.PopupStack, open => open.CurrentHandler is DraftMeterUpsellHandler);
            _tourist.Tap("standard");
            _tourist.SeeRewards();
        }

        // Both cases end with an empty meter. They differ in the coins that the player has by
        // then.
        _tourist.Until(() => _tourist.Shows("meter", "0 / 2,400"));
        Assert.Equal(coins, Tourist.Player.GetResourceAmount(ResourceType.Coin));
        Assert.Empty(_tourist.Game.TakeErrors());
    }
}
