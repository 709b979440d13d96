/*
 * Plays whole visits to the village and checks what the player, the buildings and the popups show
 * afterwards. VillageGame keeps one save folder and one clock across Visit and Leave, so a test
 * can let time pass or change the saved player in between. The private helpers bring the game to a
 * starting point, mostly through GoToCoinHall. From there a test taps or navigates, waits with
 * RunUntil for the server's answer, and only then asserts. Some tests use a Tourist with a
 * ready-made player instead.
 */
using System.Numerics;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Kelvar.LocalServices.Accounts;
using Kelvar.LocalServices.GameServer;
using Kelvar.Navigation;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Village;

/// <summary>What a player does in the village, from one day to the next, against the real server.</summary>
public sealed class VillageTests : IDisposable
{
    private readonly VillageGame _game = new();

    private static PlayerModel Player => VillageGame.Player;

    public void Dispose() => _game.Dispose();

    /// <summary>
    /// Two hours bring 180 coins. The fish are left alone the first time and gather for more than
    /// three days, yet only 200 come out, which is all the pier holds. Both waits ask for the exact
    /// sum, so a surplus would fail as well.
    /// </summary>
    [Fact]
    public void Buildings_produce_while_nobody_is_there_until_they_are_full()
    {
        _game.Visit();
        var (coins, fish) = (Player.GetResourceAmount(ResourceType.Coin), Player.GetResourceAmount(ResourceType.Fish));
        _game.Leave(TimeSpan.FromHours(2));

        _game.Visit();
        _game.Stage.Tap("coinHall");
        _game.RunUntil(() => Player.GetResourceAmount(ResourceType.Coin) == coins + 180);
        _game.Leave(TimeSpan.FromDays(3));

        _game.Visit();
        _game.Stage.Tap("fishPier");
        _game.RunUntil(() => Player.GetResourceAmount(ResourceType.Fish) == fish + 200);
    }

    [Fact]
    public void What_a_building_is_for_is_told_until_it_could_be_read()
    {
        _game.Visit();
        List<string> said = [];
        ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().ShowNotification.Connect(notice => said.Add(notice.Text));
        // The counts run over the whole test. The first stay is too short to read the words, so
        // the second tells them again and makes two. That one was long enough, so the third adds
        // nothing.
        foreach (var (frames, times) in new[] { (10, 1), (120, 2), (120, 2) })
        {
            StayInFishery(frames);
            Assert.Equal(times, said.Count(static text => text.StartsWith("The Fishery catches fish", StringComparison.Ordinal)));
        }
    }

    [Fact]
    public void What_a_building_is_for_is_told_at_the_next_visit_to_who_has_left_before_it_came()
    {
        _game.Visit();
        var told = 0;
        ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().ShowNotification.Connect(_ => told++);
        var hasEntered = false;
        // Going home from within the event leaves the fishery at the very moment it is entered,
        // before the words can come. ConnectOnce keeps the later, real stay from being thrown out
        // too.
        ApplicationFacade.GetEventBus<BuildingEventBus>().EnterBuilding.ConnectOnce((_, _) =>
        {
            hasEntered = true;
            VillageGame.Navigation.LoadMenuViewsWith<HomeView>(removeLoadScreen: true);
        });
        VillageGame.Navigation.LoadMenuViewsWith<FisheryView>(removeLoadScreen: true);
        _game.RunUntil(() => hasEntered);
        _game.WaitFor<HomeView>();
        Assert.Equal(0, told);

        // The visit that was broken off hasn't used up the words, so a full stay still brings
        // them, once.
        StayInFishery(frames: 120);
        Assert.Equal(1, told);
    }

    [Fact]
    public void Who_never_stays_to_read_what_a_building_is_for_is_told_no_more()
    {
        _game.Visit();
        var told = 0;
        ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().ShowNotification.Connect(_ => told++);
        // Six stays are all too short to read anything. The words come in three of them and are
        // then given up, so the count stops at 3. Here every notification counts, whatever it
        // says.
        for (var visit = 0; visit < 6; visit++)
        {
            StayInFishery(frames: 10);
        }

        Assert.Equal(3, told);
    }

    [Fact]
    public void An_upgrade_costs_coins_and_is_done_when_its_time_is_up()
    {
        ComeBackAfterUpgrade();

        // The building has been at work again since then.
        _game.Stage.Tap("coinHall");
        // The upgrade left 850 coins, and the day away has filled the store of the new level, so
        // at least that much has to be added by the tap.
        _game.RunUntil(() => Player.GetResourceAmount(ResourceType.Coin) >= 850 + BuildingDatabase.Get().GetGenerator(ResourceType.Coin, 2)!.Generator!.BuildingStorage);

        // Who never looks inside is told at home what it has brought.
        _game.Confirm<BuildingUpgradeSummaryPopupHandler>();
        // Closing the summary is what clears the mark, and the wait gives that time to arrive in
        // the model.
        _game.RunUntil(() => !Player.BuildingsState.IsBuildingNewlyUpgraded(BuildingType.Meadery));
    }

    [Fact]
    public void What_an_upgrade_has_brought_interrupts_nobody_who_has_gone_on_to_another_building()
    {
        ComeBackAfterUpgrade();
        _game.Stage.Tap("coinHall");
        // The first tap only collects, and 30 frames later the player is off to the pier. The
        // summary must not come up in the 150 frames after that.
        _game.Stage.Run(frames: 30);
        _game.Stage.Tap("fishPier");
        _game.LetPass(frames: 150);

        Assert.Null(VillageGame.Navigation.Model.CurrentPopup);
        // The house keeps its sign as long as the summary hasn't been closed, so the player can
        // still find out later. The last line of this test sees the sign gone after Confirm.
        Assert.Contains("Done", _game.Read("coinHall"));
        LookIntoCoinHall();
        _game.Confirm<BuildingUpgradeSummaryPopupHandler>();
        _game.Enter<HomeView>("leave");
        Assert.DoesNotContain("Done", _game.Read("coinHall"));
    }

