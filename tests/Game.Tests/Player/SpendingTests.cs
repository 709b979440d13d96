/*
 * Plays whole spendings through the running game, with Tourist tapping, waiting and going back as
 * a player would. A spending that lacks something opens an UpsellPopupHandler, which leads on to a
 * rune confirmation or to the shop. On the way back the need is checked again, and the spending
 * ends in Then, or in Otherwise with a Hindrance. Hold sets the wallet beforehand, while
 * GoToShopFrom and BuyPack walk the parts that many tests share. The game runs on between steps,
 * so a test waits for a popup or view before it acts on it.
 */
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Kelvar.Game.Tests.Arena;
using Kelvar.Game.Tests.Battles;
using Kelvar.Game.Tests.Breeding;
using Kelvar.Game.Tests.Roster;
using Kelvar.Game.Tests.Shop;
using Kelvar.Game.Tests.Village;
using Kelvar.Navigation;
using OmbrelNet.Framework;
using Zodireru.Mvc;
using static Kelvar.Game.Tests.Breeding.NurseryWalks;
using KeptPlayer = Kelvar.LocalServices.Features.Player;

namespace Kelvar.Game.Tests.Player;

/// <summary>A player who lacks what he wants to spend gets it on the way, and then what he wanted.</summary>
public sealed class SpendingTests : IDisposable
{
    private readonly Tourist _tourist = new("veteran");

    public SpendingTests() => _tourist.Arrive();

    private static PlayerModel Player => Tourist.Player;

    public void Dispose() => _tourist.Dispose();

    [Fact]
    public void A_pair_breeds_after_the_fish_for_it_were_bought_in_the_shop()
    {
        // Without runes the missing fish can't be paid for on the spot, so the offer has to lead
        // to the shop.
        Hold((ResourceType.Fish, 0), (ResourceType.Rune, 0));
        _tourist.EnterBreedery();
        _tourist.Pick("twivo_scorchkin");
        _tourist.Pick("saisw_duskpennant");
        _tourist.Tap("panel/main");
        GoToShopFrom(_tourist.WaitForPopup<UpsellPopupHandler>());

        // Fills the wallet while the shop is open, as a purchase would. Going back must then start
        // the breeding without another tap on the button.
        Hold((ResourceType.Fish, 5000));
        _tourist.Back();
        _tourist.Until(Player.IsBreeding);

        Assert.Equal(Owned("twivo_scorchkin").BreedSpot, Owned("saisw_duskpennant").BreedSpot);
        // The fish were there on return, so the offer to pay with runes must not have been carried
        // out as well.
        Assert.Equal(0, Player.GetResourceAmount(ResourceType.Rune));
    }

    [Fact]
    public void A_tap_on_scales_that_are_missing_leads_to_where_they_are_won()
    {
        // Empties every kind of scale, so that whichever one this dragon needs is sure to be
        // missing.
        Hold([.. Enum.GetValues<ResourceType>().Where(static type => type.IsScale()).Select(static type => (type, 0))]);
        _tourist.CareFor("twivo_scorchkin");

        _tourist.Tap(_tourist.FindAll<InspectableResource>().First(static needed => needed.ResourceType.IsScale()));
        _tourist.WaitForPopup<UpsellPopupHandler>();
        _tourist.Tap("button");

        // Scales are won and not bought, so this offer ends at the quests instead of the shop.
        _tourist.WaitFor<TieredQuestView>();
    }