    /// <summary>
    /// The summary is seen three times and closed only the last time. Going home with it open, and
    /// even quitting the game with it open, must not count as having read it.
    /// </summary>
    [Fact]
    public void What_an_upgrade_has_brought_is_told_until_the_player_has_closed_it_and_then_no_more()
    {
        ComeBackAfterUpgrade();
        LookIntoCoinHall();
        _game.WaitForPopup<BuildingUpgradeSummaryPopupHandler>();
        // The player goes home past the open popup, without its button.
        VillageGame.Navigation.LoadMenuViewsWith<HomeView>(removeLoadScreen: true);
        _game.WaitFor<HomeView>();

        LookIntoCoinHall();
        _game.WaitForPopup<BuildingUpgradeSummaryPopupHandler>();
        // The game ends while the popup is open, so the mark has to outlive a restart.
        _game.Leave();
        _game.Visit();

        LookIntoCoinHall();
        _game.Confirm<BuildingUpgradeSummaryPopupHandler>();
        _game.Enter<HomeView>("leave");
        LookIntoCoinHall();
        Assert.Null(VillageGame.Navigation.Model.CurrentPopup);
    }

    [Fact]
    public void What_an_upgrade_has_brought_waits_until_the_pointer_rests()
    {
        ComeBackAfterUpgrade();
        _game.Stage.Tap("coinHall");
        // The pointer moves by one unit in each of 150 frames and so never rests. As soon as the
        // loop is over it lies still, and the popup that was held back has to come without another
        // tap.
        for (var frame = 0; frame < 150; frame++)
        {
            _game.Stage.Hands.MoveTo(new Vector2(frame, 0));
            _game.Stage.Run();
        }

        Assert.Null(VillageGame.Navigation.Model.CurrentPopup);
        _game.WaitForPopup<BuildingUpgradeSummaryPopupHandler>();
    }

    [Fact]
    public void An_upgrade_that_ends_behind_another_screen_is_told_when_the_building_is_back_in_sight()
    {
        SeeUpgradeEndInShop();
        // The shop was opened from the coin hall, so going back shows the hall again, and that is
        // when the summary is due.
        VillageGame.Navigation.BackOut();
        _game.Confirm<BuildingUpgradeSummaryPopupHandler>();
        Assert.IsType<MeadeHallView>(VillageGame.Navigation.Model.CurrentView);
    }

    [Fact]
    public void An_upgrade_that_ends_behind_another_screen_stops_nobody_who_goes_from_there_to_a_third()
    {
        SeeUpgradeEndInShop();
        VillageGame.Navigation.LoadMenuViewsWith<HomeView>(removeLoadScreen: true);
        // Five frames are enough to see whether the hall flashes its summary on the way from the
        // shop to the village. Waiting for the home screen first would hide a popup that came and
        // went.
        _game.Stage.Run(frames: 5);
        Assert.Null(VillageGame.Navigation.Model.CurrentPopup);

        _game.WaitFor<HomeView>();
        LookIntoCoinHall();
        _game.Confirm<BuildingUpgradeSummaryPopupHandler>();
    }

    [Fact]
    public void A_server_whose_clock_is_behind_is_asked_again_but_not_stormed()
    {
        GoToCoinHall();
        _game.Stage.Tap("action");
        _game.Confirm<BuildingUpgradePopupHandler>();
        var answers = 0;
        ApplicationFacade.GetEventBus<UpgradeBuildingEventBus>().BuildingUpgraded.Connect(() => answers++);
        // The game's clock is now a minute ahead, so it believes the upgrade over 60 seconds
        // before the server does. It has to ask again until the server agrees, and each answer is
        // counted by the handler above.
        ApplicationFacade.GetModel<ApplicationModel>().TimeOffset = 60_000;

        _game.HurryUntil(() => BuildingUtil.GetLevel(BuildingType.Meadery) == 2);

        // About once a second of the minute that the two disagree about.
        Assert.InRange(answers, 1, 62);
    }

    /// <summary>
    /// The doorkeeper sees each command by its name and refuses it by throwing. It turns away the
    /// first two requests to end the upgrade and lets the third pass, so the level can only rise if
    /// the game has asked again after both refusals.
    /// </summary>
    [Fact]
    public void An_upgrade_ends_also_when_the_server_refuses_to_note_its_end_at_first()
    {
        VisitShortlyBeforeAnUpgradeEnds();
        var refusals = 0;
        _game.Game.Services.GameServer.World.Doorkeeper = command =>
        {
            if (command == "n.meadhall.upgrade.validate" && refusals < 2)
            {
                refusals++;
                throw new CommandException("The server is in a bad mood.", CommandException.ServerError);
            }
        };

        _game.RunUntil(() => BuildingUtil.GetLevel(BuildingType.Meadery) == 2);
        Assert.Equal(2, refusals);
    }

    [Fact]
    public void After_a_new_login_nothing_waits_for_what_went_wrong_before_it()
    {
        VisitShortlyBeforeAnUpgradeEnds();
        var wasRefused = false;
        _game.Game.Services.GameServer.World.Doorkeeper = command =>
        {
            if (command == "n.meadhall.upgrade.validate")
            {
                wasRefused = true;
                throw new CommandException("The server is in a bad mood.", CommandException.ServerError);
            }
        };

        // By a clock that is ahead, the game would wait for an hour before it asks again.
        ApplicationFacade.GetModel<ApplicationModel>().TimeOffset = TimeModel.HoursToMsLong;
        _game.RunUntil(() => wasRefused);
        _game.LetPass(frames: 10);
        // The clock is right again, so only a waiting time remembered from before the login could
        // still hold the game back.
        ApplicationFacade.GetModel<ApplicationModel>().TimeOffset = 0;

        // KillServices returns an action, and the second pair of parentheses runs it at once. The
        // doorkeeper above refuses without end, so the upgrade can only finish through services
        // that no longer have it.
        _game.Game.KillServices()();
        _game.RunUntil(() => BuildingUtil.GetLevel(BuildingType.Meadery) == 2);
    }

    /// <summary>
    /// The doorkeeper holds the server's answer back, which keeps the game between asking for the
    /// end and hearing of it. Hurrying the builder or hiring him for another house in that gap must
    /// open no popup.
    /// </summary>
    [Fact]
    public void An_upgrade_that_is_hurried_while_the_server_notes_its_end_just_ends()
    {
        VisitShortlyBeforeAnUpgradeEnds();
        using var answer = new ManualResetEventSlim();
        var isEnding = false;
        _game.Game.Services.GameServer.World.Doorkeeper = command =>
        {
            if (command == "n.meadhall.upgrade.validate")
            {
                isEnding = true;
                // The flag is set before the wait, so the test can go on while the answer is held.
                // The limit of a minute keeps the server from hanging when an assertion fails
                // before Set is called.
                answer.Wait(TimeSpan.FromMinutes(1));
            }
        };
        _game.RunUntil(() => isEnding);

        BuildingUtil.ShowSpeedUpPopup(BuildingType.Meadery);
        _game.Stage.Run(frames: 10);

        // Who wants the builder for another house is told to wait for that moment.
        var words = "";
        ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().ShowNotification.Connect(notice => words = notice.Text);
        ApplicationFacade.GetEventBus<UpgradeBuildingEventBus>().UpgradeBuilding.Invoke(BuildingType.Fishery);
        Assert.Contains("One moment", words);
        Assert.Null(VillageGame.Navigation.Model.CurrentPopup);
        // Released only now, since the checks above hold just as long as the answer is
        // outstanding.
        answer.Set();

        _game.RunUntil(() => BuildingUtil.GetLevel(BuildingType.Meadery) == 2);
        _game.LetPass(frames: 10);
    }

    [Fact]
    public void The_one_builder_hurries_for_runes()
    {
        GoToCoinHall();
        _game.Stage.Tap("action");
        _game.Confirm<BuildingUpgradePopupHandler>();
        _game.RunUntil(() => BuildingUtil.IsBuildingUpgrading(BuildingType.Meadery));

        // The builder is busy in the coin hall, so confirming the fishery's upgrade leads to the
        // offer to hurry him. Accepting it finishes the coin hall but doesn't start the fishery.
        BuildingUtil.ShowUpgradePopup(BuildingType.Fishery, null);
        _game.Confirm<BuildingUpgradePopupHandler>();
        _game.Confirm<SpeedUpPopupHandler>();
        _game.RunUntil(() => BuildingUtil.GetLevel(BuildingType.Meadery) == 2);
        Assert.True(Player.GetResourceAmount(ResourceType.Rune) < 100);
        Assert.False(BuildingUtil.IsBuildingUpgrading(BuildingType.Fishery));

        // He was hurried for the fishery, so it is still on offer.
        _game.Confirm<BuildingUpgradePopupHandler>();
        _game.RunUntil(() => BuildingUtil.IsBuildingUpgrading(BuildingType.Fishery));
    }

    [Fact]
    public void Missing_coins_can_be_had_for_runes_and_the_upgrade_goes_on()
    {
        // The upgrade costs 150 coins, as 1000 leave 850 in ComeBackAfterUpgrade. With 50 in hand
        // 100 are missing; they are bought for runes and spent at once, which leaves 0 coins and
        // 99 runes.
        GoToCoinHall(coins: 50);
        _game.Stage.Tap("action");
        _game.Confirm<BuildingUpgradePopupHandler>();
        _game.Confirm<UpsellPopupHandler>();
        _game.RunUntil(() => BuildingUtil.IsBuildingUpgrading(BuildingType.Meadery));
        Assert.Equal((0, 99), (Player.GetResourceAmount(ResourceType.Coin), Player.GetResourceAmount(ResourceType.Rune)));
    }

    [Fact]
    public void A_player_of_a_low_level_learns_which_one_is_needed()
    {
        GoToCoinHall(level: 4);
        _game.Stage.Tap("action");
        _game.WaitForPopup<BuildingUpgradePopupHandler>();
        // A plain tap, because Confirm would wait for the popup to go away, and here it has to
        // stay open. After BackOut no upgrade may have begun either.
        _game.Stage.Tap("button");
        _game.Stage.Run(frames: 30);
        Assert.IsType<BuildingUpgradePopupHandler>(VillageGame.Navigation.Model.CurrentPopup?.CurrentHandler);
        VillageGame.Navigation.BackOut();
        _game.WaitForNoPopup();
        Assert.False(BuildingUtil.IsBuildingUpgrading(BuildingType.Meadery));
    }

    [Fact]
    public void Gaining_levels_at_once_tells_of_each()
    {
        _game.Visit();
        // The new level comes first and the old one second. From 3 to 6 the payload has to gather
        // what levels 4, 5 and 6 open, not just the last of them.
        var payload = PlayerLevelUpPopupHandler.GetLevelUpPayload(6, 3);
        Assert.Equal([BuildingType.Breedery], payload.UnlockedBuildings);
        Assert.Equal([BuildingType.Hatchery, BuildingType.Missions], payload.UpgradeableBuildings);
        Assert.True(payload.EggCapacity.Now > payload.EggCapacity.Before);
        // The promise is fulfilled when the popup closes, and the back key has to do that just
        // like its button.
        var isOver = false;
        PlayerLevelUpPopupHandler.ShowPopup(payload, fromBattle: false).Then(() => isOver = true);
        var text = _game.ReadPopup<PlayerLevelUpPopupHandler>();
        Assert.All(["The Breeding House is open", "Adventures are open"], opening => Assert.Contains(opening, text, StringComparison.Ordinal));

        _game.Stage.Run(frames: 60);
        _game.Stage.Press(Key.Back);
        _game.WaitForNoPopup();
        Assert.True(isOver);
    }

    /// <summary>
    /// The number is added to the energy limit of level 3. With -1 one point is missing and the
    /// popup speaks of it; at the limit or 15 above it there is nothing to refill, so it says
    /// nothing.
    /// </summary>
    [Theory]
    [InlineData(-1, true)]
    [InlineData(0, false)]
    [InlineData(15, false)]
    public void A_new_level_says_that_energy_is_back_where_some_was_missing(int beyondLimit, bool says)
    {
        _game.Visit();
        var player = ApplicationFacade.GetModel<PlayerModel>();
        var limit = player.GetEnergyCapacityAtLevel(3);
        PlayerLevelUpPopupHandler.ShowPopup(PlayerLevelUpPopupHandler.GetLevelUpPayload(4, 3, limit + beyondLimit), fromBattle: false);
        // The amount it names is the limit of the new level 4, not that of level 3.
        Assert.Equal(says, _game.ReadPopup<PlayerLevelUpPopupHandler>().Contains($"Your energy is full again: {player.GetEnergyCapacityAtLevel(4)}!", StringComparison.Ordinal));
    }