    [Fact]
    public void A_dragon_released_after_a_way_to_the_shop_leaves_its_team_and_is_seen_to_go()
    {
        Hold((ResourceType.Fish, 0), (ResourceType.Rune, 0));
        // Kept now, because the dragon can't be looked up among the player's own once it is
        // released.
        var member = Owned("ramwi_butterhoof").Uid;
        _tourist.CareFor("vansw_nightvane");
        _tourist.Tap("action");
        _tourist.Settle();
        _tourist.Pick("ramwi_butterhoof");
        // Choosing this dragon can raise questions first. Each is confirmed until none is left,
        // however many there are.
        while (Tourist.Screen.CurrentPopup != null)
        {
            _tourist.Tap("button");
            _tourist.Settle();
        }

        _tourist.Tap("action");
        GoToShopFrom(_tourist.WaitForPopup<UpsellPopupHandler>());
        Hold((ResourceType.Fish, 5000));
        _tourist.Back();
        // Going back is enough to carry out the release that was waiting for fish.
        _tourist.Until(() => !Player.Dragons.ContainsKey(member));

        // The dragon is gone from the player's data, but the model still holds it, so the screen
        // can show it leaving.
        Assert.Equal(member, Assert.Single(ApplicationFacade.GetModel<NurturingModel>().ReleasedDragons).DragonUid);
        Assert.DoesNotContain(Player.GetTeams(), team => team.ContainsDragon(member));
    }

    [Fact]
    public void Who_goes_to_the_shop_while_he_chooses_dragons_to_release_finds_his_choice_as_he_left_it()
    {
        _tourist.CareFor("foatu_brinebell");
        _tourist.Tap("action");
        _tourist.Settle();
        _tourist.Pick("sheep_1");
        _tourist.Tap("runes/more");
        _tourist.WaitFor<ShopView>();
        // The roster changes while the shop is open. The choice of sheep_1 has to outlive both the
        // change of screen and the new data.
        _tourist.Change(static player => player.Rewards.GiveDragon("sheep_2"));
        _tourist.Back();
        _tourist.WaitFor<NurturingView>();
        _tourist.Pick("sheep_2");

        _tourist.Tap("action");
        _tourist.WaitForPopup<ConfirmationPopupHandler>();
        _tourist.Tap("yes");
        _tourist.WaitForPopup<LevelUpPopupHandler>();
        // sheep_1 was picked once, before the shop, so its presence here shows that the choice was
        // kept.
        Assert.Equal(["sheep_1", "sheep_2"], ApplicationFacade.GetModel<NurturingModel>().ReleasedDragons.Select(static dragon => dragon.DragonId));
    }

    [Fact]
    public void Who_was_in_the_shop_when_his_dragons_left_has_nothing_chosen_any_more()
    {
        using var answer = new ManualResetEventSlim();
        _tourist.CareFor("foatu_brinebell");
        _tourist.Tap("action");
        _tourist.Settle();
        _tourist.Pick("sheep_3");
        // Holds the release back at the server until the event is set, or for a minute at most, so
        // that the player can reach the shop while the request is still under way.
        _tourist.World.Doorkeeper = command =>
        {
            if (command == "n.nurturing.release")
            {
                answer.Wait(TimeSpan.FromMinutes(1));
            }
        };
        _tourist.Tap("action");
        ShopView.OpenRuneShop(scrollToRunesSection: false);
        _tourist.Until(static () => Tourist.Screen.CurrentView is ShopView);
        // Lets the release through while the shop is on screen and the nurturing view is not.
        _tourist.Release(answer);

        _tourist.Back();
        _tourist.WaitFor<NurturingView>();
        // The chosen dragon no longer exists, so the view must return in its main mode and not in
        // the middle of a choice.
        Assert.Equal(NurturingViewMode.Main, ApplicationFacade.GetModel<NurturingModel>().CurrentMode);
    }

    [Fact]
    public void The_check_after_the_shop_counts_what_the_player_has_then()
    {
        Hold((ResourceType.Coin, 0), (ResourceType.Rune, 0));
        var outcomes = new List<string>();
        // Both endings write to the same list, so a spending that ended twice or in the wrong way
        // would show.
        Spend.Coins(1000).Then(() => outcomes.Add("done")).Otherwise(why => outcomes.Add($"{why}"));
        GoToShopFrom(_tourist.WaitForPopup<UpsellPopupHandler>());

        // Now 400 of the 1000 coins are there, so the second offer must be for 600 and not for the
        // first amount. The spending is still open at that point.
        Hold((ResourceType.Coin, 400), (ResourceType.Rune, 50));
        _tourist.Back();
        var offer = _tourist.WaitForPopup<UpsellPopupHandler>();
        Assert.Equal((600, 0), (offer.ResourceList[ResourceType.Coin], outcomes.Count));
        _tourist.Tap("button");
        _tourist.Until(() => outcomes.Count > 0);

        Assert.Equal("done", Assert.Single(outcomes));
        // 400 held and 600 bought make 1000: Spend sees to it that the amount is there but doesn't
        // take it away.
        Assert.Equal(1000, Player.GetResourceAmount(ResourceType.Coin));
    }