    [Fact]
    public void A_new_level_says_where_its_coins_are_when_the_store_is_full()
    {
        _game.Visit();
        // Read before the server changes the player, since the payload counts from the old level.
        var level = ApplicationFacade.GetModel<PlayerModel>().GetCurrentLevel();
        _game.Game.Services.GameServer.World.ChangePlayer(1, static player =>
        {
            // The store is filled to the last coin, so the coins of the new level find no room and
            // have to go to the mail.
            player.Wallet[ResourceType.Coin] += player.Wallet.RoomFor(ResourceType.Coin);
            player.Wallet[ResourceType.Xp] = player.Content.Curves.GetXpForPlayerLevel(4);
        });
        // The change was made on the server, and the popup is only worth reading once the game has
        // heard of level 4.
        _game.RunUntil(static () => ApplicationFacade.GetModel<PlayerModel>().GetCurrentLevel() == 4);
        var payload = PlayerLevelUpPopupHandler.GetLevelUpPayload(4, level);
        PlayerLevelUpPopupHandler.ShowPopup(payload, fromBattle: false);
        Assert.Contains($"{payload.AddedResources[ResourceType.Coin]:N0}: it waits in your mail.", _game.ReadPopup<PlayerLevelUpPopupHandler>(), StringComparison.Ordinal);
    }

    /// <summary>
    /// The promise is worked out by the game and the gift by the server, each for the way from
    /// level 3 to 25. They have to agree in kind and amount, so a change to one side's rewards
    /// needs the same on the other.
    /// </summary>
    [Fact]
    public void New_levels_bring_what_their_popup_promises()
    {
        _game.Visit();
        var promised = PlayerLevelUpPopupHandler.GetLevelUpPayload(newLevel: 25, oldLevel: 3).AddedResources;
        var given = new Dictionary<int, int>();
        _game.Game.Services.GameServer.World.ChangePlayer(1, player =>
        {
            player.Wallet[ResourceType.Xp] = player.Content.Curves.GetXpForPlayerLevel(25);
            player.CelebrateLevels(before: 3);
            given = player.News.OfType<PlayerLeveledUp>().Single().Rewards.RawResourcesGiven;
            // Taken back within the same change, so the player isn't left at level 25. The rewards
            // have been copied out of the news by then.
            player.Wallet[ResourceType.Xp] = 0;
        });

        Assert.NotEmpty(promised);
        Assert.Equal(promised.ToDictionary(resource => (int)resource.Key, resource => resource.Value), given);
    }

    [Fact]
    public void Two_quick_taps_collect_from_both_buildings()
    {
        _game.Visit();
        // OnTap is called directly and no frame runs in between, so the second building is tapped
        // before the first can have been dealt with. Neither collection may swallow the other.
        _game.Stage.Find<WorldMapNode>("coinHall").OnTap();
        _game.Stage.Find<WorldMapNode>("fishPier").OnTap();
        _game.RunUntil(() => _game.Shows("fishPier", static text => text.Contains("+40")));
        Assert.Equal((560, 340), (Player.GetResourceAmount(ResourceType.Coin), Player.GetResourceAmount(ResourceType.Fish)));
    }

    /// <summary>The icon takes a moment to burst, and its tip reaches down over the house.</summary>
    [Fact]
    public void Who_taps_an_icon_twice_only_collects_and_a_later_tap_leads_in()
    {
        using var tourist = new Tourist("veteran");
        tourist.Arrive();
        tourist.Settle();
        var door = tourist.FindAll<WorldMapNode>().Single(static node => node.BuildingType == BuildingType.Meadery);
        // A point 12 short of the node's edge, where the icon is. With a height of 200 it lies 88
        // from the middle.
        var place = Inspection.MiddleOf(door.Transform) + new Vector2(0, (door.Transform.Size.Y / 2) - 12);
        var coins = Player.GetResourceAmount(ResourceType.Coin);

        tourist.TapAt(place);
        // The second tap falls into the time in which the icon bursts, and must not lead into the
        // house that lies under it. Once that is over, a tap at the same place does.
        tourist.Pass(0.8f);
        tourist.TapAt(place);
        tourist.Pass(1.5f);
        Assert.True(Player.GetResourceAmount(ResourceType.Coin) > coins);
        Assert.IsType<HomeView>(Tourist.Screen.CurrentView);

        tourist.TapAt(place);
        tourist.WaitFor<MeadeHallView>();
    }

    [Fact]
    public void The_arrow_beside_the_level_leads_into_a_building_that_has_something_to_collect()
    {
        _game.VisitAs(static player => VillageGame.Give(player, ResourceType.Coin, 400));
        _game.Stage.Tap("coinHall/wayIn");
        _game.RunUntil(static () => VillageGame.Navigation.Model.CurrentView is MeadeHallView);
        // The way in collects nothing by itself, so inside there is still something to take.
        Assert.True(_game.Stage.Find<Button>("collect").Interactable);

        _game.Stage.Tap("collect");
        _game.RunUntil(() => !_game.Stage.Find<Button>("collect").Interactable);
        // With the store just emptied, the button tells the amount from which it can be used again
        // and a time that begins with 1.
        Assert.Matches(@"^Collect at <sprite=3>\d+<.*>in 1", _game.Read("collect"));
    }

    [Fact]
    public void A_full_store_says_so_and_takes_nothing()
    {
        _game.VisitAs(player => VillageGame.Give(player, ResourceType.Fish, 4000));
        Assert.Contains("Full", _game.Read("fishPier"));
        // One tap is enough here. A building with something to give would collect first, but the
        // full store takes nothing, so the tap leads straight in.
        _game.Enter<FisheryView>("fishPier");
        Assert.Contains("You have no room for more!", _game.Read("stats"));
        Assert.False(_game.Stage.Find<Button>("collect").Interactable);
    }

    /// <summary>Also a catch that is still too small to be collected.</summary>
    [Theory]
    [InlineData(60, 40)]
    [InlineData(3, 2)]
    public void What_lies_in_a_building_stays_in_sight_while_it_is_upgraded(int minutes, int fish)
    {
        // The generators are set back as if they had been at work that long: 60 minutes make 40
        // fish, and 3 minutes make 2. The lambda only runs during the second visit, when a new
        // stage with its own clock is there, so the time has to be read inside it.
        _game.VisitAs(player => player.Game.Generators.ForEach(producer => producer.ZeroTimestamp = _game.Stage.Clock.GetUtcNow().AddMinutes(-minutes).ToUnixTimeMilliseconds()));
        _game.Enter<FisheryView>("fishPier/wayIn");
        BuildingUtil.ShowUpgradePopup(BuildingType.Fishery, null);
        _game.Confirm<BuildingUpgradePopupHandler>();
        // The screen reloads when the upgrade begins, so the test waits for the new text before it
        // reads the amount.
        _game.RunUntil(() => _game.Shows("stats", static text => text.Contains("after the upgrade")));
        Assert.Contains($"In the house: {fish}/200", _game.Read("stats"));
    }

    /// <summary>
    /// After an hour the vault still has room; after three days, which is 4320 minutes, it is full.
    /// The test goes by whether the spokes are there at all, not by their motion.
    /// </summary>
    [Theory]
    [InlineData(60, true)]
    [InlineData(3 * 24 * 60, false)]
    public void The_wheel_of_the_coin_hall_turns_until_the_vault_is_full(int minutes, bool turns)
    {
        _game.VisitAs(player => player.Game.Generators.ForEach(producer => producer.ZeroTimestamp = _game.Stage.Clock.GetUtcNow().AddMinutes(-minutes).ToUnixTimeMilliseconds()));
        Assert.Equal(turns, _game.Stage.FindAll("wheel/spokes").Count > 0);
    }

    [Fact]
    public void A_building_that_the_level_has_opened_is_built_by_a_tap()
    {
        // Level 1 with the mark of a new unlock is the state right after a level has opened the
        // hatchery: it is the player's, but still looks locked until it is tapped.
        _game.VisitAs(player => SetLevel(player, BuildingType.Hatchery, 1).NewUnlock = true);
        var celebrations = 0;
        ApplicationFacade.GetEventBus<TutorialsEventBus>().AnimationDone.Connect(() => celebrations++);
        var hatchery = _game.Stage.Find<Transform>("hatchery").GameObject.Transform;
        Assert.True(hatchery.Find("locked")!.GameObject.Active);

        _game.Stage.Tap("nest");
        _game.RunUntil(() => !hatchery.Find("locked")!.GameObject.Active);
        // Runs on long after the lock is gone, so that a second celebration would be noticed.
        _game.Stage.Run(frames: 240);
        Assert.Equal(1, celebrations);
        Assert.False(Player.BuildingsState.IsBuildingNewlyUnlocked(BuildingType.Hatchery));
    }

    [Fact]
    public void Only_what_opens_soon_wears_a_lock_and_the_rest_answers_all_the_same()
    {
        _game.Visit();
        // The nest and the lodge wear a lock. The breeding house is closed as well but shows none,
        // and its tap still has to explain itself with the popup.
        Assert.Equal(["nest", "lodge"], new[] { "nest", "breedingHouse", "lodge", "coinHall", "fishPier" }.Where(node => _game.Stage.FindAll($"{node}/lock").Count > 0));
        _game.Stage.Tap("breedingHouse");
        _game.WaitForPopup<BuildingLockedPopupHandler>();
    }

    [Fact]
    public void One_thing_at_a_time_asks_for_a_tap()
    {
        // The player has a house to open, a battle to play and coins to spend, all at once. The
        // hints have to take turns in that order: first the nest, then the play button, and the
        // coin hall only when the energy has run out.
        _game.VisitAs(player =>
        {
            SetLevel(player, BuildingType.Hatchery, 1).NewUnlock = true;
            VillageGame.Give(player, ResourceType.Coin, 1000);
        });
        _game.Stage.Run(frames: 70);
        Assert.Equal(["nest"], WhoCalls());

        _game.Stage.Tap("nest");
        _game.RunUntil(() => !Player.BuildingsState.IsBuildingNewlyUnlocked(BuildingType.Hatchery));
        _game.Stage.Run(frames: 70);
        Assert.Equal(["play"], WhoCalls());

        // The energy is emptied and its timestamp set to now. With none left the call passes from
        // the play button to the coin hall.
        Player.GetEnergyData(ResourceType.PuzzleEnergy).Timestamp = _game.Stage.Clock.GetUtcNow().ToUnixTimeMilliseconds();
        Player.SetResource(new ResourceData { Type = ResourceType.PuzzleEnergy, Amount = 0 });
        _game.Stage.Run(frames: 70);
        Assert.Equal(["coinHall"], WhoCalls());

        // Gathers the hints of three kinds: the play button's animation, the glitter on a
        // building, and an arrow named "better" that is playing. A list with just one name
        // therefore also proves that the others are quiet.
        IEnumerable<string> WhoCalls() =>
        [
            .. _game.Stage.Find<AnimationPlayer>("play").IsPlaying ? ["play"] : Array.Empty<string>(),
            .. new[] { "nest", "breedingHouse", "lodge", "coinHall", "fishPier" }.Where(node => _game.Stage.FindAll($"{node}/glitter").Count > 0),
            .. _game.Stage.FindAll("better").Where(static arrow => arrow.GetComponent<AnimationPlayer>()!.IsPlaying).Select(static arrow => arrow.Name),
        ];
    }

    [Fact]
    public void An_upgrade_says_which_level_it_needs()
    {
        using var tourist = new Tourist("beginner");
        tourist.Arrive();
        // The fishery is put at level 5 while the player is still a beginner, so the offer for the
        // next level has to name the player level that is missing.
        tourist.Change(static player => player.Village.SetLevel(BuildingType.Fishery, 5));
        BuildingUtil.ShowUpgradePopup(BuildingType.Fishery, null);
        tourist.WaitForPopup<BuildingUpgradePopupHandler>();
        Assert.Contains("From player level 11", tourist.Read(), StringComparison.Ordinal);
    }