    [Fact]
    public void Who_was_in_the_shop_until_his_eggs_had_hatched_needs_no_runes_to_hurry_them()
    {
        Hold((ResourceType.Rune, 0));
        _tourist.EnterHatchery();
        _tourist.Tap("nests/hatch");
        _tourist.WaitForPopup<HatchingPopupHandler>().OnConfirm();
        _tourist.Tap("speedUp/runes");
        _tourist.WaitForPopup<UpsellPopupHandler>();
        _tourist.Tap("ConfirmationButtonBlock/button");
        _tourist.WaitFor<ShopView>();

        // The eggs hatch while the player is in the shop, so the return must bring the hatched
        // dragons and not ask again for runes that he still lacks.
        _tourist.Leap(TimeSpan.FromHours(3));
        _tourist.Back();
        _tourist.SeeRewards();
        Assert.Empty(Player.Hatchery.Slots);
    }

    /// <summary>
    /// The energy may refill at three points: at the first offer, at the rune confirmation when
    /// there are runes enough, or at the second offer when there are none. The first case has no
    /// next question, hence the null.
    /// </summary>
    [Theory]
    [InlineData(false, 5000, null)]
    [InlineData(true, 5000, typeof(RuneConfirmationPopupHandler))]
    [InlineData(true, 0, typeof(UpsellPopupHandler))]
    public void Energy_that_comes_by_itself_while_it_is_on_offer_is_sold_no_more(bool hasAccepted, int runes, Type? nextQuestion)
    {
        BattleWalks.OpenTeamScreen(_tourist, 5, 1, 3, player =>
        {
            // The wallet is set after Grow, so the energy stands at 0 whatever Grow did to it.
            player.Energies.Grow(ResourceType.PuzzleEnergy);
            (player.Wallet[ResourceType.PuzzleEnergy], player.Wallet[ResourceType.Rune]) = (0, runes);
        });
        _tourist.Tap("action");
        var offer = _tourist.WaitForPopup<UpsellPopupHandler>();
        Assert.Contains("Full again by itself in", _tourist.Read(), StringComparison.Ordinal);
        if (hasAccepted)
        {
            offer.OnConfirm();
            _tourist.Settle();
            Assert.IsType(nextQuestion!, Tourist.Screen.CurrentPopup?.CurrentHandler);
        }

        _tourist.Leap(TimeSpan.FromHours(1));
        // No button is tapped here: the popup has to close by itself once the energy is back, and
        // the team screen stays.
        _tourist.Until(() => Tourist.Screen.CurrentPopup == null);
        Assert.IsType<BattleInfoView>(Tourist.Screen.CurrentView);
    }

    [Fact]
    public void Runes_for_another_opponent_are_offered_no_more_once_he_can_be_had_for_nothing()
    {
        _tourist.Change(static player =>
        {
            // With neither rerolls nor runes, the tap on "reroll" below must end in an offer.
            player.Energies.Grow(ResourceType.ArenaReroll);
            (player.Wallet[ResourceType.ArenaReroll], player.Wallet[ResourceType.Rune]) = (0, 0);
        });
        _tourist.OpenArena();
        _tourist.Tap("find");
        ArenaWalks.WaitForOpponent(_tourist);
        _tourist.Tap("reroll");
        _tourist.WaitForPopup<UpsellPopupHandler>();

        // Long enough for a reroll to come back for nothing, upon which the offer must close
        // without a tap.
        _tourist.Leap(TimeSpan.FromHours(2));
        _tourist.Until(() => Tourist.Screen.CurrentPopup == null);
        Assert.IsType<BattleInfoView>(Tourist.Screen.CurrentView);
    }