    [Fact]
    public void A_newcomer_is_led_to_the_free_gifts_once_he_knows_the_village()
    {
        using var tourist = new Tourist("beginner");
        tourist.Arrive();
        // The hint is given three seconds to come, or its absence would prove little.
        tourist.Pass(seconds: 3);
        Assert.False(IsLed());

        // What the day brings comes first.
        tourist.Change(static player => player.Wallet[ResourceType.Xp] = player.Content.Curves.GetXpForPlayerLevel(player.Content.Options.GetFeatureUnlockLevel(Feature.Quests)));
        tourist.Restart();
        tourist.Restart();
        tourist.Until(IsLed);

        bool IsLed() => tourist.Shows("FloatingNotification", static text => text.StartsWith("Gifts are waiting", StringComparison.Ordinal));
    }

    [Fact]
    public void Who_fetches_an_egg_from_a_grown_breeding_house_is_told_inside_what_the_upgrade_brought()
    {
        using var tourist = new Tourist("veteran");
        tourist.Arrive();
        tourist.Change(static player =>
        {
            var dragons = player.Game.Dragons;
            player.Breeding.Start(BreedingPair.SpotId, dragons.Find(static dragon => dragon.Id == "twivo_scorchkin")!, dragons.Find(static dragon => dragon.Id == "saitu_merrymast")!);
            // The breeding has just been started and now ended a minute ago, so an egg lies ready
            // at the first tap.
            player.Breeding.FindSpot(BreedingPair.SpotId).ExpectedEndTime = player.Now - 60_000;
            player.Village.SetLevel(BuildingType.Breedery, 6).NewUpgrade = true;
        });
        tourist.Tap("breedingHouse");
        // The summary comes before the rewards here, and the tap ends inside the breeding house.
        tourist.WaitForPopup<BuildingUpgradeSummaryPopupHandler>();
        tourist.SeeRewards();
        tourist.WaitFor<BreedingView>();
    }

    [Fact]
    public void Who_collects_a_dragon_from_a_grown_hatchery_is_told_inside_what_the_upgrade_brought()
    {
        using var tourist = new Tourist("veteran");
        tourist.Arrive();
        tourist.Change(static player =>
        {
            player.Nests.AddEgg(player.Content.Slots.GetTable<SlotData>().Find(static slot => slot.HatchType == HatchSlotType.Common)!.Guid!);
            // The egg is done since a minute, so the tap on the nest collects a dragon and returns
            // to the village without going in.
            player.Nests.State.Slots[0].Rewards[0].EndTime = player.Now - 60_000;
            player.Village.SetLevel(BuildingType.Hatchery, 6).NewUpgrade = true;
        });
        tourist.Tap("nest");
        tourist.SeeRewards();
        tourist.WaitFor<HomeView>();
        // The tap was spent on the dragon, so the hatchery is entered directly. Only there the
        // summary is due.
        HatcheryView.Visit();
        tourist.WaitForPopup<BuildingUpgradeSummaryPopupHandler>();
    }

    [Fact]
    public void Whatever_floats_over_a_building_answers_like_it()
    {
        using var tourist = new Tourist("veteran");
        tourist.Arrive();
        tourist.Settle();
        AssertAllAnswer("at work");
        foreach (var building in new[] { BuildingType.Meadery, BuildingType.Fishery, BuildingType.Hatchery, BuildingType.Breedery, BuildingType.Missions })
        {
            tourist.Change(player =>
            {
                // The one assignment is moved from building to building. Each round thereby starts
                // an upgrade in one house and takes it away from the one before.
                var worker = player.Village.Buildings.WorkAssignments[0];
                (worker.AssignedBuilding, worker.StartTime) = ((int)building, tourist.Stage.Clock.GetUtcNow().ToUnixTimeMilliseconds());
                player.Game.Resources.Find(static resource => resource.Type == ResourceType.HallrimKeys)?.Amount = 99;
            });
            tourist.Pass(seconds: 2);
            Assert.True(BuildingUtil.IsBuildingUpgrading(building));
            AssertAllAnswer($"upgrading {building}");
        }

        void AssertAllAnswer(string state)
        {
            foreach (var node in tourist.FindAll<WorldMapNode>())
            {
                foreach (var picture in node.GetComponentsInChildren<Picture>().Where(static picture => picture.GameObject.ActiveInHierarchy))
                {
                    // The middle of each visible picture has to hit something that belongs to the
                    // same building. A sign of a neighbour that lies over it fails, and so does a
                    // place where nothing is hit.
                    var under = Inspection.FindAt(tourist.Stage.Stage, Inspection.MiddleOf(picture.Transform));
                    Assert.True(under?.Transform.IsChildOf(node.Transform) == true, $"{state}: {Inspection.PathOf(picture.GameObject)} leads to {under?.Name}");
                }
            }
        }
    }

    /// <summary>
    /// Goes up level by level and compares pictures. The offer for level 2 has to show more signs
    /// than none, and the summary of level 2 exactly as many as that offer. This number is then
    /// what the offer for level 3 has to exceed.
    /// </summary>
    [Fact]
    public void Every_level_of_every_building_has_its_words_and_brings_what_its_offer_showed()
    {
        _game.Visit();
        foreach (var pair in Player.BuildingsState.BuildingsLevelsEntryPoint)
        {
            var building = (BuildingType)pair.Building;
            var signs = 0;
            for (var level = 1; BuildingDatabase.Get().Get(building, level + 1) != null; level++)
            {
                Reach(pair, level);
                BuildingUtil.ShowUpgradePopup(building, null);
                _game.ReadPopup<BuildingUpgradePopupHandler>();
                var offered = CountSigns();
                Assert.True(offered > signs, $"The {building} wouldn't look any better at level {level + 1}.");
                // Dismiss and Confirm also fail when the popup's text contains a "[", so each of
                // them checks the words as well.
                _game.Dismiss<BuildingUpgradePopupHandler>();

                Reach(pair, level + 1);
                VillageGame.Navigation.ShowPopup<BuildingUpgradeSummaryPopupHandler>(out var summary);
                summary.BuildingType = building;
                // Finds a gain of nothing. "0%" and "+0" are caught, while "10%" and "+40" pass,
                // as the zero has to stand at the start of the number.
                Assert.DoesNotMatch(@"\b0%|\+0\b", _game.ReadPopup<BuildingUpgradeSummaryPopupHandler>());
                signs = CountSigns();
                Assert.Equal(offered, signs);
                _game.Confirm<BuildingUpgradeSummaryPopupHandler>();
            }
        }

        static int CountSigns() => VillageGame.Navigation.Model.CurrentPopup!.GameObject.GetComponentsInChildren<GrowthSigns>()
            .Sum(static signs => signs.GetComponentsInChildren<Picture>().Count());
    }

    [Fact]
    public void Every_new_level_of_every_building_is_celebrated_and_seen_from_afar_ever_after()
    {
        _game.Visit();
        _game.Stage.Run(frames: 2);
        Assert.Empty(_game.Stage.FindAll("BuiltEffect"));
        foreach (var pair in Player.BuildingsState.BuildingsLevelsEntryPoint)
        {
            var building = (BuildingType)pair.Building;
            // Each building begins at level 1, whatever the player had. An effect this may cause
            // is in the count that is taken before the next step.
            Reach(pair, 1);
            _game.Stage.Run(frames: 2);
            for (var level = 2; BuildingDatabase.Get().Get(building, level) != null; level++)
            {
                // Effects of earlier levels are still playing after so few frames, so the test
                // asks for one more than before instead of exactly one.
                var (signs, effects) = (CountSigns(building), _game.Stage.FindAll("BuiltEffect").Count);
                Reach(pair, level);
                _game.Stage.Run(frames: 2);
                Assert.True(CountSigns(building) > signs, $"The {building} looks the same at level {level}.");
                Assert.Equal(effects + 1, _game.Stage.FindAll("BuiltEffect").Count);
            }
        }

        int CountSigns(BuildingType building) => VillageGame.Navigation.Model.HomeScene!.SceneView.GetComponentsInChildren<BuildingGrowth>().Single(growth => growth.Building == building)
            .GetComponentsInChildren<GrowthSigns>().Sum(static signs => signs.GetComponentsInChildren<Picture>().Count());
    }

    [Fact]
    public void Who_hurries_the_builder_sees_him_leave_once_nothing_covers_the_house()
    {
        GoToCoinHall();
        _game.Stage.Tap("action");
        _game.Confirm<BuildingUpgradePopupHandler>();
        _game.RunUntil(() => BuildingUtil.IsBuildingUpgrading(BuildingType.Meadery));
        BuildingUtil.ShowSpeedUpPopup(BuildingType.Meadery);
        _game.WaitForPopup<BuildingUpgradeSummaryPopupHandler>();
        // The house is finished but the popup covers it, so the builder's leaving has to wait
        // until BackOut has closed it.
        Assert.Empty(_game.Stage.FindAll("BuiltEffect"));

        VillageGame.Navigation.BackOut();
        _game.RunUntil(() => _game.Stage.FindAll("BuiltEffect").Count == 1);
        // Long enough for the effect to end, so whatever is found in the village afterwards would
        // be a new one.
        _game.LetPass(frames: 200);

        // He has gone, and doesn't leave again in the village.
        _game.Stage.Tap("leave");
        _game.RunUntil(() => VillageGame.Navigation.Model.CurrentView is HomeView);
        _game.Stage.Run(frames: 5);
        Assert.Empty(_game.Stage.FindAll("BuiltEffect"));
    }

    [Fact]
    public void A_house_that_was_finished_in_the_absence_of_the_player_springs_up_once_when_he_comes()
    {
        _game.VisitAs(player => SetLevel(player, BuildingType.Meadery, 2).NewUpgrade = true);
        _game.RunUntil(() => _game.Stage.FindAll("BuiltEffect").Count == 1);
        _game.LetPass(frames: 200);
        // The village is built anew in the same session, and the effect must not play again.
        RebuildVillage();
        Assert.Empty(_game.Stage.FindAll("BuiltEffect"));

        _game.Leave();
        _game.Visit();
        // The summary was never closed, so the house still counts as newly upgraded. That the
        // effect has been seen is therefore kept apart from this mark, and survives the restart.
        Assert.True(Player.BuildingsState.IsBuildingNewlyUpgraded(BuildingType.Meadery));
        Assert.Empty(_game.Stage.FindAll("BuiltEffect"));
    }

    /// <summary>
    /// Both ways to make a house spring up are tried, the unlock and a new level.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_house_stands_upright_however_soon_the_player_has_left_it(bool isNew)
    {
        _game.Visit();
        var village = VillageGame.Navigation.Model.HomeScene!;
        var house = village.SceneView.GetComponentsInChildren<BuildingGrowth>().Single(static growth => growth.Building == BuildingType.Meadery);
        var place = house.Transform.Position;
        if (isNew)
        {
            village.SceneView.PlayBuildingUnlock(BuildingType.Meadery);
        }
        else
        {
            Reach(Player.BuildingsState.BuildingsLevelsEntryPoint.Find(static pair => pair.Building == (int)BuildingType.Meadery)!, 2);
        }

        // Waits until the house is visibly squeezed, then hides the village in the middle of the
        // movement. An animation that is cut off there must not leave the house with the wrong
        // scale or off its place.
        _game.RunUntil(() => house.Transform.LocalScale.Y < 0.95f);
        village.SetActive(false);
        _game.Stage.Run(frames: 60);
        village.SetActive(true);
        _game.Stage.Run(frames: 100);
        Assert.Equal((Vector3.One, place), (house.Transform.LocalScale, house.Transform.Position));
    }

    [Fact]
    public void A_scaffold_goes_up_once()
    {
        GoToCoinHall();
        _game.Stage.Tap("action");
        _game.Confirm<BuildingUpgradePopupHandler>();
        // The scaffold rises in the coin hall, where the upgrade was started. Wherever it is met
        // after that, it has to stand already.
        _game.RunUntil(() => _game.Stage.Find<Animator>("site").Timeline.GetState().Name == "rising");
        _game.LetPass(frames: 60);
        _game.Stage.Tap("leave");
        _game.RunUntil(() => _game.Stage.FindAll("UpgradeEffect").Count == 1);
        Assert.Equal("standing", _game.Stage.Find<Animator>("UpgradeEffect").Timeline.GetState().Name);

        _game.Leave();
        // Visit would let at least 60 frames go by after the home screen, in which a scaffold that
        // wrongly rose again could finish. So the game is started by hand and the effect is looked
        // at as soon as it appears.
        _game.Prepare();
        _game.Game.Start();
        _game.RunUntil(() => _game.Stage.FindAll("UpgradeEffect").Count == 1);
        Assert.Equal("standing", _game.Stage.Find<Animator>("UpgradeEffect").Timeline.GetState().Name);
    }