    [Fact]
    public void A_tap_on_the_words_beside_the_box_ends_the_questions_too()
    {
        // There are runes enough, so the spending asks for confirmation alone and no offer comes
        // between.
        Hold((ResourceType.Rune, 5000));
        var isPaid = false;
        Spend.Runes(1000).Then(() => isPaid = true);
        _tourist.WaitForPopup<RuneConfirmationPopupHandler>();
        // Taps the label and not the box itself. The setting must change all the same, as the last
        // line checks.
        _tourist.Tap("hide/text");
        _tourist.Tap("button");
        _tourist.Until(() => isPaid);

        Assert.False(GameSettings.Settings.RuneConfirmationEnabled);
    }

    [Fact]
    public void What_is_being_bought_for_a_spending_isnt_sold_a_second_time_before_it_has_come()
    {
        Hold((ResourceType.Coin, 0), (ResourceType.Rune, 50));
        var done = new List<string>();
        Spend.Coins(600).Then(() => done.Add("first"));
        _tourist.WaitForPopup<UpsellPopupHandler>().OnConfirm();
        // The second spending must fall into the time when the purchase of the first is under way,
        // so the test waits until that is marked as held.
        _tourist.Until(() => ApplicationFacade.GetEventBus<UpsellEventBus>().Buying.IsHeld);
        Spend.Coins(600).Then(() => done.Add("second"));
        _tourist.Until(() => done.Count > 0);
        _tourist.Settle();

        // Spend doesn't use up the coins, so the 600 that arrive would satisfy the second spending
        // too. That "first" stands alone shows that the second was dropped and not put off.
        Assert.Equal("first", Assert.Single(done));
        Assert.Null(Tourist.Screen.CurrentPopup);
    }

    [Fact]
    public void A_spending_that_the_player_has_left_behind_is_lost_and_one_that_the_server_refuses_is_refused()
    {
        Hold((ResourceType.Coin, 0), (ResourceType.Rune, 0));
        var outcomes = new List<Hindrance>();
        Spend.Coins(1000).Otherwise(outcomes.Add);
        GoToShopFrom(_tourist.WaitForPopup<UpsellPopupHandler>());
        // Leaves the shop for another screen instead of going back, which gives the spending up.
        ApplicationFacade.GetManager<KelvarNavigationManager>().LoadMenuViewsWith<ArenaView>(removeLoadScreen: true);
        _tourist.WaitFor<ArenaView>();
        Assert.Equal([Hindrance.Lost], outcomes);

        // Sets the runes on the client alone. The server still counts none, so the client lets the
        // purchase through and the server refuses it.
        Player.SetResource(new() { Type = ResourceType.Rune, Amount = 50 });
        Spend.Coins(1000).Otherwise(outcomes.Add);
        _tourist.WaitForPopup<UpsellPopupHandler>().OnConfirm();
        _tourist.WaitForPopup<RuneConfirmationPopupHandler>().OnConfirm();
        _tourist.Until(() => outcomes.Count > 1);
        Assert.Equal([Hindrance.Lost, Hindrance.Refused], outcomes);

        // A screen that comes between is no answer to what was asked last, and nothing is offered again on that screen.
        Hold((ResourceType.Rune, 5000));
        Spend.Coins(10_000).Otherwise(outcomes.Add);
        _tourist.WaitForPopup<UpsellPopupHandler>().OnConfirm();
        _tourist.WaitForPopup<RuneConfirmationPopupHandler>();
        ApplicationFacade.GetManager<KelvarNavigationManager>().LoadMenuViewsWith<HomeView>(removeLoadScreen: true);
        _tourist.WaitFor<HomeView>();
        // Each of the three spendings has ended once: left behind, refused, and left behind again
        // at the rune confirmation.
        Assert.Equal([Hindrance.Lost, Hindrance.Refused, Hindrance.Lost], outcomes);
        Assert.Null(Tourist.Screen.CurrentPopup);
    }