    [Fact]
    public void Effects_that_are_under_way_go_on_and_the_others_end()
    {
        _game.Visit();
        var scene = VillageGame.Navigation.Model.HomeScene!.SceneView;
        // PlayUpgrades takes all houses at work at once. Naming the fishery again keeps the very
        // same effect, and leaving it out destroys it. None in the list disturbs neither.
        scene.PlayUpgrades([BuildingType.Fishery]);
        var site = _game.Stage.Find<GameObject>("UpgradeEffect");
        scene.PlayUpgrades([BuildingType.Fishery, BuildingType.None]);
        Assert.Same(site, _game.Stage.Find<GameObject>("UpgradeEffect"));
        scene.PlayUpgrades([BuildingType.None]);
        Assert.False(site.IsAlive);
    }

    /// <summary>
    /// Changes the level in the game's own model only, without the server.
    /// </summary>
    private static void Reach(BuildingsStateData.LevelPair pair, int level)
    {
        pair.Level = level;
        // Assigning the list to itself looks idle, but it goes through the property, which a
        // change of pair.Level alone doesn't. Without it the village wouldn't learn of the new
        // level.
        Player.BuildingsState.BuildingsLevelsEntryPoint = Player.BuildingsState.BuildingsLevelsEntryPoint;
    }

    /// <summary>
    /// The work began 40 seconds ago by the clock of the second visit, so its end comes soon after
    /// the village is there. A test that wants to meddle with that end has to set its doorkeeper
    /// right after this call.
    /// </summary>
    private void VisitShortlyBeforeAnUpgradeEnds() => _game.VisitAs(player =>
    {
        var worker = player.Game.BuildingState.WorkAssignments[0];
        (worker.AssignedBuilding, worker.StartTime) = ((int)BuildingType.Meadery, _game.Stage.Clock.GetUtcNow().ToUnixTimeMilliseconds() - 40_000);
    });

    /// <summary>As after a battle.</summary>
    private void RebuildVillage()
    {
        // With the view removed, the scene is made anew and not just uncovered.
        VillageGame.Navigation.RemoveView<MenuScenesView>();
        VillageGame.Navigation.LoadMenuViewsWith<HomeView>(removeLoadScreen: true);
        _game.WaitFor<HomeView>();
    }

    /// <summary>
    /// Goes in by the arrow, so nothing is collected on the way. WaitFor already lets 30 frames
    /// pass after the screen has come, so 10 frames here make a stay of at least 40, and 120 one of
    /// at least 150.
    /// </summary>
    private void StayInFishery(int frames)
    {
        _game.Enter<FisheryView>("fishPier/wayIn");
        _game.LetPass(frames);
        _game.Enter<HomeView>("leave");
    }

    /// <summary>
    /// Leaves the player in the shop with the upgrade finished and its summary still untold. The 60
    /// frames at the end make sure that it doesn't come up over the shop.
    /// </summary>
    private void SeeUpgradeEndInShop()
    {
        GoToCoinHall();
        _game.Stage.Tap("action");
        _game.Confirm<BuildingUpgradePopupHandler>();
        _game.RunUntil(() => BuildingUtil.IsBuildingUpgrading(BuildingType.Meadery));
        ShopView.OpenRuneShop(scrollToRunesSection: false);
        _game.RunUntil(() => VillageGame.Navigation.Model.CurrentView is ShopView);

        _game.HurryUntil(() => BuildingUtil.GetLevel(BuildingType.Meadery) == 2);
        _game.LetPass(frames: 60);
        Assert.Null(VillageGame.Navigation.Model.CurrentPopup);
    }

    /// <summary>Not by a tap, which would first collect what has gathered meanwhile.</summary>
    private void LookIntoCoinHall()
    {
        VillageGame.Navigation.LoadMenuViewsWith<MeadeHallView>(removeLoadScreen: true);
        _game.WaitFor<MeadeHallView>();
    }

    /// <summary>
    /// Brings the player back a day after starting the upgrade, with the coin hall at level 2 and
    /// its summary not yet seen. Of 1000 coins 850 are left, and the house produces nothing while
    /// it is being built.
    /// </summary>
    private void ComeBackAfterUpgrade()
    {
        GoToCoinHall();
        _game.Stage.Tap("action");
        _game.Confirm<BuildingUpgradePopupHandler>();
        _game.RunUntil(() => BuildingUtil.IsBuildingUpgrading(BuildingType.Meadery));
        Assert.Equal(850, Player.GetResourceAmount(ResourceType.Coin));
        Assert.Equal(0, Player.Buildings[(int)ResourceType.Coin].GetResourceProduction());
        _game.Leave(TimeSpan.FromDays(1));

        _game.Visit();
        // The end of the upgrade is only noted once the game is running again, so the new level
        // has to be waited for.
        _game.RunUntil(() => BuildingUtil.GetLevel(BuildingType.Meadery) == 2);
        Assert.False(BuildingUtil.IsBuildingUpgrading(BuildingType.Meadery));
    }

    private void GoToCoinHall(int coins = 1000, int level = 1)
    {
        _game.VisitAs(player =>
        {
            VillageGame.Give(player, ResourceType.Coin, coins);
            SetLevel(player, BuildingType.Meadery, level);
            // The generators start at zero now. Otherwise the tap below would collect and stay
            // outside, and the coins would no longer be the number the caller has asked for.
            player.Game.Generators.ForEach(producer => producer.ZeroTimestamp = _game.Stage.Clock.GetUtcNow().ToUnixTimeMilliseconds());
        });
        _game.Enter<MeadeHallView>("coinHall");
    }

    /// <summary>
    /// Works on the saved player between two visits, unlike Reach, which works on the running game.
    /// The pair is returned so that the caller can also mark it as newly unlocked or upgraded. The
    /// building has to be in the save, as a missing one isn't added.
    /// </summary>
    private static BuildingsStateData.LevelPair SetLevel(SavedPlayer player, BuildingType building, int level)
    {
        var pair = player.Game.BuildingState.BuildingsLevelsEntryPoint.Find(pair => pair.Building == (int)building)!;
        pair.Level = level;
        return pair;
    }
}