    [Fact]
    public void A_trip_for_runes_leads_back_to_the_popup_that_it_began_at()
    {
        Hold((ResourceType.Fish, 0), (ResourceType.Rune, 0));
        var outcomes = new List<Hindrance>();
        // Any popup would do here. It is the place that the trip has to find again after two more
        // levels have opened above it.
        ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<LegalPopupHandler>();
        _tourist.WaitForPopup<LegalPopupHandler>();
        Spend.Fish(1000).Otherwise(outcomes.Add);
        _tourist.WaitForPopup<UpsellPopupHandler>().OnConfirm();
        _tourist.Until(() => _tourist.FindAll<ShopItemUI>().Count > 0);
        _tourist.Back();

        // Nothing was bought, so the first step back shows the fish offer with its full 1000. The
        // second step declines it and uncovers the popup below.
        Assert.Equal(1000, _tourist.WaitForPopup<UpsellPopupHandler>().ResourceList[ResourceType.Fish]);
        _tourist.Back();
        Assert.Equal([Hindrance.Declined], outcomes);
        Assert.IsType<LegalPopupHandler>(Tourist.Screen.CurrentPopup?.CurrentHandler);
    }

    [Fact]
    public void The_back_key_leaves_no_purchase_that_is_under_way()
    {
        Hold((ResourceType.Coin, 0), (ResourceType.Rune, 0));
        _tourist.OpenArena();
        Spend.Runes(50);
        _tourist.WaitForPopup<UpsellPopupHandler>();
        _tourist.Tap("buy");
        // Pressed right after the tap with no wait between, because the purchase might otherwise
        // be over already. The key must neither reopen a popup nor leave the arena.
        _tourist.Stage.Press(Key.Back);
        Assert.Null(CorePopup.Topmost);
        _tourist.SeeRewards();
        Assert.IsType<ArenaView>(Tourist.Screen.CurrentView);
    }

    [Fact]
    public void Who_has_paid_for_runes_goes_on_only_once_they_have_come()
    {
        var store = ApplicationFacade.GetModel<IapModel>();
        // Marks a purchase as paid but not yet delivered, which is what the errand has to wait
        // for.
        store.IsAwaited = true;
        var isBack = Errand.Begin();
        // Gives the errand time to end too early, so that the check below means something.
        _tourist.Pass(1);
        Assert.False(isBack.IsDone);

        // The news of them is lost with the connection.
        ApplicationFacade.GetEventBus<LoginEventBus>().PostLoginSuccess.Invoke();
        // The purchase itself was never reported, so the new login has to be enough to end the
        // wait.
        _tourist.Until(() => isBack.IsDone);
    }

    [Fact]
    public void Who_chooses_a_pack_while_the_store_starts_anew_is_led_back_to_what_he_wanted_it_for()
    {
        Hold((ResourceType.Rune, 0));
        Spend.Runes(20);
        _tourist.WaitForPopup<UpsellPopupHandler>();
        // The pack is chosen while the store can't sell yet. The choice must be remembered, with
        // no popup left open, until the store is ready.
        ApplicationFacade.GetModel<IapModel>().State = IapState.Initializing;
        _tourist.Tap("buy");
        _tourist.Settle();
        Assert.Null(Tourist.Screen.CurrentPopup);

        ApplicationFacade.GetEventBus<IapEventsBus>().InitializeStoreManager.Invoke();
        _tourist.SeeRewards();
        // The spending of 20 runes goes on by itself: asking for confirmation means that the runes
        // have arrived.
        _tourist.WaitForPopup<RuneConfirmationPopupHandler>();
    }

    [Fact]
    public void A_streak_is_kept_with_runes_that_had_to_be_bought_first()
    {
        _tourist.OpenArena();
        _tourist.Tap("find");
        ArenaWalks.WaitForOpponent(_tourist);
        BattleWalks.Begin(_tourist).Rest();
        ArenaWalks.Flee(_tourist);
        _tourist.WaitForPopup<FleePopupHandler>().OnConfirm();
        BattleWalks.WaitForResult<BattleArenaEndScreen>(_tourist);
        // Emptied after the battle, so the price of the streak is sure to be missing when its
        // popup opens.
        Hold((ResourceType.Rune, 0));
        _tourist.Tap("continue");

        _tourist.WaitForPopup<ArenaWinStreakUpsellPopupHandler>().OnBuyWinStreakUpsell();
        _tourist.WaitForPopup<UpsellPopupHandler>();
        // Declining the rune offer must not decline the streak: its popup comes back and can be
        // accepted again.
        _tourist.Back();
        _tourist.WaitForPopup<ArenaWinStreakUpsellPopupHandler>().OnBuyWinStreakUpsell();
        _tourist.WaitForPopup<UpsellPopupHandler>();
        BuyPack();
        _tourist.Until(() => ArenaModel.Own.CurrentWinStreak == 3);
        ArenaWalks.Rest(_tourist);
    }

    [Fact]
    public void What_the_player_has_agreed_to_pay_for_comes_also_when_the_connection_breaks_before_the_server_hears_of_it()
    {
        // The game is stopped short of its arrival, because the port of the cable has to be set
        // before the client connects.
        _tourist.Restart(arrives: false);
        using var cable = new Cable(_tourist.Game.Services.GameServer.Port);
        ConfigurationOverrides.Set("GameServerPort", cable.Port);
        _tourist.Arrive();
        Hold((ResourceType.Coin, 0));
        var hasCoins = false;
        Spend.Coins(600).Then(() => hasCoins = true);
        var offer = _tourist.WaitForPopup<UpsellPopupHandler>();
        // Cuts the line at the very command that would buy the coins. Once it is joined again, the
        // client has to send the purchase anew without another tap.
        Break("n.upsell.resource", offer.OnConfirm);
        _tourist.Until(() => hasCoins);

        _tourist.OpenArena();
        Break("n.arena.protection", ApplicationFacade.GetEventBus<ArenaEventBus>().UpsellProtection.Invoke);
        // Exactly one, so the repeated request must not buy the protection twice.
        _tourist.Until(() => ArenaModel.Own.ProtectionPurchaseCount == 1);
        _tourist.Settle();
        _tourist.Tap("find");
        ArenaWalks.WaitForOpponent(_tourist);
        BattleWalks.Begin(_tourist).Rest();
        ArenaWalks.Flee(_tourist);
        _tourist.WaitForPopup<FleePopupHandler>().OnConfirm();
        BattleWalks.WaitForResult<BattleArenaEndScreen>(_tourist);
        _tourist.Tap("continue");
        var question = _tourist.WaitForPopup<ArenaWinStreakUpsellPopupHandler>();
        Break("n.arena.winstreak", question.OnBuyWinStreakUpsell);
        _tourist.Until(() => ArenaModel.Own.CurrentWinStreak == 3);

        // The cut is armed before the command is sent, and the line is joined again only after the
        // cut has happened. Otherwise the command could slip through whole.
        void Break(string command, Action send)
        {
            cable.PullAt(command, arrives: false);
            send();
            _tourist.Until(() => cable.IsPulled);
            cable.PlugIn();
        }
    }

    [Fact]
    public void What_was_offered_after_a_victory_comes_once_the_runes_for_it_are_bought()
    {
        BattleWalks.OpenTeamScreen(_tourist, 2, 1, 3);
        BattleWalks.Begin(_tourist).Play();
        BattleWalks.WaitForResult<BattleVictoryScreen>(_tourist);
        _tourist.Change(player =>
        {
            // The offer costs 220 runes, as the last line shows, so 200 leave the player 20 short
            // and send him to buy a pack first.
            player.Shop.Triggered.Activate("training_pack");
            (player.Wallet[ResourceType.Rune], player.Wallet[ResourceType.Coin]) = (200, 0);
        });
        _tourist.Tap("collect");
        _tourist.SeeRewards();
        Assert.Equal("training_pack", _tourist.WaitForPopup<NewOfferPopupHandler>().OfferId);
        _tourist.Tap("buy");
        _tourist.WaitForPopup<UpsellPopupHandler>();
        BuyPack();

        var question = _tourist.WaitForPopup<RuneConfirmationPopupHandler>();
        // Read after the pack has come but before the confirmation, so the difference at the end
        // is the price of the offer alone.
        var runes = Player.GetResourceAmount(ResourceType.Rune);
        question.OnConfirm();
        _tourist.SeeRewards();
        _tourist.Settle();
        Assert.DoesNotContain(Player.ShopState!.DynamicOffers, entry => entry.OfferID == "training_pack");
        Assert.Equal(runes - 220, Player.GetResourceAmount(ResourceType.Rune));
    }

    /// <summary>
    /// Both ways to an egg, the breeding house and the nest, must follow the same rule.
    /// </summary>
    [Theory]
    [InlineData("breedingHouse")]
    [InlineData("HomeView/nest")]
    public void Who_has_paid_for_room_is_told_what_he_still_lacks_to_hurry_an_egg(string house)
    {
        _tourist.Change(player =>
        {
            player.Breeding.Start(BreedingPair.SpotId, Find(player, "twivo_scorchkin"), Find(player, "saitu_merrymast"));
            player.Nests.AddEgg(player.Content.Slots.GetTable<SlotData>().Find(slot => slot.HatchType == HatchSlotType.Common)!.Guid!);
            // Fills the roster to its capacity, so that room has to be paid for before the egg can
            // be hurried.
            Enumerable.Range(0, Player.GetRosterCapacity() - player.Game.Dragons.Count).ToList().ForEach(_ => player.Rewards.GiveDragon("sheep_1"));
        });
        var (room, hurry) = (OrvaneConfig.GetCostForExtraStorage(UpsellController.Roster), BreedingController.GetSpeedUpCost(Player.BreedSpots[BreedingPair.SpotId]));
        // Enough to pay for the room but not for both. If room costs 100 and hurry 60, the player
        // holds 100, has 0 left after the room and lacks 60. For the nest he holds the price of
        // the room exactly.
        Hold((ResourceType.Rune, house == "breedingHouse" ? Math.Max(room, hurry) : room));
        _tourist.Tap(house);
        _tourist.Settle();
        _tourist.Tap("speedUp/runes");
        // Pays for the room. What he lacks for the hurrying must then come up as a new offer and
        // not as an error.
        _tourist.WaitForPopup<UpsellPopupHandler>().OnConfirm();
        _tourist.Settle();

        Assert.DoesNotContain(_tourist.FindAll<ErrorPopupHandler>(), popup => popup.IsOpen);
        Assert.True(_tourist.WaitForPopup<UpsellPopupHandler>().ResourceList[ResourceType.Rune] > 0);

        static PlayerDragonData Find(KeptPlayer player, string kind) => player.Game.Dragons.Find(dragon => dragon.Id == kind)!;
    }

    /// <summary>
    /// Sets amounts outright and doesn't add to them; resources that aren't named keep what they
    /// had.
    /// </summary>
    private void Hold(params (ResourceType Type, int Amount)[] wealth) => _tourist.Change(player => Array.ForEach(wealth, held => player.Wallet[held.Type] = held.Amount));

    /// <summary>
    /// Expects a rune offer with its "buy" button to be open, and returns once the rewards of the
    /// purchase have been seen.
    /// </summary>
    private void BuyPack()
    {
        _tourist.Tap("buy");
        _tourist.SeeRewards();
    }

    /// <summary>From an offer for runes, by way of the notice that those are missing too.</summary>
    private void GoToShopFrom(UpsellPopupHandler offer)
    {
        _tourist.Tap("button");
        // Both popups have the same handler type, so waiting for the type would be satisfied by
        // the first one. Comparing with the given offer makes sure that the second has opened.
        _tourist.Until(() => Tourist.Screen.CurrentPopup?.CurrentHandler is UpsellPopupHandler notice && notice != offer);
        _tourist.Settle();
        _tourist.Tap("button");
        _tourist.WaitFor<ShopView>();
    }
}
